#include "economy/offers/top_up_liveops_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "core/scenes/scenes_service.h"
#include "economy/rewards/reward_kinds.h"
#include "economy/shop/shop_defaults.h"
#include "engine/motion/tween.h"
#include "ui/localization/localization.h"

namespace Quenvel {

// --- A goal ----------------------------------------------------------------------------------------------------------

void TopUpLiveopsReward::OnCreated() { button->Tapped.Connect(this, &TopUpLiveopsReward::OnTapped); }

void TopUpLiveopsReward::Setup(const TopUpLevel& newLevel, bool isLargest, std::function<void()> onLevelsChanged) {
    level = newLevel;
    onChanged = std::move(onLevelsChanged);
    chest->SetPicture(isLargest ? "interface/chest_large" : "interface/chest_middle");
    items.Show(level.rewards, [](Node& item, const Reward& reward) { ShowReward(item, reward, "x"); });
    const TopUpLiveops::Progress progress = TopUpLiveops::GetProgress(level);
    progressSlider->SetFilled(progress.part);
    progressText->SetText(progress.spent + "/" + progress.goal);
    leftText->SetVisible(!progress.isReached);
    leftText->SetText(Localization::Translate("TXT_GOAL_LEFT", {progress.left}));
    button->ShowState(progress.isReached ? "reached" : "waiting");
    button->SetText(Localization::Translate(progress.isReached ? "TXT_COLLECT" : "TXT_TO_THE_SHOP"));
}

void TopUpLiveopsReward::OnTapped() {
    if (TopUpLiveops::GetProgress(level).isReached) {
        TopUpLiveops::Claim(level);
        return onChanged();
    }
    ShopDefaults::OpenShop(std::string(ScenesService::Active()), [self = Ref(this)] {
        if (self) self->onChanged();
    });
}

// --- The window ------------------------------------------------------------------------------------------------------

void TopUpLiveopsWindow::OnCreated() {
    roller->PageChanged.Connect(this, &TopUpLiveopsWindow::ShowPage);
    tooltipButton->Tapped.Connect(this, &TopUpLiveopsWindow::ShowBubble);
    hideTooltipButton->Tapped.Connect(this, &TopUpLiveopsWindow::HideBubble);
}

void TopUpLiveopsWindow::OnStarted() { ShowLevels(); }

void TopUpLiveopsWindow::ShowLevels() {
    levels = TopUpLiveops::GetActiveLevels();
    if (levels.empty()) return Close();
    std::size_t number = 0;
    const auto refresh = [self = Ref(this)] {
        if (self) self->ShowLevels();
    };
    cards.Show(levels, [&](TopUpLiveopsReward& card, const TopUpLevel& level) {
        card.Setup(level, ++number == levels.size(), refresh);
    });
    points.Show(levels, [](VisualPoint&, const TopUpLevel&) {});
    visualPointsParent->SetActive(levels.size() > 1);
    reportedPage = -1;
    roller->SetOffset(0);  // at once: pages that it passes would be reported as shown
    ShowPage(0);
}

void TopUpLiveopsWindow::ShowPage(int page) {
    if (page == reportedPage || page >= static_cast<int>(levels.size())) return;
    reportedPage = page;
    for (std::size_t i = 0; i < points.Count(); ++i)
        if (static_cast<int>(i) == page)
            points[i].Activate();
        else
            points[i].ShowInactiveColour();
    const std::string name = fmt::format("TopUpLiveOpsLvl{}", levels[static_cast<std::size_t>(page)].index);
    AnalyticsSender::SendEvent(events::OfferShownEventData("live_ops", name, GetWindowPath()));
    AnalyticsSender::SendEvent(
        events::OfferShown2({.offer = "live_ops", .screenId = name, .path = GetWindowPath(), .type = "live_ops"}));
}

void TopUpLiveopsWindow::ShowBubble() {
    tooltip->SetActive(true);
    Animate(*tooltip, {Property::Scale, 0, 1, 0.5f, Ease::Overshoot}, [this] { hideTooltipButton->SetActive(true); });
}

void TopUpLiveopsWindow::HideBubble() {
    tooltip->SetActive(false);
    hideTooltipButton->SetActive(false);
}

}  // namespace Quenvel
