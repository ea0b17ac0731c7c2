#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "analytics/events/offers.h"
#include "analytics/screen_path.h"
#include "core/game.h"
#include "core/network/connectivity_service.h"
#include "core/scenes/scenes_service.h"
#include "economy/ads/ads_service.h"
#include "economy/memberships/premium_for_cheap_users_window.h"
#include "economy/memberships/restore_window.h"
#include "economy/memberships/subscription_service.h"
#include "economy/memberships/vip_daily_windows.h"
#include "economy/offers/per_unit_offer_window.h"
#include "economy/offers/shop_window_upsell.h"
#include "economy/offers/subscription_upsell_windows.h"
#include "economy/offers/upsells.h"
#include "economy/rewards/pack_reward_window.h"
#include "economy/rewards/reward_kinds.h"
#include "economy/rewards/reward_service.h"
#include "economy/rewards/shop_service.h"
#include "economy/shop/error_purchase_window.h"
#include "platform/store_review.h"
#include "ui/popups/pop_up_controller.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/small_sections.h"

// Shows everything that follows a purchase, a reward or a failure. No other code opens these windows, so none of them
// appears twice or on top of another.
namespace Quenvel {

namespace {
// A hidden window can't be closed before the one in front of it, which may itself be waiting for the next outcome.
bool IsHidden(const Ref<DefaultWindow>& window) {
    DefaultWindow* const top = WindowsManager::GetTopWindow();
    return window && window.Get() != top && !dynamic_cast<IPersistentWindow*>(top);
}

// Returns false while the splash or a loading window is shown, the scene changes, the menu loads, or a purchase is
// pending.
bool CanOpenWindow() {
    if (ScenesService::IsChanging() || ShopService::Get().IsBuying()) return false;
    DefaultWindow* const top = WindowsManager::GetTopWindow();
    return top ? !dynamic_cast<IPersistentWindow*>(top) : !ScenesService::IsMenuSceneActive();
}
}  // namespace

void RewardService::ShowOutcome(Outcome outcome) {
    const Ref<DefaultWindow> open = queues.empty() ? Ref<DefaultWindow>() : queues.back().front().window;
    // An offer stays open after a purchase in it has failed, so the message can't wait until it closes.
    const bool isFailure = outcome.error || outcome.owned || !outcome.notice.empty();
    const bool isInOffer = isFailure && dynamic_cast<IOfferWindow*>(open.Get());
    const bool isNext = !queues.empty() && !isInOffer && !IsHidden(open);
    if (!isNext) queues.emplace_back();
    queues.back().push_back(std::move(outcome));
    if (!isNext) Run(ShowAll(std::prev(queues.end())));
}

Task<> RewardService::ShowAll(std::list<Queue>::iterator queue) {
    for (; !queue->empty(); queue->pop_front()) try {
            Outcome& outcome = queue->front();
            // A pack that is bought along with a membership is shown before the membership's free choices and offers.
            if (outcome.joined && !outcome.showWindow && !std::exchange(outcome.isPostponed, true)) {
                co_await Until(CanOpenWindow);
                if (queue->size() > 1) {
                    queue->push_back(std::move(outcome));
                    continue;
                }
            }
            co_await Show(outcome);
        } catch (const std::exception& error) {
            Logger::LogError(*this, "Showing the outcome of a purchase or reward failed: {}", error.what());
        }
    queues.erase(queue);
}

namespace {
Task<> ShowDailyChoices(Outcome& outcome);

struct ReviewAsked : Singleton<ReviewAsked> {
    bool inThisRun = false;
};

// Asks for a review right after a membership was bought, when players are likely to be happy with the game.
Task<> AskForReview(const Outcome& outcome) {
    const bool hasPaid = outcome.joined && outcome.analytics.sourceType == "purchase";
    if (!hasPaid || ConnectivityService::IsListedIpPrefix() || UserData::Get().rateData.gaveRate ||
        std::exchange(ReviewAsked::Get().inThisRun, true))
        co_return;
    AnalyticsSender::SendEvent(events::MessageShown("rate_us", "store_review", GetScreenPath(), "subscription"));
    try {
        co_await StoreReview::Get().Ask();
    } catch (const std::exception& error) {
        spdlog::warn("The review dialog failed: {}", error.what());
    }
}

}  // namespace

Task<> RewardService::Show(Outcome& outcome) {
    if (outcome.motion) {
        co_await outcome.motion();
    }
    co_await ShowWindow(outcome);
    if (outcome.joined == AccessKind::VipPass) {
        co_await ShowDailyChoices(outcome);
    }
    // Both offers sell the same membership, so only one of them follows.
    if (PremiumSubForCheapUsers::MayFollow(outcome.source) && PremiumSubForCheapUsers::GetDue())
        co_await OfferToLowPayers(outcome);
    else
        co_await OfferMembership(outcome);
    if (outcome.done) outcome.done();
    co_await AskForReview(outcome);
    co_await ShowUpsell(outcome);
}

namespace {

template <class Checker>
Task<> ShowIfDue(Outcome& outcome) {
    co_await Until(CanOpenWindow);
    const Promise<bool> closed;
    if (!PopUpController::TryShowPopUpByCheckerType<Checker>([closed] { closed.Set(true); })) co_return;
    outcome.window = WindowsManager::GetTopWindow();
    co_await closed;
}

// Shows new VIP members their first free choices.
Task<> ShowDailyChoices(Outcome& outcome) {
    co_await ShowIfDue<Vip2TiersDailyRewardChecker>(outcome);
    co_await ShowIfDue<ExpensiveVipDailyRewardChecker>(outcome);
}

template <class Window>
Task<> OpenAndWait(Outcome& outcome, typename Window::ParametersType parameters, std::string place) {
    co_await Until(CanOpenWindow);
    outcome.window = WindowsManager::OpenWindow<Window>(std::move(parameters), std::move(place));
    co_await Until([&outcome] { return !outcome.window; });
}
template <class Window>
Task<> OpenAndWait(Outcome& outcome, std::string place) {
    co_await Until(CanOpenWindow);
    outcome.window = WindowsManager::OpenWindow<Window>(std::move(place));
    co_await Until([&outcome] { return !outcome.window; });
}

// The offers that may follow are shown once: after the outcome whose window is still open.
void GiveAgainForAd(const Outcome& given, std::function<void()> done) {
    AdsService& ads = AdsService::Get();
    const auto watched = [given, done = std::move(done), &ads](bool isWatched) {
        ads.CurrentRewardPlacement = AdPlacement::None;
        if (isWatched) RewardService::Get().GrantRewards(given.rewards, {.analytics = given.analytics});
        done();
    };
    ads.ShowRewardedAd(watched, "PackRewardWindow", "pack_reward", ads.CurrentRewardPlacement);
}

}  // namespace

Task<> RewardService::ShowWindow(Outcome& outcome) {
    if (outcome.error) {
        co_await OpenAndWait<ErrorPurchaseWindow>(outcome, *outcome.error, outcome.analytics.place);
    } else if (outcome.owned) {
        co_await OpenAndWait<RestoreWindow>(outcome, *outcome.owned, outcome.analytics.place);
    } else if (!outcome.notice.empty()) {
        co_await Until(CanOpenWindow);
        ErrorMessageWindow& window = WindowsManager::OpenWindow<ErrorMessageWindow>(outcome.analytics.place);
        window.SetContent(outcome.notice, outcome.notice + "_INFO");
        outcome.window = window;
        co_await Until([&outcome] { return !outcome.window; });
    } else if (outcome.showWindow && !outcome.rewards.empty()) {
        PackRewardData shown{.ui = outcome.ui, .rewards = outcome.rewards};
        if (outcome.offersAdBonus && AdsService::Get().IsRewardedAdReady())
            shown.giveAgainForAd = [outcome](std::function<void()> done) { GiveAgainForAd(outcome, std::move(done)); };
        co_await OpenAndWait<PackRewardWindow>(outcome, std::move(shown), "");
    }
}

Task<> RewardService::OfferToLowPayers(Outcome& outcome) {
    co_await Until(CanOpenWindow);
    const Promise<bool> closed;
    PremiumSubForCheapUsersChecker().Show("", [closed] { closed.Set(true); });
    outcome.window = WindowsManager::GetTopWindow();
    co_await closed;
}

// Offers a membership to players who have just earned diamonds or tickets with an ad or a spin.
Task<> RewardService::OfferMembership(Outcome& outcome) {
    const bool isEligible = outcome.checkOnOffer || outcome.rewards.size() > 1;
    if (!isEligible || outcome.rewards.empty() || !IsCurrency(outcome.rewards.front().type)) co_return;
    if (outcome.analytics.sourceType != "ad_watched" && outcome.analytics.sourceType != "daily_spin") co_return;
    const Promise<bool> closed;
    DefaultWindow* const window = SubscriptionService::Get().OpenSubscriptionWindow(
        SubscriptionPlacement::Dialog, outcome.analytics.place, [closed] { closed.Set(true); });
    if (window)
        AnalyticsSender::SendEvent(events::OfferShownDetails("premium_pass", "reward", "forced",
                                                             outcome.analytics.place, "", window->analyticName));
    outcome.window = window;
    co_await closed;
}

// Some membership windows stay open after the purchase to ask the new member a question.
static DefaultWindow* FindMembershipWindow() {
    const std::vector<DefaultWindow*> open = WindowsManager::GetOpenWindows();
    const auto found = std::ranges::find_if(
        open, [](DefaultWindow* window) { return dynamic_cast<SubscriptionOfferWindow*>(window) != nullptr; });
    return found == open.end() ? nullptr : *found;
}

// After a membership, offers the other one. After a pack, offers the same pack with twice the contents, a limited
// number of times per pack.
Task<> RewardService::ShowUpsell(Outcome& outcome) {
    const auto isOtherOffered = [&outcome] {
        return outcome.joined && Upsells::IsOtherMembershipOffered(*outcome.joined);
    };
    if (isOtherOffered()) {
        co_await Until([&outcome] {
            outcome.window = FindMembershipWindow();
            return !outcome.window && CanOpenWindow();
        });
        if (!isOtherOffered()) co_return;  // the player has bought it in the meantime
        Task<> other = *outcome.joined == AccessKind::VipPass
                           ? OpenAndWait<UpsellPremiumSubscription>(outcome, GetScreenPath())
                           : OpenAndWait<VipUpsellWindow>(outcome, GetScreenPath());
        co_await other;
    }
    if (!outcome.bought || !Upsells::TryStart(outcome.upsell, *outcome.bought)) co_return;
    Task<> window = outcome.upsell == UpsellPlace::Shop
                        ? OpenAndWait<ShopWindowUpsell>(outcome, *outcome.bought, GetScreenPath())
                        : OpenAndWait<PerUnitOfferWindowUpsell>(outcome, GetScreenPath());
    co_await window;
}

}  // namespace Quenvel
