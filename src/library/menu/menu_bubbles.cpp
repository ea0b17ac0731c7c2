#include "library/menu/menu_bubbles.h"

#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/game_manager.h"
#include "economy/memberships/expensive_vip_sub_window.h"
#include "economy/offers/four_boxes_window.h"
#include "economy/offers/top_up_liveops_window.h"
#include "ui/localization/localization.h"
#include "ui/widgets/bubbles_list.h"
#include "ui/widgets/timer_text.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {

const MenuBubble bubbles[] = {
    {"vip", "interface/ticket", "TXT_SEASON_TICKET_SHORT", ExpensiveVipRule::IsAdvertised,
     [] { ExpensiveVipRule().Show(GetScreenPath(), {}); }},
    {"chats", "interface/chat_light", "TXT_CHATS", [] { return RemoteConfigProvider::IsEnabled(keys::EnableChats); },
     [] { GameManager::Get().ChatsExploreRequested.Raise(); }},
    {"fourBoxes", "interface/gift_light", "",
     [] {
         const std::optional<FourBoxes::Offer> offer = FourBoxes::GetAdvertisedOffer();
         return offer && offer->data.addBubble;
     },
     [] { WindowsManager::OpenWindow<FourBoxesWindow>(GetScreenPath()); },
     [] {
         const std::optional<FourBoxes::Offer> offer = FourBoxes::GetAdvertisedOffer();
         return offer ? offer->data.endTime : DateTime();  // it may have ended since `isShown`
     }},
    {"topUp", "interface/chest_small", "TXT_TOP_UP_BUTTON", TopUpLiveops::IsAdvertised,
     [] { WindowsManager::OpenWindow<TopUpLiveopsWindow>(GetScreenPath()); }},
};

}  // namespace

void MenuBubbles::OnCreated() {
    for (const MenuBubble& bubble : bubbles) buttons.emplace_back(Make(bubble));
    Refresh();
    WindowsManager::Get().TopWindowChanged.Connect(this, [this](DefaultWindow*) { Refresh(); });
}

Button& MenuBubbles::Make(const MenuBubble& bubble) {
    Button& button = (bubble.end ? timed : plain).Add();
    button.name = bubble.name;
    button.SetPicture(bubble.picture);
    button.Tapped.Connect(this, bubble.open);
    return button;
}

void MenuBubbles::Refresh() {
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        const MenuBubble& bubble = bubbles[i];
        const bool isShown = bubble.isShown();
        buttons[i]->SetActive(isShown);
        if (!isShown) continue;
        if (bubble.end)
            buttons[i]->Find<TimerText>()->StartCountdownTo(bubble.end(), [this] { Refresh(); });
        else
            buttons[i]->SetText(Localization::Translate(bubble.textKey));
    }
    if (BubblesList* const list = Root().Find<BubblesList>()) list->Arrange();
}

}  // namespace Quenvel
