#include "story/buttons/top_up_liveops_floating_button.h"

#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "economy/offers/top_up_liveops_window.h"
#include "story/chapter/game_controller.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

void TopUpLiveopsFloatingButton::OnCreated() {
    FloatingButton::OnCreated();
    EventsManager::Get().Subscribe<TopUpRewardClaimedEvent>(
        this, [this](const TopUpRewardClaimedEvent&) { Root().SetActive(false); });
}

void TopUpLiveopsFloatingButton::OnButtonClick() {
    OpenWhenShown([this] {
        WindowsManager::OpenWindow<TopUpLiveopsWindow>(GameController::Get().Place());
        Hide();
    });
}

}  // namespace Quenvel
