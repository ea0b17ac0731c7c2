#pragma once

#include <boost/describe.hpp>
#include <string>
#include <vector>

#include "engine/text/date_time.h"

// When the phone reminds the player, without the phone.
namespace Quenvel {

// One reminder, as remote configuration has it.
struct LocalNotificationRecord {
    int MinutesToTrigger = 0;
    int StrictHourOfTrigger = 0;  // of the day, when there are no minutes
    std::string TitleKey;
    std::string BodyKey;
    bool ConsiderConvenientTime = false;  // not at night
    bool TransferToNextDay = false;       // later rather than not at all
};
BOOST_DESCRIBE_STRUCT(LocalNotificationRecord, (),
                      (MinutesToTrigger, StrictHourOfTrigger, TitleKey, BodyKey, ConsiderConvenientTime,
                       TransferToNextDay))

// Seconds from now on the device's clock; -1: it is not to be sent.
int DelaySeconds(const LocalNotificationRecord& record, DateTime now);

// Reminders that come with the game. One of several texts is shown.
struct StartReminder {
    std::string id;
    int hours = 0;
    int days = 0;  // when there are no hours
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
