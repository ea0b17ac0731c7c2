#include "economy/memberships/subscription_service.h"

#include <algorithm>

#include "analytics/analytics_sender.h"
#include "analytics/events/memberships.h"
#include "core/config/remote_config_provider.h"
#include "core/game_core.h"
#include "core/network/connectivity_service.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/free_choices.h"
#include "economy/memberships/premium_subscription_data.h"
#include "economy/rewards/products.h"
#include "economy/rewards/reward_kinds.h"
#include "platform/local_platform.h"
#include "platform/random_id.h"
#include "ui/localization/localization.h"
#include "ui/windows/screen_fader.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/events.h"
#include "userdata/local_settings.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

// The daily diamonds begin anew with each membership, not with each start of the game.
void SetPremium(UserData& player, bool isOn) {
    PremiumData& premium = player.premiumData;
    if (isOn != premium.isSubscriber || premium.heartPerDay == 0) premium.SetIsSubscriber(isOn);
}
void SetVip(UserData& player, bool isOn) { player.readerData.SetPremiumUnlimitedReader(isOn); }
void SetUltimate(UserData& player, bool isOn) { player.premiumData.isUltimateSubscriber.Set(isOn); }

struct Access {
    AccessKind kind;
    const char* entitlement;  // as the service names it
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

// What a membership brings that nobody ordered here: the player's data was lost, or is a new one.
MembershipBenefits UsualBenefits(const MembershipPackage& package) {
    if (package.entitlement != EntitlementOf(AccessKind::PremiumAccess)) return {};
    return {.diamondsPerDay =
                RemoteConfigProvider::GetOrDefault<PremiumSubscriptionDataJson>(keys::PremiumSubscriptionData)
                    .HeartsPerDay};
}

void ReportPurchase(const PurchaseItemAnalyticsData& report, bool isFirst, bool isFreeTrial, bool isMember) {
    AnalyticsSender::SetUserProperty(properties::LastPurchaseDate(GameTimeService::Now()));
    AnalyticsSender::SetUserProperty(properties::SubscriptionPurchases());
    AnalyticsSender::SetUserProperty(properties::PurchasesCount());
    AnalyticsSender::SetUserProperty(properties::SubscriptionTrial(isFreeTrial));
    AnalyticsSender::SetUserProperty(properties::Subscriber(isMember));
    AnalyticsSender::SendEvent(events::TrialAndPurchase(report, isFirst));
    if (const double price = PriceInReports(report.analyticsProduct.productId); price > 0)
        AnalyticsSender::SetUserProperty(properties::PurchaseValue(price));
}

// Of a payment that comes to light when nobody waits for it any more.
PurchaseItemAnalyticsData LateReport(const MembershipPackage& package) {
    return {.uuid = NewGuid(), .analyticsProduct = {.productId = package.product, .subscriptionID = package.offering}};
}

}  // namespace

std::optional<AccessKind> KindOf(const MembershipPackage& package) {
    const Access* const access = FindAccess(package.entitlement);
    return access ? std::optional(access->kind) : std::nullopt;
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

bool SubscriptionService::HasOffer() {
    return !ConnectivityService::IsSubscriptionRestrictedCountry() &&
           RemoteConfigProvider::IsEnabled(keys::EnablePremiumSubscription) &&
           RemoteConfigProvider::Get<PremiumSubscriptionDataJson>(keys::PremiumSubscriptionData);
}

// --- What the outside service says -----------------------------------------------------------------------------------

std::string SubscriptionService::CustomerId() {
    const std::string& known = UserData::Get().subscriptionServiceUserId;
    return known.empty() ? CloudAccounts::Get().UserId() : known;
}

// The game starts whatever the service does; what the player's data remembers holds meanwhile.
Task<bool> SubscriptionService::Start() {
    GameCore::Events().Subscribe<PlayerDataCameInEvent>(this, &SubscriptionService::OnDataCameIn);
    Run(KeepConnecting());
    co_return true;
}

// Something may have been paid that the player doesn't have yet.
Task<> SubscriptionService::KeepConnecting() {
    constexpr double pause = 30;
    while (!customer) {
        co_await Connect();
        if (!customer) co_await Seconds(pause);
    }
}

Task<bool> SubscriptionService::Connect() {
    if (customer && !offerings.empty()) co_return true;
    co_return co_await connecting.Join({}, [this] { return LogInAndFetch(); });
}

// The data of an account may come after the game has begun. They know nothing of what was bought since, and perhaps the
// player by another id.
void SubscriptionService::OnDataCameIn() {
    if (!customer) return;  // the log-in under way looks itself
    const bool isSameId = CustomerId() == customerId;
    const auto isKept = [this](const Access& access) {
        return !customer->Has(access.entitlement) || HasAccess(access.kind);
    };
    if (isSameId && std::ranges::all_of(accesses, isKept)) return;
    if (!isSameId) UserData::Get().purchasingData.formerCustomers.Put(customerId, true);
    customer.reset();
    Run(KeepConnecting());
}

Task<> SubscriptionService::LogIn() {
    UserData& player = UserData::Get();
    auto& formers = player.purchasingData.formerCustomers;
    std::vector<std::string> formerIds;
    MembershipCustomer info;
    do {
        customerId = CustomerId();
        if (!CloudPlatformService::IsAccountCertain()) formers.Put(customerId, true);
        formerIds.clear();
        for (const auto& [id, isFormer] : *formers) formerIds.push_back(id);
        info = co_await Memberships::Get().LogIn(customerId, formerIds);
        co_await MarkDeliveredElsewhere(info.active);
        if (CustomerId() != customerId) formers.Put(customerId, true);  // the account's data came in
    } while (CustomerId() != customerId);
    for (const std::string& id : formerIds)
        if (id != customerId || CloudPlatformService::IsAccountCertain()) formers.Erase(id);
    player.subscriptionServiceUserId.Set(customerId);
    if (!customer) Run(ShowOnceStarted(Apply(std::move(info), {"purchase", "", "log_in"})));  // else it is older
}

Task<bool> SubscriptionService::LogInAndFetch() {
    co_await NextFrame();
    try {
        if (!customer) {
            co_await LogIn();
        }
        offerings = co_await Memberships::Get().GetOfferings();
    } catch (const std::exception& error) {
        Logger::Log(*this, "The memberships are not known: {}", error.what());
    }
    co_return !offerings.empty();
}

Task<> SubscriptionService::ShowOnceStarted(std::vector<Reward> brought) {
    if (brought.empty()) co_return;
    co_await Until([] { return GameCore::Manager().StartupCompleted; });
    GameServices::Get<RewardService>().ShowWhatFollows({.showWindow = true, .rewards = std::move(brought)});
}

// What another phone of this player delivers comes here with the player's data, not from the order.
Task<> SubscriptionService::MarkDeliveredElsewhere(std::vector<MembershipContract> active) {
    auto& orders = UserData::Get().purchasingData.orders;
    for (const MembershipContract& contract : active) {
        const std::string& product = contract.package.product;
        const Order* const order = orders.Find(product);
        if (!order || order->transaction == contract.transaction || !AreKnown(order->rewards)) continue;
        if (co_await CloudPlatformService::TakePayment(contract.transaction)) continue;
        Order delivered = *orders.Find(product);
        delivered.delivered = true;
        delivered.transaction = contract.transaction;
        orders.Put(product, std::move(delivered));
    }
}

// All that follows from it is given in this frame, and on disk together. Yields the rewards among it.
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
        FreeChoices::EndIfLapsed(stock);
    AnalyticsSender::SetUserProperty(properties::Subscriber(info.Has(EntitlementOf(AccessKind::PremiumAccess)) ||
                                                            info.Has(EntitlementOf(AccessKind::VipPass))));
    player.premiumData.unsubscribedVip.Set(info.HasEnded(EntitlementOf(AccessKind::VipPass)));

    std::vector<Reward> brought;
    for (const auto& [transaction, package, paidUntil, isEnded] : info.active) {
        const Order* const order = player.purchasingData.orders.Find(package.product);
        if (order && order->transaction != transaction && AreKnown(order->rewards)) {
            brought.insert(brought.end(), order->rewards.begin(), order->rewards.end());
            if (package.product != boughtNow)
                ReportPurchase(LateReport(package), !player.purchasingData.madePurchase,
                               SubscriptionPackageInfo::For(package, true).isFreeTrial, true);
            player.purchasingData.SetMadePurchase(true, analytics.id);
            GameServices::Get<RewardService>().Deliver(
                {.product = package.product, .order = package.product, .transaction = transaction}, analytics);
        } else if (const std::optional<AccessKind> kind = KindOf(package);
                   kind && std::ranges::count(changed, *kind) > 0) {
            RewardService::Resume(order ? order->lasting : UsualBenefits(package));
        }
    }
    customer = std::move(info);
    for (const AccessKind kind : changed) AccessChanged.Raise(kind, HasAccess(kind));
    return brought;
}

// While nobody knows what the player ever bought, nothing is called free.
bool SubscriptionService::WasNeverBought(const std::string& product) const {
    return customer && !customer->EverBought(product);
}

Task<std::optional<SubscriptionPackageInfo>> SubscriptionService::LoadPackage(std::string offeringKey) {
    co_await Connect();
    const MembershipPackage* const package = SubscriptionExtension::GetPackage(offerings, offeringKey);
    if (!package) {
        Logger::LogError(*this, "There is no offering {}", offeringKey);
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
    if (isPaymentOpen) return OnRefused(info, report, done, Memberships::notConfirmed);
    // An earlier payment may have come to light since it was offered. Nobody pays for two of a kind.
    const std::optional<AccessKind> kind = KindOf(info.package);
    if (kind && HasAccess(*kind)) return OnRefused(info, report, done, Memberships::alreadyOwned);
    if (isPurchasing && !LoadingOverlay::IsShown()) {  // the player has gone on without its answer
        if (done) done(false);
        return GameServices::Get<RewardService>().ShowWhatFollows({.notice = "TXT_MEMBERSHIP_UNCONFIRMED"});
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
        if (const Order* const former = orders.Find(product)) order.transaction = former->transaction;
        orders.Put(product, std::move(order));
        if (co_await CloudTree::Get().TrySave()) {
            sale = co_await Memberships::Get().Buy(info.package);
            if (sale.customer) {
                co_await MarkDeliveredElsewhere(sale.customer->active);
            }
        }
    } catch (const std::exception& error) {
        Logger::LogError(*this, "{} was not sold: {}", info.OfferingKey(), error.what());
        sale.error = "failed";
    }
    LoadingOverlay::Hide();
    isPurchasing = false;
    if (sale.customer)
        OnPurchased(info, std::move(*sale.customer), report, done);
    else
        OnRefused(info, report, done, sale.error);
}

// It counts also when the service has not opened the access yet.
void SubscriptionService::OnPurchased(const SubscriptionPackageInfo& info, MembershipCustomer now,
                                      const PurchaseItemAnalyticsData& report, const Done& done) {
    PurchasingData& purchases = UserData::Get().purchasingData;
    const bool isFirst = !purchases.madePurchase;
    purchases.SetMadePurchase(true, report.screenId);
    const bool isMember = now.Has(info.package.entitlement);
    Outcome outcome{.analytics = {"purchase", report.place, report.screenId}, .joined = KindOf(info.package)};
    outcome.rewards = Apply(std::move(now), outcome.analytics, info.package.product);
    outcome.showWindow = !outcome.rewards.empty();
    if (const std::string& product = info.package.product; !purchases.orders.Find(product)->delivered) {
        purchases.RegisterPurchase(static_cast<float>(PriceInReports(product)));
        UserData::Get().SetCurrentSegment(PaySegment::Payer);
    }
    if (done) done(isMember);
    ReportPurchase(report, isFirst, info.isFreeTrial, isMember);
    if (const Access* const access = FindAccess(info.package.entitlement))
        LocalSettings::ThisRun().*access->lastPurchase = report.uuid;
    GameServices::Get<RewardService>().ShowWhatFollows(std::move(outcome));
}

void SubscriptionService::OnRefused(const SubscriptionPackageInfo& info, const PurchaseItemAnalyticsData& report,
                                    const Done& done, const std::string& error) {
    if (error == Memberships::notConfirmed && !std::exchange(isPaymentOpen, true))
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
    GameServices::Get<RewardService>().ShowWhatFollows(std::move(outcome));
}

// What was paid for comes as soon as the service can be asked, not only at the next start, and like any purchase.
Task<> SubscriptionService::AwaitConfirmation(SubscriptionPackageInfo info, PurchaseItemAnalyticsData report,
                                              Done done) {
    constexpr double pause = 5;
    std::optional<MembershipCustomer> now;
    while (!now) {
        co_await Seconds(pause);
        co_await Until(ConnectivityService::HasInternet);
        try {
            now = co_await Memberships::Get().Restore();
            co_await MarkDeliveredElsewhere(now->active);
        } catch (const std::exception&) {
            Logger::Log(*this, "Nobody knows yet whether {} was paid", info.OfferingKey());
        }
    }
    isPaymentOpen = false;
    const auto isMeant = [&info](const MembershipContract& one) { return one.package.product == info.package.product; };
    if (std::ranges::none_of(now->active, isMeant)) co_return;
    if (!UserData::Get().purchasingData.orders.Find(info.package.product)->delivered)
        OnPurchased(info, std::move(*now), report, done);
    else if (done)
        done(true);  // the player has restored it meanwhile
}

// --- Restoring -------------------------------------------------------------------------------------------------------

void SubscriptionService::RefreshAccess(AccessKind kind, Done done) {
    Run(Restore(kind, [kind, done = std::move(done)](const std::vector<AccessKind>& active) {
        done(std::ranges::count(active, kind) > 0);
    }));
}

// What was known stays when the service can't be asked.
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
        Logger::LogError(*this, "Nothing was restored: {}", error.what());
    }
    LoadingOverlay::Hide();
    if (wanted ? std::ranges::count(active, *wanted) > 0 : !active.empty()) {
        outcome.notice.clear();
        outcome.joined = wanted;
    }
    if (restored) restored(active);
    GameServices::Get<RewardService>().ShowWhatFollows(std::move(outcome));
}

std::optional<DateTime> SubscriptionService::TrialEnd() const {
    std::optional<DateTime> end;
    if (customer)
        for (const MembershipContract& contract : customer->active)
            if (contract.package.introduction && contract.package.introduction->price < 0.005 && !contract.isEnded)
                end = std::max(end.value_or(DateTime()), contract.paidUntil);
    return end;
}

}  // namespace Quenvel
