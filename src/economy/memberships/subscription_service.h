#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/services/game_services.h"
#include "economy/memberships/subscription_package.h"
#include "economy/rewards/reward_service.h"
#include "engine/current.h"

namespace Quenvel {

class DefaultWindow;
struct RemoteKey;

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

// Returns nullopt for memberships that this game doesn't know.
std::optional<AccessKind> KindOf(const MembershipPackage& package);
std::string NameOf(const MembershipPackage& package);  // as players know it
// The benefits without those of a special offer: of links, and if the player's data was lost with the order.
MembershipBenefits UsualBenefits(const MembershipPackage& package);

// The player's memberships. The membership service decides about them. The player's data caches its last response for
// times without a network.
class SubscriptionService : public GameService, public Current<SubscriptionService> {
  public:
    bool HasAccess(AccessKind kind) const;
    Signal<AccessKind, bool> AccessChanged;
    // Ends when the membership service has responded or can't be reached. Until then, a membership that has ended while
    // the game was in the background is still active. Returns whether memberships can be bought.
    Task<bool> Connect();

    // The player's ID at the membership service.
    static std::string CustomerId();
    // When the free trial ends and the first payment is due. nullopt without a trial, or if it was cancelled.
    std::optional<DateTime> TrialEnd() const;

    // --- Selling

    // Whether memberships are on sale. While they aren't, the features for members are open to all players.
    static bool AreMembershipsOnSale();
    // Whether a membership may be offered: the remote key is enabled, the country allows it, and the player doesn't
    // have the access yet.
    bool CanOffer(AccessKind kind, RemoteKey isOn) const;
    // Opens the first offer that fits the player. Returns its window, or nullptr if there is none. Calls `closed` once:
    // when the window closes, or immediately if there is none. Implemented in subscription_windows.cpp.
    DefaultWindow* OpenSubscriptionWindow(SubscriptionPlacement placement, const std::string& place,
                                          std::function<void()> closed);
    // The offering that this window would sell outside the onboarding. Empty if no window would open.
    std::string GetOfferedKey() const;

    // Returns nullopt if the membership can't be bought now.
    Task<std::optional<SubscriptionPackageInfo>> LoadPackage(std::string offeringKey);
    // Returns whether this player gets an introductory price.
    Task<bool> IsOfferingAvailable(std::string offeringKey);

    // Buys a membership and shows the result to the player. Only one purchase can run at a time: another call does
    // nothing, and its `done` is never called. The order is on disk before the store is asked, and is delivered once,
    // as soon as the service confirms the payment. Calls `done` with whether the player is a member now, and a second
    // time if the payment is confirmed late.
    //     memberships.PurchasePackage(info, {.lasting = {.diamondsPerDay = 10}}, report.AnalyticsForPurchase(…), done);
    using Done = std::function<void(bool isMember)>;
    void PurchasePackage(SubscriptionPackageInfo info, Order order, PurchaseItemAnalyticsData report, Done done);
    // Whether a purchase is in progress, or the store may have charged the player without a confirmation yet.
    bool IsPaymentPending() const { return isPurchasing || isUnconfirmed; }

    // --- Restoring

    // Asks the service again and calls `restored` with the active memberships. If there are none, or if the requested
    // one is missing, the player sees a message.
    using Restored = std::function<void(const std::vector<AccessKind>& active)>;
    void GetActiveAccessKinds(Restored restored) { Run(Restore({}, std::move(restored))); }
    void RefreshAccess(AccessKind kind, Done done);

  private:
    Task<bool> Start() override;
    Task<> LogIn();
    Task<bool> LogInAndFetch();
    void OnPlayerDataMerged();
    Task<> ConnectWithRetries();
    static Task<> ShowOnceStarted(std::vector<Reward> rewards);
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

    std::vector<MembershipPackage> offerings;  // empty until fetched
    // The last response of the service; nullopt if there was none in this run.
    std::optional<MembershipCustomer> customer;
    std::string customerId;                 // the ID of the last login
    std::map<AccessKind, bool> lastAccess;  // as of the last `AccessChanged`
    SharedWork<bool> connecting;
    bool isPurchasing = false;
    bool isUnconfirmed = false;  // the last purchase may have been paid
};

}  // namespace Quenvel
