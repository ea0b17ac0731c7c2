#include "economy/memberships/subscription_service.h"

#include <algorithm>

#include "analytics/analytics_sender.h"
#include "analytics/events/memberships.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/game_config.h"
#include "core/game_manager.h"
#include "core/network/connectivity_service.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/free_choices.h"
#include "economy/memberships/premium_benefits.h"
#include "economy/memberships/premium_subscription_data.h"
#include "economy/rewards/products.h"
#include "economy/rewards/reward_kinds.h"
#include "platform/local_platform.h"
#include "platform/random_id.h"
#include "ui/localization/localization.h"
#include "ui/reminders/reminder_records.h"
#include "ui/reminders/reminders.h"
#include "ui/windows/loading_overlay.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/events.h"
#include "userdata/local_settings.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

// Resets the daily diamonds when a membership starts, but not each time the game starts.
void SetPremium(UserData& player, bool isOn) {
    PremiumData& premium = player.premiumData;
    if (isOn != premium.isSubscriber || premium.heartPerDay == 0) premium.SetIsSubscriber(isOn);
}
void SetVip(UserData& player, bool isOn) { player.readerData.SetPremiumUnlimitedReader(isOn); }
void SetUltimate(UserData& player, bool isOn) { player.premiumData.isUltimateSubscriber.Set(isOn); }

struct Access {
    AccessKind kind;
    const char* entitlement;  // its name at the membership service
    const char* name;         // in the log
    void (*set)(UserData& player, bool isOn);
    Stored<bool> PremiumData::*tried;
    std::string LocalSettings::RunValues::*lastPurchase;
};
const Access accesses[] = {
    {AccessKind::PremiumAccess, "Quenvel Premium Club", "premium access", SetPremium, &PremiumData::triedPremium,
     &LocalSettings::RunValues::lastPurchasedPremiumUuid},
    {AccessKind::VipPass, "Quenvel VIP", "vip pass", SetVip, &PremiumData::triedVip,
     &LocalSettings::RunValues::lastPurchasedVipUuid},
    {AccessKind::UltimatePass, "Quenvel Ultimate", "ultimate pass", SetUltimate, &PremiumData::triedUnlimited,
     &LocalSettings::RunValues::lastPurchasedUltimateUuid},
};
const Access* FindAccess(std::string_view entitlement) {
    const auto access = std::ranges::find(accesses, entitlement, &Access::entitlement);
    return access == std::end(accesses) ? nullptr : access;
}
const char* EntitlementOf(AccessKind kind) { return std::ranges::find(accesses, kind, &Access::kind)->entitlement; }

void ReportPurchase(const PurchaseItemAnalyticsData& report, bool isFirst, bool isFreeTrial, bool isMember) {
    AnalyticsSender::SetUserProperty(properties::LastPurchaseDate(GameTimeService::Now()));
    AnalyticsSender::SetUserProperty(properties::SubscriptionPurchases());
    AnalyticsSender::SetUserProperty(properties::PurchasesCount());
    AnalyticsSender::SetUserProperty(properties::SubscriptionTrial(isFreeTrial));
    AnalyticsSender::SetUserProperty(properties::Subscriber(isMember));
    AnalyticsSender::SendEvent(events::TrialAndPurchase(report, isFirst));
    if (const double price = AnalyticsPrice(report.analyticsProduct.productId); price > 0)
        AnalyticsSender::SetUserProperty(properties::PurchaseValue(price));
}

// The analytics data of a payment that is confirmed when no caller waits for it any more.
PurchaseItemAnalyticsData LateReport(const MembershipPackage& package, const Order& order) {
    return {.uuid = NewGuid(),
            .analyticsProduct = {.productId = package.product,
                                 .diamondsCount = AmountOf(order.rewards, RewardType::Diamond),
                                 .ticketsCount = AmountOf(order.rewards, RewardType::Ticket),
                                 .subscriptionID = package.offering}};
}

}  // namespace

std::optional<AccessKind> KindOf(const MembershipPackage& package) {
    const Access* const access = FindAccess(package.entitlement);
    return access ? std::optional(access->kind) : std::nullopt;
}

MembershipBenefits UsualBenefits(const MembershipPackage& package) {
    if (KindOf(package) != AccessKind::PremiumAccess) return {};
    return {.diamondsPerDay = PremiumBenefits::OfferedDiamondsPerDay()};
}

std::string NameOf(const MembershipPackage& package) {
    return Localization::Translate(KindOf(package) == AccessKind::PremiumAccess ? "TXT_QUENVEL_CLUB"
                                                                                : "TXT_SEASON_TICKET");
}

bool SubscriptionService::HasAccess(AccessKind kind) const {
    const UserData* const data = UserData::Find();
    if (!data) return false;
    switch (kind) {
        case AccessKind::PremiumAccess: return data->premiumData.IsAnySubscriber();
        case AccessKind::VipPass: return data->readerData.isPremiumUnlimitedReader;
        case AccessKind::UltimatePass: return data->premiumData.isUltimateSubscriber;
    }
    return false;
}

bool SubscriptionService::CanOffer(AccessKind kind, RemoteKey isOn) const {
    return !ConnectivityService::IsSubscriptionRestrictedCountry() && RemoteConfigProvider::IsEnabled(isOn) &&
           !HasAccess(kind);
}

bool SubscriptionService::AreMembershipsOnSale() {
    return !ConnectivityService::IsSubscriptionRestrictedCountry() &&
           RemoteConfigProvider::IsEnabled(keys::EnablePremiumSubscription) &&
           RemoteConfigProvider::Get<PremiumSubscriptionDataJson>(keys::PremiumSubscriptionData);
}

// --- Active memberships ----------------------------------------------------------------------------------------------

std::string SubscriptionService::CustomerId() {
    const std::string& known = UserData::Get().subscriptionServiceUserId;
    return known.empty() ? CloudAccounts::Get().UserId() : known;
}

// The game starts even if the service isn't available. Until it responds, the player's data decides.
Task<bool> SubscriptionService::Start() {
    for (const Access& access : accesses) lastAccess[access.kind] = HasAccess(access.kind);
    AccessChanged.Connect(this, [this](AccessKind kind, bool isActive) { lastAccess[kind] = isActive; });
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, &SubscriptionService::OnPlayerDataMerged);
    // The game may stay in the background until a membership ends or renews.
    GameManager::Get().PauseChanged.Connect(this, [this](bool isPaused) {
        const auto isOver = [](const MembershipContract& one) { return one.paidUntil <= GameTimeService::Now(); };
        if (isPaused || IsPaymentPending() || !customer || std::ranges::none_of(customer->active, isOver)) return;
        customer.reset();
        Run(ConnectWithRetries());
    });
    Run(ConnectWithRetries());
    co_return true;
}

// Retries until the service responds, because the player may have paid for something that isn't delivered yet.
Task<> SubscriptionService::ConnectWithRetries() {
    constexpr double retryDelay = 30;
    while (!customer) {
        co_await Connect();
        if (!customer) co_await Seconds(retryDelay);
    }
}

Task<bool> SubscriptionService::Connect() {
    if (customer && !offerings.empty()) co_return true;
    co_return co_await connecting.Join({}, [this] { return LogInAndFetch(); });
}

// The data of an account may be merged after the game has started. It doesn't contain recent purchases, and may have
// another customer ID.
void SubscriptionService::OnPlayerDataMerged() {
    // A membership may have started or ended on another device.
    for (const Access& access : accesses)
        if (const bool isActive = HasAccess(access.kind); isActive != lastAccess[access.kind])
            AccessChanged.Raise(access.kind, isActive);
    if (!customer) return;  // the login in progress checks this itself
    const bool isSameId = CustomerId() == customerId;
    const auto isStillActive = [this](const Access& access) {
        return !customer->Has(access.entitlement) || HasAccess(access.kind);
    };
    if (isSameId && std::ranges::all_of(accesses, isStillActive)) return;
    if (!isSameId) UserData::Get().purchasingData.formerCustomers.Put(customerId, true);
    customer.reset();
    Run(ConnectWithRetries());
}

Task<> SubscriptionService::LogIn() {
    UserData& player = UserData::Get();
    auto& formerCustomers = player.purchasingData.formerCustomers;
    std::vector<std::string> formerIds;
    MembershipCustomer info;
    do {
        customerId = CustomerId();
        if (!CloudPlatformService::IsAccountSynced()) formerCustomers.Put(customerId, true);
        formerIds.clear();
        for (const auto& [id, isFormer] : *formerCustomers) formerIds.push_back(id);
        info = co_await Memberships::Get().LogIn(customerId, formerIds);
        co_await MarkDeliveredElsewhere(info.active);
        // The account's data was merged in the meantime.
        if (CustomerId() != customerId) formerCustomers.Put(customerId, true);
    } while (CustomerId() != customerId);
    for (const std::string& id : formerIds)
        if (id != customerId || CloudPlatformService::IsAccountSynced()) formerCustomers.Erase(id);
    player.subscriptionServiceUserId.Set(customerId);
    // Otherwise, a newer response is already known.
    if (!customer) Run(ShowOnceStarted(Apply(std::move(info), {"purchase", "", "log_in"})));
}

Task<bool> SubscriptionService::LogInAndFetch() {
    co_await NextFrame();
    try {
        if (!customer) {
            co_await LogIn();
        }
        offerings = co_await Memberships::Get().GetOfferings();
    } catch (const std::exception& error) {
        Logger::Log(*this, "The memberships can't be loaded: {}", error.what());
    }
    co_return !offerings.empty();
}

Task<> SubscriptionService::ShowOnceStarted(std::vector<Reward> rewards) {
    if (rewards.empty()) co_return;
    co_await Until([] { return GameManager::Get().StartupCompleted; });
    RewardService::Get().ShowOutcome({.showWindow = true, .rewards = std::move(rewards)});
}

// Marks the orders that another device of this player delivers. Their contents arrive with the player's data.
Task<> SubscriptionService::MarkDeliveredElsewhere(std::vector<MembershipContract> active) {
    auto& orders = UserData::Get().purchasingData.orders;
    for (const MembershipContract& contract : active) {
        const std::string& product = contract.package.product;
        const Order* const order = orders.Find(product);
        if (!order || order->transaction == contract.transaction || !AreKindsKnown(order->rewards)) continue;
        if (co_await CloudPlatformService::ClaimPayment(contract.transaction)) continue;
        Order delivered = *orders.Find(product);
        delivered.delivered = true;
        delivered.transaction = contract.transaction;
        orders.Put(product, std::move(delivered));
    }
}

// Applies a response of the service. All changes are saved together. Returns the delivered rewards.
std::vector<Reward> SubscriptionService::Apply(MembershipCustomer info, const RewardAnalyticsData& analytics,
                                               std::string_view boughtNow) {
    UserData& player = UserData::Get();
    std::vector<AccessKind> changed;
    for (const Access& access : accesses) {
        const bool had = HasAccess(access.kind);
        const bool isActive = info.Has(access.entitlement);
        access.set(player, isActive);
        Logger::Log(*this, "Have {}: {}", access.name, isActive ? "True" : "False");
        if (isActive) (player.premiumData.*access.tried).Set(true);
        if (HasAccess(access.kind) != had) changed.push_back(access.kind);
    }
    for (const FreeChoices::Stock stock : {FreeChoices::Stock::ExpensiveVip, FreeChoices::Stock::Vip2Tiers})
        FreeChoices::RemoveIfExpired(stock);
    AnalyticsSender::SetUserProperty(properties::Subscriber(info.Has(EntitlementOf(AccessKind::PremiumAccess)) ||
                                                            info.Has(EntitlementOf(AccessKind::VipPass))));
    player.premiumData.unsubscribedVip.Set(info.HasEnded(EntitlementOf(AccessKind::VipPass)));

    std::vector<Reward> rewards;
    // If the clock was changed, two contracts of one product may be active. An order remembers only the last payment.
    std::map<std::string, std::string> latest;
    for (const MembershipContract& contract : info.active) latest[contract.package.product] = contract.transaction;
    for (const auto& [transaction, package, paidUntil, isEnded] : info.active) {
        if (transaction != latest[package.product]) continue;
        const Order* const order = player.purchasingData.orders.Find(package.product);
        if (order && order->transaction != transaction && AreKindsKnown(order->rewards)) {
            rewards.insert(rewards.end(), order->rewards.begin(), order->rewards.end());
            if (package.product != boughtNow)
                ReportPurchase(LateReport(package, *order), !player.purchasingData.madePurchase,
                               SubscriptionPackageInfo::For(package, true).isFreeTrial, true);
            // `OnPurchased` has already stored the window of a new purchase. That of a late payment is unknown.
            player.purchasingData.SetMadePurchase(true, "");
            RewardService::Get().Deliver(
                {.product = package.product, .order = package.product, .transaction = transaction}, analytics);
        } else if (const std::optional<AccessKind> kind = KindOf(package);
                   kind && std::ranges::count(changed, *kind) > 0) {
            RewardService::ResumeBenefits(order ? order->lasting : UsualBenefits(package));
        }
    }
    customer = std::move(info);
    // The trial may have been cancelled on another device.
    if (!TrialEnd()) Reminders::Cancel(Config<NotificationConfig>().trialEnd.id);
    for (const AccessKind kind : changed) AccessChanged.Raise(kind, HasAccess(kind));
    return rewards;
}

// Returns false while the player's earlier purchases are unknown, so that no trial is called free by mistake.
bool SubscriptionService::WasNeverBought(const std::string& product) const {
    return customer && !customer->HasEverBought(product);
}

Task<std::optional<SubscriptionPackageInfo>> SubscriptionService::LoadPackage(std::string offeringKey) {
    co_await Connect();
    const MembershipPackage* const package = SubscriptionExtension::GetPackage(offerings, offeringKey);
    if (!package) {
        Logger::LogError(*this, "No offering for {}", offeringKey);
        co_return std::nullopt;
    }
    Logger::Log(*this, "Offering {}: {} for {}", offeringKey, package->product, package->priceText);
    co_return SubscriptionPackageInfo::For(*package, WasNeverBought(package->product));
}

Task<bool> SubscriptionService::IsOfferingAvailable(std::string offeringKey) {
    const std::optional<SubscriptionPackageInfo> info = co_await LoadPackage(std::move(offeringKey));
    co_return info && info->hasTrial;
}

// --- Buying ----------------------------------------------------------------------------------------------------------

void SubscriptionService::PurchasePackage(SubscriptionPackageInfo info, Order order, PurchaseItemAnalyticsData report,
                                          Done done) {
    // An earlier payment may have been confirmed in the meantime. Players must not pay twice for one access.
    const std::optional<AccessKind> kind = KindOf(info.package);
    if (isUnconfirmed || (kind && HasAccess(*kind))) {
        AnalyticsSender::SendEvent(events::PurchasePressed2(report));
        return OnRefused(info, report, done, isUnconfirmed ? Memberships::notConfirmed : Memberships::alreadyOwned);
    }
    if (isPurchasing && !LoadingOverlay::IsShown()) {  // the player has continued without waiting for the result
        if (done) done(false);
        return RewardService::Get().ShowOutcome({.notice = "TXT_MEMBERSHIP_UNCONFIRMED"});
    }
    if (std::exchange(isPurchasing, true)) return;
    Run(Purchase(std::move(info), std::move(order), std::move(report), std::move(done)));
}

Task<> SubscriptionService::Purchase(SubscriptionPackageInfo info, Order order, PurchaseItemAnalyticsData report,
                                     Done done) {
    AnalyticsSender::SendEvent(events::PurchasePressed2(report));
    LoadingOverlay::Show();
    Memberships::Sale sale{.error = "not_saved"};
    try {
        auto& orders = UserData::Get().purchasingData.orders;
        const std::string& product = info.package.product;
        std::optional<Order> previous;
        if (const Order* const known = orders.Find(product)) {
            previous = *known;
            order.transaction = known->transaction;
        }
        const std::string placed = ToJson(order);
        orders.Put(product, std::move(order));
        if (co_await CloudTree::Get().TrySave()) {
            sale = co_await Memberships::Get().Buy(info.package);
            if (sale.customer) {
                co_await MarkDeliveredElsewhere(sale.customer->active);
            }
        }
        // The previous order may be the paid one, for example if another device hasn't delivered it yet.
        const Order* const latest = orders.Find(product);
        const bool isRefused = !sale.customer && sale.error != Memberships::notConfirmed;
        if (isRefused && previous && latest && ToJson(*latest) == placed) orders.Put(product, std::move(*previous));
    } catch (const std::exception& error) {
        Logger::LogError(*this, "The purchase of {} failed: {}", info.OfferingKey(), error.what());
        sale.error = "failed";
    }
    LoadingOverlay::Hide();
    isPurchasing = false;
    if (sale.customer)
        OnPurchased(info, std::move(*sale.customer), report, done);
    else
        OnRefused(info, report, done, sale.error);
}

// The purchase counts even if the service hasn't activated the access yet.
void SubscriptionService::OnPurchased(const SubscriptionPackageInfo& info, MembershipCustomer now,
                                      const PurchaseItemAnalyticsData& report, const Done& done) {
    PurchasingData& purchases = UserData::Get().purchasingData;
    const bool isFirst = !purchases.madePurchase;
    purchases.SetMadePurchase(true, report.WindowName());
    const bool isMember = now.Has(info.package.entitlement);
    Outcome outcome{.analytics = {"purchase", report.place, report.WindowName()}, .joined = KindOf(info.package)};
    outcome.rewards = Apply(std::move(now), outcome.analytics, info.package.product);
    outcome.showWindow = !outcome.rewards.empty();
    if (const std::string& product = info.package.product; !purchases.orders.Find(product)->delivered) {
        purchases.RegisterPurchase(static_cast<float>(AnalyticsPrice(product)));
        UserData::Get().SetCurrentSegment(PaySegment::Payer);
    }
    if (done) done(isMember);
    ReportPurchase(report, isFirst, info.isFreeTrial, isMember);
    if (const Access* const access = FindAccess(info.package.entitlement))
        LocalSettings::ThisRun().*access->lastPurchase = report.uuid;
    RewardService::Get().ShowOutcome(std::move(outcome));
}

void SubscriptionService::OnRefused(const SubscriptionPackageInfo& info, const PurchaseItemAnalyticsData& report,
                                    const Done& done, const std::string& error) {
    if (error == Memberships::notConfirmed && !std::exchange(isUnconfirmed, true))
        Run(AwaitConfirmation(info, report, done));
    if (done) done(false);
    if (error.empty()) return;
    AnalyticsSender::SendEvent(events::PurchaseFailed(error, report));
    AnalyticsSender::SendEvent(events::SubscriptionPurchaseError(error));
    if (error == Memberships::cancelled) return;
    Outcome outcome{.analytics = {"purchase", report.place, report.screenId}};
    if (error == Memberships::alreadyOwned)
        outcome.owned = KindOf(info.package);
    else
        outcome.notice = error == Memberships::notConfirmed ? "TXT_MEMBERSHIP_UNCONFIRMED" : "TXT_MEMBERSHIP_FAILED";
    RewardService::Get().ShowOutcome(std::move(outcome));
}

// Retries, so that a paid membership is delivered as soon as the service responds, and not only at the next start.
Task<> SubscriptionService::AwaitConfirmation(SubscriptionPackageInfo info, PurchaseItemAnalyticsData report,
                                              Done done) {
    constexpr double retryDelay = 5;
    std::optional<MembershipCustomer> now;
    while (!now) {
        co_await Seconds(retryDelay);
        co_await Until(ConnectivityService::HasInternet);
        try {
            now = co_await Memberships::Get().Restore();
            co_await MarkDeliveredElsewhere(now->active);
        } catch (const std::exception&) {
            Logger::Log(*this, "It isn't known yet whether {} was paid", info.OfferingKey());
        }
    }
    isUnconfirmed = false;
    const auto isSameProduct = [&info](const MembershipContract& one) {
        return one.package.product == info.package.product;
    };
    if (std::ranges::none_of(now->active, isSameProduct)) co_return;
    if (!UserData::Get().purchasingData.orders.Find(info.package.product)->delivered)
        OnPurchased(info, std::move(*now), report, done);
    else if (done)
        done(true);  // the player has restored it in the meantime
}

// --- Restoring -------------------------------------------------------------------------------------------------------

void SubscriptionService::RefreshAccess(AccessKind kind, Done done) {
    Run(Restore(kind, [kind, done = std::move(done)](const std::vector<AccessKind>& active) {
        done(std::ranges::count(active, kind) > 0);
    }));
}

// If the service can't be reached, the known memberships stay active.
Task<> SubscriptionService::Restore(std::optional<AccessKind> wanted, Restored restored) {
    LoadingOverlay::Show();
    Outcome outcome{.notice = "TXT_RESTORE_FAILED"};
    std::vector<AccessKind> active;
    try {
        co_await Connect();
        MembershipCustomer info = co_await Memberships::Get().Restore();
        co_await MarkDeliveredElsewhere(info.active);
        for (const Access& access : accesses)
            if (info.Has(access.entitlement)) active.push_back(access.kind);
        outcome.rewards = Apply(std::move(info), {"purchase", "", "restore"});
        outcome.showWindow = !outcome.rewards.empty();
        outcome.notice = "TXT_NOTHING_TO_RESTORE";
    } catch (const std::exception& error) {
        Logger::LogError(*this, "Restoring the memberships failed: {}", error.what());
    }
    LoadingOverlay::Hide();
    if (wanted ? std::ranges::count(active, *wanted) > 0 : !active.empty()) {
        outcome.notice.clear();
        outcome.joined = wanted;
    }
    if (restored) restored(active);
    RewardService::Get().ShowOutcome(std::move(outcome));
}

std::optional<DateTime> SubscriptionService::TrialEnd() const {
    std::optional<DateTime> end;
    if (customer)
        for (const MembershipContract& contract : customer->active)
            if (SubscriptionPackageInfo::For(contract.package, true).isFreeTrial && !contract.isEnded)
                end = std::max(end.value_or(DateTime()), contract.paidUntil);
    return end;
}

}  // namespace Quenvel
