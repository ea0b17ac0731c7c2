#include "economy/offers/upsell_close_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "analytics/screen_path.h"
#include "engine/motion/tween.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

void UpsellCloseWindow::Ask(std::function<void()> leave) {
    UpsellCloseWindow& window = WindowsManager::OpenWindow<UpsellCloseWindow>(GetScreenPath());
    window.onOkClick = std::move(leave);
    AnalyticsSender::SendEvent(
        events::MessageShown(window.analyticName, window.analyticName, GetScreenPath(), "decline_one_time_offer"));
}

void UpsellCloseWindow::OnCreated() {
    okButton->Tapped.Connect(this, &UpsellCloseWindow::Leave);
    dismissButton->Tapped.Connect(this, [this] { Close(); });
    dismissButton->SetInteractive(false);
    dismissButton->SetOpacity(0);
    Run(ShowDismissButton());
}

Task<> UpsellCloseWindow::ShowDismissButton() {
    co_await Seconds(2);
    dismissButton->SetInteractive(true);
    Animate(*dismissButton, {Property::Opacity, 0, 1, 1});
}

void UpsellCloseWindow::Leave() {
    if (const auto leave = std::exchange(onOkClick, {})) leave();
    Close();
}

}  // namespace Quenvel
