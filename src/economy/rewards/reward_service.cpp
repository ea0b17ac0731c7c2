#include "economy/rewards/reward_service.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/currency.h"
#include "analytics/screen_path.h"
#include "core/game_manager.h"
#include "core/time/game_time_service.h"
#include "economy/rewards/reward_kinds.h"
#include "economy/rewards/shop_service.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/shop_data.h"

namespace Quenvel {

namespace {

void Report(const Reward& reward, int balance, const RewardAnalyticsData& analytics) {
    // These two sources always report the same detail, whatever the ID.
    const std::string_view detail = analytics.sourceType == "ad_watched"   ? "ad"
                                    : analytics.sourceType == "daily_spin" ? "spin"
                                                                           : std::string_view(analytics.id);
    AnalyticsSender::SendEvent(events::RewardClaimed2({.amount = reward.amount,
                                                       .type = KindOf(reward.type).analyticsName,
                                                       .balanceAfter = balance,
                                                       .source = analytics.sourceType,
                                                       .detail = detail,
                                                       .isFree = analytics.isFree,
                                                       .place = GetScreenPath()}));
    if (reward.type == RewardType::Diamond) {
        AnalyticsSender::SetUserProperty(properties::DiamondsRewarded(reward.amount));
        AnalyticsSender::SetUserProperty(properties::DiamondsNow(balance));
        AnalyticsSender::SendEvent(events::DiamondsReceived(reward.amount, analytics.place));
    } else if (reward.type == RewardType::Ticket) {
        AnalyticsSender::SetUserProperty(properties::TicketsPurchased(reward.amount));
        AnalyticsSender::SetUserProperty(properties::TicketsNow(balance));
        AnalyticsSender::SendEvent(events::TicketsReceived(reward.amount, analytics.place));
    }
}

struct Delivery {
    std::string product;
    Order order;
};
BOOST_DESCRIBE_STRUCT(Delivery, (), (product, order))

void ApplyMark(OrderMark mark, UserData& player) {
    switch (mark) {
        case OrderMark::X2DiamondsBonusUsed: player.purchasingData.x2DiamondsBonusUsed.Set(true); break;
        case OrderMark::X2TicketsBonusUsed: player.purchasingData.x2TicketsBonusUsed.Set(true); break;
        case OrderMark::RetentionOfferBought: player.offerData.retentionOfferBought.Set(true); break;
        case OrderMark::LifetimeBlockscreenRemoved: player.premiumData.isLifetimeBlockscreenRemoved.Set(true); break;
        case OrderMark::SubscriptionWithChoicesBought: player.offerData.subscriptionWithChoicesBought.Set(true); break;
        case OrderMark::TreePacksSubscriptionBought: player.offerData.treePacksSubscriptionBought.Set(true); break;
        case OrderMark::TreePacksUltimateSubscriptionBought:
            player.offerData.treePacksUltimateSubscriptionBought.Set(true);
            break;
    }
}

}  // namespace

void RewardService::GrantRewards(std::vector<Reward> rewards, Outcome outcome) {
    std::erase_if(rewards, [](const Reward& reward) { return reward.amount < 0; });  // configured by mistake
    CloudPlatformService::GrantOnce(outcome.once, [&] {
        for (const Reward& reward : rewards) Grant(reward, outcome.analytics);
    });
    // Configured amounts may be 0, for example for some pay segments. They are reported, but not shown.
    std::erase_if(rewards, [](const Reward& reward) { return IsCurrency(reward.type) && reward.amount == 0; });
    outcome.rewards = std::move(rewards);
    ShowOutcome(std::move(outcome));
}

void RewardService::Grant(const Reward& reward, const RewardAnalyticsData& analytics) {
    const std::optional<int> balance = KindOf(reward.type).apply(UserData::Get(), reward.amount);
    if (balance) Report(reward, *balance, analytics);
}

void RewardService::Deliver(const StoreResponse& payment, const RewardAnalyticsData& analytics) {
    UserData& player = UserData::Get();
    const Order* const stored = player.purchasingData.orders.Find(payment.order);
    if (!stored)
        return Logger::LogError(*this, "A payment can't be delivered, because there is no order {}", payment.order);
    Order order = *stored;
    CloudPlatformService::Deliver(payment.transaction, WriteValue(Delivery{payment.product, order}), [&] {
        for (const OrderMark mark : order.marks) ApplyMark(mark, player);
        if (order.pack) ShopService::CountPackPurchase(*order.pack);
        for (const Reward& reward : order.rewards) Grant(reward, analytics);
        ResumeBenefits(order.lasting);
        if (order.luxury && order.lasting.vip2Tiers)
            player.premiumData.StartLuxuryDays(order.luxury->benefits, order.lasting.vip2Tiers->ChoicesPerDay,
                                               order.luxury->days);
        if (order.lasting.intervalDiamonds > 0 && order.lasting.intervalDays > 0)
            player.shopData.smallShopWithSubsDataHub.ActivateIntervalReward(
                order.lasting.intervalDiamonds, order.lasting.intervalDays, GameTimeService::Now());
        order.delivered = true;
        order.transaction = payment.transaction;
        player.purchasingData.orders.Put(payment.order, std::move(order));
        player.purchasingData.RegisterPurchase(static_cast<float>(AnalyticsPrice(payment.product)));
        player.SetCurrentSegment(PaySegment::Payer);
    });
}

Task<bool> RewardService::Start() {
    Run(RepeatUnsentDeliveries());
    co_return true;
}

// Repeats deliveries that this device made before it knew the player's account. Each order gets a key of its own,
// because the account may have another order of the same product.
Task<> RewardService::RepeatUnsentDeliveries() {
    for (;;) {
        co_await Until(
            [] { return GameManager::Get().StartupCompleted && CloudPlatformService::HasUnsentDeliveries(); });
        for (const auto& [transaction, delivery] : CloudPlatformService::UnsentDeliveries()) {
            const auto [product, order] = FromJson<Delivery>(delivery);
            const std::string key = order.number.empty() ? transaction : order.number;
            UserData::Get().purchasingData.orders.Put(key, order);
            Deliver({.product = product, .order = key, .transaction = transaction}, {"purchase", "", product});
        }
    }
}

void RewardService::ResumeBenefits(const MembershipBenefits& benefits) {
    PremiumData& premium = UserData::Get().premiumData;
    if (benefits.diamondsPerDay > 0) premium.heartPerDay.Set(benefits.diamondsPerDay);
    // Makes today's free choices available at once.
    if (benefits.isExpensiveVip) {
        premium.expensiveVipDataHub.expensiveVipBought.Set(true);
        premium.expensiveVipDataHub.freeChoicesAmountLastRefreshDate.Set({});
    }
    if (!benefits.vip2Tiers) return;
    premium.vip2TiersDataHub.benefits.Set(benefits.vip2Tiers);
    premium.vip2TiersDataHub.freeChoicesAmountLastRefreshDate.Set({});
    premium.gotLuxBenefitsForCheapOffer.Set(false);
    premium.showTemporaryLuxChoices.Set(false);
    premium.vip2TiersDataHub.SetVip2TiersActive(true);
}

}  // namespace Quenvel
