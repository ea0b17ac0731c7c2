#pragma once

#include <boost/describe.hpp>
#include <string>
#include <vector>

#include "engine/text/date_time.h"

// The configuration of reminders and the rules for when they appear.
namespace Quenvel {

// A reminder in the remote configuration.
struct LocalNotificationRecord {
    int MinutesToTrigger = 0;
    int StrictHourOfTrigger = 0;  // hour of the day; used if `MinutesToTrigger` is 0
    std::string TitleKey;
    std::string BodyKey;
    bool ConsiderConvenientTime = false;  // don't show it at night
    bool TransferToNextDay = false;       // postpone it if the time doesn't fit, instead of skipping it
};
BOOST_DESCRIBE_STRUCT(LocalNotificationRecord, (),
                      (MinutesToTrigger, StrictHourOfTrigger, TitleKey, BodyKey, ConsiderConvenientTime,
                       TransferToNextDay))

// Returns the seconds until the reminder appears, or -1 if it must not be sent.
int DelaySeconds(const LocalNotificationRecord& record, DateTime now);

// A reminder from the game's own configuration. Its text is picked at random from `bodyKeys`.
struct StartReminder {
    std::string id;
    int hours = 0;
    int days = 0;  // used if `hours` is 0
    std::vector<std::string> bodyKeys;
};
BOOST_DESCRIBE_STRUCT(StartReminder, (), (id, hours, days, bodyKeys))

struct NotificationConfig {
    static constexpr std::string_view file = "notifications.json";
    std::string titleKey;
    StartReminder install, twoDays, sevenDays, afterInstallDay, trialEnd;
};
BOOST_DESCRIBE_STRUCT(NotificationConfig, (), (titleKey, install, twoDays, sevenDays, afterInstallDay, trialEnd))

}  // namespace Quenvel
