#pragma once

#include "core/services/game_services.h"
#include "engine/current.h"
#include "ui/reminders/reminder_records.h"

namespace Quenvel {

struct PushNotificationData;

// Schedules and cancels the reminders that the device shows: after the first start, whenever the player leaves the
// game, and when the player asks for one.
class NotificationsService : public GameService, public Current<NotificationsService> {
  public:
    bool AreNotificationsAllowed() const;

    // Called at each start.
    void CheckFirstLaunchTime();
    void ScheduleStartNotifications();  // once for each player
    // Schedules two reminders, one day apart, that the offer is still available. Leaves out those after its end.
    void ScheduleFourBoxesReminders(DateTime offerEnd);
    void ScheduleTrialEndReminder(DateTime end);

  private:
    Task<bool> Start() override;
    void OnPauseChanged(bool isPaused);
    void ScheduleReminders();
    void CancelReminders();
    static PushNotificationData Make(const StartReminder& reminder);
};

}  // namespace Quenvel
