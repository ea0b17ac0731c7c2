#include "story/chapter/bonus_reward_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "economy/ads/ads_service.h"
#include "economy/memberships/expensive_vip_sub_window.h"
#include "economy/memberships/vip2_tiers_window.h"
#include "economy/rewards/reward_service.h"
#include "ui/localization/localization.h"
#include "userdata/sections/purchasing_data.h"

namespace Quenvel {

void BonusRewardWindow::OnCreated() { watchButton->Tapped.Connect(this, &BonusRewardWindow::Watch); }

void BonusRewardWindow::OnStarted() {
    AnalyticsSender::SendEvent(
        events::OfferShown2({.offer = "chapter_bonus", .screenId = analyticName, .path = source}));
}

void BonusRewardWindow::HandleParameters() {
    amountRewardLabel->SetText(Localization::Translate("TXT_CHAPTER_BONUS", {std::to_string(parameters)}));
}

void BonusRewardWindow::Watch() {
    const auto onWatched = [window = Ref(this), diamonds = parameters, place = GetWindowPath()](bool isWatched) {
        const auto close = [window] {
            if (window) window->Close();
        };
        if (!isWatched) return close();
        if (window) {  // it mustn't appear again after the reward
            window->Root().SetOpacity(0);
            window->closeWithoutAnimation = true;
        }
        // Players who have paid for something before are offered a membership with free answers.
        const auto offer = [close, place] {
            const bool hasPaid = UserData::Get().purchasingData.madePurchase;
            if (!hasPaid || !(Vip2TiersRule().TryShow(place, close) || ExpensiveVipRule().TryShow(place, close)))
                close();
        };
        RewardService::Get().GrantRewards({RewardFactory::CreateDiamonds(diamonds)},
                                          {.analytics = {"ad_watched", place, "chapter_bonus"},
                                           .source = RewardSource::RewardedAd,
                                           .showWindow = true,
                                           .checkOnOffer = true,
                                           .done = offer});
    };
    AdsService::Get().ShowRewardedAd(onWatched, GetWindowPath(), "chapter_bonus", AdPlacement::AfterChapter);
}

}  // namespace Quenvel
