#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/config/remote_keys.h"
#include "core/services/game_services.h"
#include "economy/memberships/subscription_package.h"
#include "economy/rewards/reward_service.h"

namespace Quenvel {

class DefaultWindow;

// Where a membership is offered. All places see the same offers.
enum class SubscriptionPlacement {
    Dialog,
    Customization,
    ItemSelection,
    OfferScreen,
    BlockScreen,
    Onboarding,
    OnboardingSo,
    VipButton,
    Other,
    ChapterStart,
    AdsFree,
    PhotoOffer,
    CustomizationSub,
    EvPurchase,
    BackButton,
    SpinOfferSub,
    FromShopDiamond17,
    FantasySubOffer,
    Challenges,
    Shop,
    MainMenu,
    Books,
    Profile,
    CoinExchange,
    BonusReward,
    PremiumAccessScreen
};

// None: a membership of something that this game doesn't know.
std::optional<AccessKind> KindOf(const MembershipPackage& package);
std::string NameOf(const MembershipPackage& package);  // for players

// What the player is a member of. The outside service knows it; the player's data remembers it for times without a
// network, and changes only when that service has answered.
class SubscriptionService : public GameService {
  public:
    bool HasAccess(AccessKind kind) const;
    Signal<AccessKind, bool> AccessChanged;

    // By which the outside service knows this player.
    static std::string CustomerId();
    // When the free days end and the membership begins to cost. None: no free days are running, or they were cancelled.
    std::optional<DateTime> TrialEnd() const;

    // --- Selling

    // Memberships are on sale. What only members may do is open to all while they are not.
    static bool HasOffer();
    // Whether something that brings this access may be offered: the key is on, and the player lacks the access.
    bool CanOffer(AccessKind kind, RemoteKey isOn) const;
    // Shows the first offer that fits the player and yields its window. `closed` is called once: when that window
    // closes, at once when there is none. (subscription_windows.cpp)
    DefaultWindow* OpenSubscriptionWindow(SubscriptionPlacement placement, const std::string& place,
                                          std::function<void()> closed);

    // None: it can't be bought now.
    Task<std::optional<SubscriptionPackageInfo>> LoadPackage(std::string offeringKey);
    // Whether it begins with a lower price for this player.
    Task<bool> IsOfferingAvailable(std::string offeringKey);

    // Sells one membership at a time: a second call meanwhile does nothing, and its `done` is not called. The order is
    // on disk before the store is asked, and delivered once: now, or whenever the service confirms the payment. `done`
    // hears whether the player is a member now, and hears it again when a payment is confirmed late. What the player
    // sees then is shown from here.
    //     memberships.PurchasePackage(info, {.lasting = {.diamondsPerDay = 10}}, report.PurchaseOf(…), done);
    using Done = std::function<void(bool isMember)>;
    void PurchasePackage(SubscriptionPackageInfo info, Order order, PurchaseItemAnalyticsData report, Done done);
    // The store may have taken money, and the service has not confirmed it yet.
    bool IsPaymentOpen() const { return isPaymentOpen; }

    // --- Restoring

    // Asks the service again. Yields the kinds that are active; when there are none, or not the one that was meant, the
    // player is told.
    using Restored = std::function<void(const std::vector<AccessKind>& active)>;
    void GetActiveAccessKinds(Restored restored) { Run(Restore({}, std::move(restored))); }
    void RefreshAccess(AccessKind kind, Done done);

  private:
    Task<bool> Start() override;
    Task<bool> Connect();
    Task<> LogIn();
    Task<bool> LogInAndFetch();
    void OnDataCameIn();
    Task<> KeepConnecting();
    static Task<> ShowOnceStarted(std::vector<Reward> brought);
    static Task<> MarkDeliveredElsewhere(std::vector<MembershipContract> active);
    std::vector<Reward> Apply(MembershipCustomer info, const RewardAnalyticsData& analytics,
                              std::string_view boughtNow = {});
    bool WasNeverBought(const std::string& product) const;

    Task<> Purchase(SubscriptionPackageInfo info, Order order, PurchaseItemAnalyticsData report, Done done);
    void OnPurchased(const SubscriptionPackageInfo& info, MembershipCustomer now,
                     const PurchaseItemAnalyticsData& report, const Done& done);
    void OnRefused(const SubscriptionPackageInfo& info, const PurchaseItemAnalyticsData& report, const Done& done,
                   const std::string& error);
    Task<> AwaitConfirmation(SubscriptionPackageInfo info, PurchaseItemAnalyticsData report, Done done);
    Task<> Restore(std::optional<AccessKind> wanted, Restored restored);

    std::vector<MembershipPackage> offerings;    // empty: not fetched yet
    std::optional<MembershipCustomer> customer;  // as the service last told; none: not in this run
    std::string customerId;                      // by which it was asked
    SharedWork<bool> connecting;
    bool isPurchasing = false;
    bool isPaymentOpen = false;
};

}  // namespace Quenvel
