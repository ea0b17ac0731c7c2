#include "economy/rewards/shop_service.h"

#include "analytics/analytics_sender.h"
#include "core/config/remote_config_provider.h"
#include "core/time/game_time_service.h"
#include "economy/rewards/reward_kinds.h"
#include "platform/folders.h"
#include "platform/random_id.h"
#include "ui/windows/screen_fader.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/local_settings.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/shop_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr int patience = 8;  // seconds; then the player hears that nobody knows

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

// The game starts whatever the store does.
Task<bool> ShopService::Start() {
    history.Load();
    connecting = ConnectStore();
    co_return true;
}

Task<bool> ShopService::ConnectStore() { return store.Initialize(ProductIds()); }

// --- Asking ----------------------------------------------------------------------------------------------------------

void ShopService::Purchase(PurchaseRequestData request, Purchased purchased, Done done) {
    Pending wanted{std::move(request), std::move(purchased), std::move(done)};
    const GameProduct& product = wanted.request.product;
    AnalyticsSender::SendEvent(events::PurchasePressed2(wanted.request.trialAnalyticsData));
    AnalyticsSender::SendEvent(
        events::IapPurchaseStarted(product.storeId, wanted.request.trialAnalyticsData.screenId, product.analyticsName));
    // Over the purchase that the player is making no window shall open.
    if (pending && (!pending->isGivenUp || pending->request.product.storeId == product.storeId))
        return TellOfFailure(wanted, StoreFailure::ExistingPurchasePending, pending->isGivenUp);

    LoadingOverlay::Show();
    history.Write({.lastRequest = wanted.request});
    auto& orders = UserData::Get().purchasingData.orders;
    Order order = wanted.request.ToOrder();
    if (const Order* const former = orders.Find(product.storeId)) {
        wanted.former = *former;
        order.transaction = former->transaction;
        // Nobody knows yet whether that one will be paid.
        if (!former->delivered && !former->number.empty()) orders.Put(former->number, *former);
    }
    orders.Put(product.storeId, std::move(order));
    pending = std::move(wanted);
    waiting.Run(AskStore());
    waiting.Run(GiveUpWaiting());
}

Task<> ShopService::AskStore() {
    co_await CloudTree::Get().Saved();
    pending->isAsked = true;
    store.Purchase(pending->request.product.storeId, pending->request.product.guid);
}

// Only time counts in which the player can do nothing but wait.
Task<> ShopService::GiveUpWaiting() {
    for (int seconds = 0; seconds < patience; seconds += LoadingOverlay::IsShown()) co_await Seconds(1);
    if (!pending->isAsked) co_return OnRefused(StoreFailure::PurchasingUnavailable);
    LoadingOverlay::Hide();
    pending->isGivenUp = true;
    TellOfFailure(*pending, StoreFailure::Unknown, true);
}

// --- Answers ---------------------------------------------------------------------------------------------------------

void ShopService::OnPurchaseResult(const StoreAnswer& answer) {
    if (!answer.failure)
        OnPaid(answer);
    else if (pending && pending->request.IsMeantBy(answer))
        OnRefused(*answer.failure);
}

void ShopService::OnRefused(StoreFailure reason) {
    waiting.CancelAll();
    LoadingOverlay::Hide();
    Pending failed = std::move(*std::exchange(pending, std::nullopt));
    auto& orders = UserData::Get().purchasingData.orders;
    const std::string& product = failed.request.product.storeId;
    if (failed.former) {
        const Order* const kept = orders.Find(failed.former->number);
        orders.Put(product, kept ? *kept : *failed.former);
        orders.Erase(failed.former->number);
    } else {
        orders.Erase(product);
    }
    history.Write({.lastRequestError = StoreError{reason}});
    if (!failed.isGivenUp) TellOfFailure(failed, reason, reason != StoreFailure::UserCancelled);
}

void ShopService::TellOfFailure(Pending& failed, StoreFailure reason, bool showWindow) {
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
    GameServices::Get<RewardService>().ShowWhatFollows(std::move(outcome));
}

void ShopService::OnPaid(const StoreAnswer& payment) {
    UserData& player = UserData::Get();
    auto& orders = player.purchasingData.orders;
    // An earlier order of the same product waits under its own number. So does what was ordered before the account's
    // data came in.
    const Order* const last = orders.Find(payment.product);
    const bool isOther = last && last->transaction != payment.transaction && !last->number.empty() &&
                         !payment.order.empty() && last->number != payment.order;
    const std::string name = isOther || orders.Find(payment.order) ? payment.order : payment.product;
    const Order* const order = orders.Find(name);
    if (order && order->transaction == payment.transaction) return Run(Settle(payment));
    // The store tells of it again at each start.
    if (order && !AreKnown(order->rewards))
        return Logger::LogWarning(*this, "A newer version delivers {}", payment.product);

    Pending bought;
    if (pending && pending->request.IsMeantBy(payment)) {
        waiting.CancelAll();
        LoadingOverlay::Hide();
        bought = std::move(*std::exchange(pending, std::nullopt));
    } else if (std::optional<PurchaseRequestData> request = FindRequest(payment, order)) {
        bought.request = std::move(*request);
        if (!order) orders.Put(name, bought.request.ToOrder());
    } else {
        return Logger::LogError(*this, "{} was paid, and nobody knows what it brings", payment.product);
    }

    // A player who closed the game, or was told of a failure, learns of the payment from the window.
    const bool isLate = !bought.isAsked || bought.isGivenUp;
    // What follows until the end of this frame is on disk together or not at all.
    const PurchaseRequestData& request = bought.request;
    LocalSettings::ThisRun().lastPurchasedInappUuid = request.trialAnalyticsData.uuid;
    const double price = PriceInReports(payment.product);
    const bool isFirst = !player.purchasingData.madePurchase;
    player.purchasingData.SetMadePurchase(true, request.trialAnalyticsData.screenId);
    ReportPurchase(request, price, isFirst);
    RewardService& rewards = GameServices::Get<RewardService>();
    rewards.Deliver({.product = payment.product, .order = name, .transaction = payment.transaction},
                    request.analyticsData);
    if (bought.purchased) bought.purchased(true, request.product);
    Run(Settle(payment));

    Outcome outcome{.analytics = request.analyticsData,
                    .showWindow = request.showRewardScreenOnSuccess || isLate,
                    .ui = request.rewardUIData,
                    .rewards = orders.Find(name)->rewards,
                    .upsell = request.upsell,
                    .bought = request.product};
    if (bought.done) outcome.done = [done = std::move(bought.done)] { done(false); };
    rewards.ShowWhatFollows(std::move(outcome));
}

// A payment that nobody waits for any more: what was promised, else what the shop sells under this name.
std::optional<PurchaseRequestData> ShopService::FindRequest(const StoreAnswer& payment, const Order* order) const {
    if (std::optional<PurchaseRequestData> request = history.Find(payment)) return request;
    std::optional<GameProduct> product =
        order ? GameProduct::Create("", payment.product, order->rewards) : FindInShop(payment.product);
    if (!product) return std::nullopt;
    PurchaseRequestData request{.product = std::move(*product), .analyticsData = {"purchase", "", payment.product}};
    request.trialAnalyticsData = {.uuid = NewGuid(), .analyticsProduct = request.product.ForReports()};
    return request;
}

Task<> ShopService::Settle(StoreAnswer payment) {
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
