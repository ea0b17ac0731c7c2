#include "ui/reminders/notifications_service.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/notifications.h"
#include "core/config/remote_config_provider.h"
#include "core/game_config.h"
#include "core/game_manager.h"
#include "core/time/game_time_service.h"
#include "core/utils/random.h"
#include "engine/storage/device_settings.h"
#include "platform/device_notifications.h"
#include "ui/localization/localization.h"
#include "ui/reminders/reminders.h"
#include "userdata/local_settings.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr const char* installReminder = "app_installed_new";
constexpr const char* sevenDaysReminder = "d7_reminder_new";
constexpr const char* readingReminder = "chapter_started_new";
constexpr const char* fourBoxesReminder = "4_box_started_new";
constexpr int readingDays = 10;
constexpr int day = 24 * 3600;

// The remote configuration may have fewer than seven presents, or none.
bool IsPresentOfTheWeekWaiting() {
    const SevenDaysData& week = UserData::Get().sevenDayData;
    const auto presents = RemoteConfigProvider::GetOrDefault<std::vector<json::object>>(keys::D7RewardData);
    return !week.receivedState && week.dayCounter < std::min(7, static_cast<int>(presents.size()));
}

}  // namespace

Task<bool> NotificationsService::Start() {
    DeviceNotifications::Get().RemoveDisplayed();
    Reminders::ReportOpened();  // before `CancelReminders` forgets their names
    CancelReminders();
    // The device may kill the game in the background without notice. The reminders' IDs are written to disk at once,
    // because a reminder whose ID is lost can't be cancelled any more.
    GameManager::Get().SaveOnFocusLoss(this, [this] {
        ScheduleReminders();
        DeviceSettings::Get().Flush();
    });
    GameManager::Get().PauseChanged.Connect(this, &NotificationsService::OnPauseChanged);
    co_return true;
}

bool NotificationsService::AreNotificationsAllowed() const { return DeviceNotifications::Get().AreAllowed(); }

void NotificationsService::OnPauseChanged(bool isPaused) {
    if (isPaused) return;
    DeviceNotifications::Get().RemoveDisplayed();
    CancelReminders();
}

// Cancels the reminder for the day after the first launch if the time of day is now at least 19 hours later than it was
// at the first launch.
void NotificationsService::CheckFirstLaunchTime() {
    const DateTime now = FrameLoop::Get().Now();
    Stored<DateTime>& first = UserData::Get().commonData.firstLaunchDateTime;
    if (*first == DateTime()) {
        first.Set(now);
        return;
    }
    const double secondsLaterInDay = now.SecondsSince(now.Midnight()) - first->SecondsSince(first->Midnight());
    if (secondsLaterInDay >= 19 * 3600) Reminders::Cancel(Config<NotificationConfig>().afterInstallDay.id);
}

PushNotificationData NotificationsService::Make(const StartReminder& reminder) {
    const std::vector<std::string>& bodies = reminder.bodyKeys;
    return {.ID = reminder.id,
            .HoursForTrigger = reminder.hours,
            .DaysForTrigger = reminder.days,
            .SmallIcon = "small_icon",
            .LargeIcon = "large_icon",
            .Color = "#de2b73",
            .Body = bodies.empty() ? "" : Localization::Translate(Random::Pick(bodies)),
            .Title = Localization::Translate(Config<NotificationConfig>().titleKey)};
}

void NotificationsService::ScheduleStartNotifications() {
    Stored<bool>& isDone = UserData::Get().commonData.pushNotificationOnStartShown;
    if (isDone) return;
    AnalyticsSender::SetUserProperty(properties::StartNotifications());
    Reminders::Schedule(installReminder);
    const NotificationConfig& config = Config<NotificationConfig>();
    for (const StartReminder* const reminder : {&config.install, &config.twoDays, &config.sevenDays})
        Reminders::Send(Make(*reminder));
    isDone.Set(true);
}

// Reminds the player one day before the trial ends and the first payment is due.
void NotificationsService::ScheduleTrialEndReminder(DateTime end) {
    const double left = end.SecondsSince(FrameLoop::Get().Now()) - day;
    if (left < 1) return;
    PushNotificationData reminder = Make(Config<NotificationConfig>().trialEnd);
    reminder.SecondsForTrigger = static_cast<int>(left);
    Reminders::Send(reminder);
}

void NotificationsService::ScheduleReminders() {
    if (IsPresentOfTheWeekWaiting())
        if (auto reminder = Reminders::Find(sevenDaysReminder)) {
            constexpr int soon = 300;
            if (UserData::Get().sevenDayData.dayCounter == 0) reminder->SecondsForTrigger = soon;
            Reminders::Send(*reminder);
        }
    if (LocalSettings::ThisRun().storySceneWasOpened) Reminders::ScheduleSeries(readingReminder, readingDays);
}

void NotificationsService::CancelReminders() {
    Reminders::Cancel(sevenDaysReminder);
    Reminders::CancelSeries(readingReminder, readingDays);
}

void NotificationsService::ScheduleFourBoxesReminders(DateTime offerEnd) {
    auto reminder = Reminders::Find(fourBoxesReminder);
    const double secondsLeft = offerEnd.SecondsSince(GameTimeService::Now());
    if (!reminder || reminder->SecondsForTrigger >= secondsLeft) return;
    Reminders::Send(*reminder);
    reminder->ID += "_second";
    reminder->SecondsForTrigger += day;
    if (reminder->SecondsForTrigger < secondsLeft) Reminders::Send(*reminder);
}

}  // namespace Quenvel
