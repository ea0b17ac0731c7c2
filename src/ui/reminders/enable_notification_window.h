#pragma once

#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Asks for permission to notify the player about new chapters.
class EnableNotificationWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    EnableNotificationWindow() : DefaultAnimatedWindow("PushMessageContentReleaseTutor") {}

  private:
    void OnCreated() override;
    void OnStarted() override;
    void OnDisabled() override { Report("closed"); }
    void OnBackKey() override { Close(); }
    static void Report(std::string_view action);

    Element<Button> turnOnNotificationsButton{this, "turnOnNotificationsButton"};
    Element<Button> maybeLaterButton{this, "maybeLaterButton"};
};

// A bell beside a label. Its button is hidden again whenever the player returns to the game.
class BellOnNotification : public Panel {
  public:
    void ShiftLabel(float offset) { label->ChangePose().offset.x = offset; }
    void ResetBell() { button->SetActive(false); }

  private:
    void OnStarted() override;

    Element<Node> label{this, "label"};
    Element<Button> button{this, "button"};
};

}  // namespace Quenvel
