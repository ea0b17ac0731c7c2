#include "ui/reminders/enable_notification_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "analytics/events/notifications.h"
#include "analytics/screen_path.h"
#include "core/game_manager.h"
#include "platform/device_notifications.h"
#include "ui/localization/localization.h"

namespace Quenvel {

void EnableNotificationWindow::OnCreated() {
    turnOnNotificationsButton->Tapped.Connect(this, [this] {
        DeviceNotifications::Get().Allow();
        Report("shown");
        Close();
    });
    maybeLaterButton->Tapped.Connect(this, [this] { Close(); });
}

void EnableNotificationWindow::OnStarted() {
    AnalyticsSender::SendEvent(
        events::MessageShown(Localization::TranslateToEnglish("TXT_PLEASE_TURN_ON_NOTIFICATIONS"),
                             "notification_request", analyticName, GetScreenPath()));
}

void EnableNotificationWindow::Report(std::string_view action) {
    AnalyticsSender::SendEvent(events::PushStatus2(action, 0, GetScreenPath()));
}

void BellOnNotification::OnStarted() {
    ResetBell();
    GameManager::Get().PauseChanged.Connect(this, [this](bool isPaused) {
        if (!isPaused) ResetBell();
    });
}

}  // namespace Quenvel
