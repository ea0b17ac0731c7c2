#include "economy/rewards/shop_service.h"

#include "analytics/analytics_sender.h"
#include "core/time/game_time_service.h"
#include "economy/rewards/reward_kinds.h"
#include "platform/folders.h"
#include "platform/random_id.h"
#include "ui/windows/loading_overlay.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/local_settings.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/shop_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr int timeout = 8;  // seconds

void ReportPurchase(const PurchaseRequestData& request, double price, bool isFirst) {
    AnalyticsSender::SetUserProperty(properties::PurchasesCount());
    AnalyticsSender::SetUserProperty(properties::ShopPurchases());
    AnalyticsSender::SetUserProperty(properties::PurchaseValue(price));
    AnalyticsSender::SetUserProperty(properties::ShopPurchaseValue(price));
    AnalyticsSender::SetUserProperty(properties::LastPurchaseDate(GameTimeService::Now()));
    AnalyticsSender::SendEvent(events::IapPurchaseMade(request.product.storeId, price, request.analyticsData.place));
    AnalyticsSender::SendEvent(events::TrialAndPurchase(request.trialAnalyticsData, isFirst));
}

}  // namespace

ShopService::ShopService() : history(Folders::Get().device / "purchase_history.json") {
    store.PurchaseResult.Connect(this, &ShopService::OnPurchaseResult);
}

// The game starts even if the store isn't available.
Task<bool> ShopService::Start() {
    history.Load();
    connecting = ConnectStore();
    co_return true;
}

Task<bool> ShopService::ConnectStore() { return store.Initialize(ProductIds()); }

// --- Requests --------------------------------------------------------------------------------------------------------

void ShopService::Purchase(PurchaseRequestData request, Purchased purchased, Done done) {
    Pending newPurchase{std::move(request), std::move(purchased), std::move(done)};
    const GameProduct& product = newPurchase.request.product;
    AnalyticsSender::SendEvent(events::PurchasePressed2(newPurchase.request.trialAnalyticsData));
    AnalyticsSender::SendEvent(events::IapPurchaseStarted(
        product.storeId, newPurchase.request.trialAnalyticsData.screenId, product.analyticsName));
    // No error window may cover a purchase that is still in progress.
    if (pending && (!pending->hasTimedOut || pending->request.product.storeId == product.storeId))
        return ReportFailure(newPurchase, StoreFailure::ExistingPurchasePending, pending->hasTimedOut);

    LoadingOverlay::Show();
    history.Write({.lastRequest = newPurchase.request});
    auto& orders = UserData::Get().purchasingData.orders;
    Order order = newPurchase.request.ToOrder();
    if (const Order* const previous = orders.Find(product.storeId)) {
        newPurchase.previous = *previous;
        order.transaction = previous->transaction;
        // The previous order may still be paid, so it is kept under its own number.
        if (!previous->delivered && !previous->number.empty()) orders.Put(previous->number, *previous);
    }
    orders.Put(product.storeId, std::move(order));
    pending = std::move(newPurchase);
    waiting.Run(AskStore());
    waiting.Run(WatchTimeout());
}

Task<> ShopService::AskStore() {
    co_await CloudTree::Get().Saved();
    pending->isStoreAsked = true;
    store.Purchase(pending->request.product.storeId, pending->request.product.guid);
}

// Doesn't count the time during which the store's dialog waits for the player.
Task<> ShopService::WatchTimeout() {
    for (int seconds = 0; seconds < timeout; seconds += !storeDialog) co_await Seconds(1);
    if (!pending->isStoreAsked) co_return OnRefused(StoreFailure::PurchasingUnavailable);
    LoadingOverlay::Hide();
    pending->hasTimedOut = true;
    ReportFailure(*pending, StoreFailure::Unknown, true);
}

// --- Responses -------------------------------------------------------------------------------------------------------

void ShopService::OnPurchaseResult(const StoreResponse& response) {
    if (!response.failure)
        OnPaid(response);
    else if (pending && pending->request.Matches(response))
        OnRefused(*response.failure);
}

void ShopService::OnRefused(StoreFailure reason) {
    waiting.CancelAll();
    LoadingOverlay::Hide();
    Pending failed = std::move(*std::exchange(pending, std::nullopt));
    auto& orders = UserData::Get().purchasingData.orders;
    const std::string& product = failed.request.product.storeId;
    const Order* const latest = orders.Find(product);
    if (latest && latest->number == failed.request.product.guid) {  // otherwise, another device's order has replaced it
        if (failed.previous) {
            const Order* const kept = orders.Find(failed.previous->number);
            orders.Put(product, kept ? *kept : *failed.previous);
            orders.Erase(failed.previous->number);
        } else {
            orders.Erase(product);
        }
    }
    history.Write({.lastRequestError = StoreError{reason}});
    if (!failed.hasTimedOut) ReportFailure(failed, reason, reason != StoreFailure::UserCancelled);
}

void ShopService::ReportFailure(Pending& failed, StoreFailure reason, bool showWindow) {
    const PurchaseRequestData& request = failed.request;
    const std::string name = boost::describe::enum_to_string(reason, "");
    LocalSettings::ThisRun().lastPurchasedInappUuid = request.trialAnalyticsData.uuid;
    AnalyticsSender::SendEvent(events::IapPurchaseFailed(request.product.storeId, request.analyticsData.place, name));
    AnalyticsSender::SendEvent(events::PurchaseFailed(name, request.trialAnalyticsData));
    Outcome outcome{.analytics = request.analyticsData};
    if (const Done done = std::exchange(failed.done, {})) outcome.done = [done] { done(true); };
    if (showWindow)
        outcome.error = events::PurchaseError{.kind = "purchase",
                                              .productId = request.product.storeId,
                                              .productName = request.product.analyticsName,
                                              .sourceType = request.analyticsData.sourceType,
                                              .reason = name,
                                              .uuid = request.trialAnalyticsData.uuid,
                                              .place = request.analyticsData.place};
    const GameProduct product = request.product;
    if (const Purchased purchased = std::exchange(failed.purchased, {})) purchased(false, product);
    RewardService::Get().ShowOutcome(std::move(outcome));
}

void ShopService::OnPaid(const StoreResponse& payment) {
    UserData& player = UserData::Get();
    auto& orders = player.purchasingData.orders;
    // The latest order of a product is stored under the product. Earlier ones have their own number as the key, and so
    // do orders that were replaced when the data of the account or of another device was merged.
    const Order* const latest = orders.Find(payment.product);
    const bool isOther = latest && latest->transaction != payment.transaction && !latest->number.empty() &&
                         !payment.order.empty() && latest->number != payment.order;
    const std::string orderKey = isOther || orders.Find(payment.order) ? payment.order : payment.product;
    const Order* const order = orders.Find(orderKey);
    if (order && order->transaction == payment.transaction) return Run(Settle(payment));
    // The store reports the payment again at each start, so it isn't lost.
    if (order && !AreKindsKnown(order->rewards))
        return Logger::LogWarning(*this, "{} was paid, but only a newer version of the game can deliver it",
                                  payment.product);

    Pending purchase;
    if (pending && pending->request.Matches(payment)) {
        waiting.CancelAll();
        LoadingOverlay::Hide();
        purchase = std::move(*std::exchange(pending, std::nullopt));
    } else if (std::optional<PurchaseRequestData> request = FindRequest(payment, order)) {
        purchase.request = std::move(*request);
    } else {
        return Logger::LogError(*this, "{} was paid, but its contents are unknown", payment.product);
    }
    if (!order) orders.Put(orderKey, purchase.request.ToOrder());

    // Players who restarted the game or were told of a failure learn of the payment from the reward window.
    const bool isLate = !purchase.isStoreAsked || purchase.hasTimedOut;
    // All changes until the end of this frame are saved together or not at all.
    const PurchaseRequestData& request = purchase.request;
    LocalSettings::ThisRun().lastPurchasedInappUuid = request.trialAnalyticsData.uuid;
    const double price = AnalyticsPrice(payment.product);
    const bool isFirst = !player.purchasingData.madePurchase;
    player.purchasingData.SetMadePurchase(true, request.trialAnalyticsData.screenId);
    ReportPurchase(request, price, isFirst);
    RewardService& rewards = RewardService::Get();
    rewards.Deliver({.product = payment.product, .order = orderKey, .transaction = payment.transaction},
                    request.analyticsData);
    if (purchase.purchased) purchase.purchased(true, request.product);
    Run(Settle(payment));

    Outcome outcome{.analytics = request.analyticsData,
                    .showWindow = request.showRewardScreenOnSuccess || isLate,
                    .ui = request.rewardUIData,
                    .rewards = orders.Find(orderKey)->rewards,
                    .upsell = request.upsell,
                    .bought = request.product};
    if (purchase.done) outcome.done = [done = std::move(purchase.done)] { done(false); };
    rewards.ShowOutcome(std::move(outcome));
}

// Recreates the request of a payment whose caller is gone: from the history, the stored order, or else the product that
// the shop sells under this ID.
std::optional<PurchaseRequestData> ShopService::FindRequest(const StoreResponse& payment, const Order* order) const {
    if (std::optional<PurchaseRequestData> request = history.Find(payment)) return request;
    std::optional<GameProduct> product =
        order ? GameProduct::Create("", payment.product, order->rewards) : FindShopProduct(payment.product);
    if (!product) return std::nullopt;
    PurchaseRequestData request{.product = std::move(*product), .analyticsData = {"purchase", "", payment.product}};
    request.trialAnalyticsData = {.uuid = NewGuid(), .analyticsProduct = request.product.ForReports()};
    return request;
}

Task<> ShopService::Settle(StoreResponse payment) {
    co_await CloudTree::Get().Saved();
    store.Settle(payment);
    if (!pending) history.Write({});
}

// --- Packs -----------------------------------------------------------------------------------------------------------

ShopDataProgress ShopService::GetPackProgress(ShopPackKind pack) {
    const ShopDataProgress* const progress = UserData::Get().shopData.shopDatas.Find(pack);
    return progress ? *progress : ShopDataProgress();
}

void ShopService::CountPackPurchase(ShopPackKind pack) {
    UserData::Get().shopData.shopDatas.Put(pack, {GetPackProgress(pack).purchase + 1});
}

}  // namespace Quenvel
