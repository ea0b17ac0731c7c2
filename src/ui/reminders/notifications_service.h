#pragma once

#include "core/services/game_services.h"
#include "ui/reminders/reminder_records.h"

namespace Quenvel {

struct PushNotificationData;

// Which reminders the phone is given, and when: after the first start, whenever the player leaves, and when the player
// asks for one.
class NotificationsService : public GameService {
  public:
    bool AreNotificationsAllowed() const;

    // At each start.
    void CheckFirstLaunchTime();
    void ScheduleStartNotifications();  // once for each player
    void ScheduleFourBoxesReminders();  // that an offer is still there
    void ScheduleTrialEndReminder(DateTime end);

  private:
    Task<bool> Start() override;
    void OnPauseChanged(bool isPaused);
    void PlanReminders();
    void CancelReminders();
    static PushNotificationData Make(const StartReminder& reminder);
};

}  // namespace Quenvel
