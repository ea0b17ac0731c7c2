#include "economy/offers/offers_waterfall_service.h"

#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "economy/memberships/expensive_vip_sub_window.h"
#include "economy/memberships/premium_for_cheap_users_window.h"
#include "economy/memberships/small_shop_with_subs_window.h"
#include "economy/memberships/subscription_with_choices_window.h"
#include "economy/memberships/three_box_with_sub_window.h"
#include "economy/memberships/vip2_tiers_window.h"
#include "economy/offers/per_unit_offer_window.h"
#include "economy/offers/top_up_liveops.h"
#include "economy/rewards/reward_service.h"
#include "economy/rewards/shop_service.h"
#include "economy/shop/composed_shop_window.h"
#include "economy/shop/shop_defaults.h"
#include "engine/text/strings.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

std::string OffersWaterfallNode::JsonKey(std::string_view member) { return Capitalised(member); }
std::string OffersWaterfallConfig::JsonKey(std::string_view member) { return Capitalised(member); }

namespace {

class ComposedShopRule : public IOfferRule {
    bool CanShow() override { return true; }
    void Show(const std::string& place, Action closed) override { ShopDefaults::OpenShop(place, std::move(closed)); }
};

// Returns whether one of the open windows has sold something. A window that is closing still counts as open.
bool IsSomethingBought() {
    return std::ranges::any_of(WindowsManager::GetOpenWindows(), [](DefaultWindow* window) {
        const auto* const offer = dynamic_cast<IOfferWindow*>(window);
        return offer && offer->PurchaseMade();
    });
}

}  // namespace

OffersWaterfallService::OffersWaterfallService() {
    OfferRules::Add<PerUnitOfferWindow>(std::make_unique<PerUnitOfferRule>());
    OfferRules::Add<ComposedShopWindow>(std::make_unique<ComposedShopRule>());
    OfferRules::Add<SmallShopWithSubsWindow>(std::make_unique<SmallShopWithSubsRule>());
    OfferRules::Add<SubscriptionWithChoicesWindow>(std::make_unique<SubscriptionWithChoicesChecker>());
    OfferRules::Add<PremiumForCheapUsersWindow>(std::make_unique<PremiumSubForCheapUsersChecker>());
    OfferRules::Add<Vip2TiersWindow>(std::make_unique<Vip2TiersRule>());
    OfferRules::Add<ExpensiveVipSubWindow>(std::make_unique<ExpensiveVipRule>());
    OfferRules::Add<ThreeBoxWithSubWindow>(std::make_unique<ThreeBoxWithSubChecker>());
    OfferRules::Add<ThreeBoxUltimateSubWindow>(std::make_unique<ThreeBoxUltimateSubChecker>());
    EventsManager::Get().Subscribe<DiamondsMissingEvent>(this, [this](const DiamondsMissingEvent& event) {
        RestartWaterfall({event.reason.wanted, event.price});
    });
    EventsManager::Get().Subscribe<RewardedAdWatchedEvent>(this, &OffersWaterfallService::OfferVipAfterAd);
    // Offers that close with their scene aren't followed by another one.
    EventsManager::Get().Subscribe<SceneClosingEvent>(this, [this](const SceneClosingEvent&) { waterfall.Cancel(); });
}

// From now on, purchases count towards the top-up goals while these are running.
Task<bool> OffersWaterfallService::Start() {
    UserData::Get().purchasingData.isTopUpLiveopsRunning = TopUpLiveops::IsFeatureEnabled;
    co_return true;
}

void OffersWaterfallService::RestartWaterfall(WantedChoice wantedChoice) {
    wanted = std::move(wantedChoice);
    SmallShopWithSubsRule::WaterfallState::Get().wasShown = false;
    auto config = RemoteConfigProvider::GetOrDefault<OffersWaterfallConfig>(keys::OffersWaterfallData);
    if (!config.nodes.empty()) waterfall = RunWaterfall(std::move(config));
}

struct OffersWaterfallService::Progress {
    const OffersWaterfallNode* last = nullptr;
    int shown = 0;
    bool hasBought = false;
};

bool OffersWaterfallService::IsDue(const OffersWaterfallNode& node, const OffersWaterfallConfig& config,
                                   const Progress& progress) const {
    const std::vector<std::string>& predecessors = node.previouslyShownCondition;
    for (const std::string& offer : predecessors)
        if (!FindByName(offer))
            Logger::LogError(*this, "{} can't follow {}, which doesn't exist", node.offerName, offer);
    if (progress.last && !predecessors.empty() && std::ranges::count(predecessors, progress.last->offerName) == 0)
        return false;
    return UserData::Get().offerData.offersWaterfallSequenceIndex >= node.minSequenceIndexToShow &&
           (node.ignorePurchaseMade || !progress.hasBought) &&
           (node.ignoreMaxShown || progress.shown < config.maxInRow) &&
           (node.ignoreNotShowNext || !progress.last || progress.last->showNext);
}

Task<> OffersWaterfallService::RunWaterfall(OffersWaterfallConfig config) {
    const auto areOutcomesSeen = [] { return !RewardService::Get().IsShowing(); };
    const auto& nodes = config.nodes;
    Progress progress;
    for (std::size_t i = 0; i < nodes.size();) {
        const OffersWaterfallNode& node = nodes[i++];
        progress.hasBought = progress.hasBought || IsSomethingBought();
        IOfferRule* const rule = FindByName(node.offerName);
        if (!rule) Logger::LogError(*this, "There is no offer {}", node.offerName);
        if (!rule || !IsDue(node, config, progress) || !rule->CanShow()) continue;

        progress.last = &node;
        ++progress.shown;
        const Promise<bool> closed;
        rule->Show(GetScreenPath(), [closed] { closed.Set(IsSomethingBought()); });
        if (co_await closed) progress.hasBought = true;
        co_await Until(areOutcomesSeen);

        // Jumps back only while more offers may be shown, or the loop would never end.
        const auto next = std::ranges::find(nodes, node.goTo, &OffersWaterfallNode::offerName) - nodes.begin();
        const auto target = static_cast<std::size_t>(next);
        if (!node.goTo.empty() && target < nodes.size() && (target >= i || progress.shown < config.maxInRow))
            i = target;
    }
    UserData::Get().offerData.offersWaterfallSequenceIndex.Add(1);
}

// Offers the VIP pass to players who watch an ad in the shop although they have made a purchase before. An ad that
// appears late may end during a purchase, which the offer must not cover.
void OffersWaterfallService::OfferVipAfterAd() {
    if (ShopService::Get().IsBuying() || !WindowsManager::IsWindowOpen<ComposedShopWindow>() ||
        !UserData::Get().purchasingData.madePurchase)
        return;
    const std::string place = GetScreenPath();
    if (!TryShow<Vip2TiersWindow>(place)) TryShow<ExpensiveVipSubWindow>(place);
}

}  // namespace Quenvel
