#pragma once

#include <deque>
#include <functional>
#include <list>
#include <optional>
#include <string>
#include <vector>

#include "analytics/events/purchases.h"
#include "core/services/game_services.h"
#include "economy/rewards/access_kind.h"
#include "economy/rewards/products.h"
#include "economy/rewards/reward_factory.h"
#include "engine/current.h"
#include "engine/scene/scene.h"
#include "userdata/sections/order.h"

namespace Quenvel {

class DefaultWindow;

enum class RewardSource { Unknown, Challenge, RewardedAd, ChapterEnd, FreeSpinner, CouponCode = 6 };

// Describes the origin of a reward in analytics events.
struct RewardAnalyticsData {
    RewardAnalyticsData() = default;
    RewardAnalyticsData(std::string source, std::string fromPlace, std::string itemId)
        : sourceType(std::move(source)),
          isFree(sourceType != "purchase"),
          id(std::move(itemId)),
          place(std::move(fromPlace)) {}

    std::string sourceType;  // such as "purchase", "chapter_end" or "story"
    bool isFree = true;
    std::string id;
    std::string place;

    static std::string JsonKey(std::string_view member) { return Capitalised(member); }
};
BOOST_DESCRIBE_STRUCT(RewardAnalyticsData, (), (sourceType, isFree, id, place))

// Texts and options of the reward window.
struct RewardUIData {
    std::string header;
    std::string desctiption;
    bool usePremiumView = false;
    bool showOldValue = false;
    bool showUnlimitedBadge = false;

    static std::string JsonKey(std::string_view member) { return Capitalised(member); }
};
BOOST_DESCRIBE_STRUCT(RewardUIData, (), (header, desctiption, usePremiumView, showOldValue, showUnlimitedBadge))

// The result of a reward, a purchase or a failed purchase, and how to show it to the player.
struct Outcome {
    RewardAnalyticsData analytics;
    // If several devices grant rewards under the same name, only the first ones count. A single device can grant them
    // again, unless the caller marks them as granted in the player's data.
    std::string once;
    RewardSource source = RewardSource::Unknown;  // decides whether `PremiumSubForCheapUsers` may follow
    std::function<Task<>()> motion;               // the caller's own animation, played first
    bool showWindow = false;
    std::optional<RewardUIData> ui;
    bool offersAdBonus = false;  // the player may watch an ad to get the same rewards again
    bool checkOnOffer = false;   // a membership offer may follow
    std::function<void()> done;  // called once, when the player has seen the rewards and the offers

    std::vector<Reward> rewards;  // already granted
    std::optional<events::PurchaseError> error;
    UpsellPlace upsell = UpsellPlace::None;
    std::optional<GameProduct> bought;  // the product that was bought at `upsell`
    std::string notice;                 // text key of a failure message; the same key with "_INFO" has the details
    std::optional<AccessKind> joined;   // the membership that has just started
    // The purchase failed because the player already owns this membership and can restore it.
    std::optional<AccessKind> owned;

    Ref<DefaultWindow> window;  // the window that the player has to close next, if any
    bool isPostponed = false;   // at most once, until the outcomes behind it have been shown
};

// Grants everything that the player wins, finds or buys.
//     rewards.GrantRewards({RewardFactory::CreateDiamonds(4)}, {.analytics = {"chapter_end", place, id},
//                                                               .showWindow = true, .done = next});
class RewardService : public GameService, public Current<RewardService> {
  public:
    // Grants all rewards in this frame, then shows the outcome.
    void GrantRewards(std::vector<Reward> rewards, Outcome outcome);
    // Delivers the contents of the paid order and counts the payment, both in this frame. Shows nothing.
    void Deliver(const StoreResponse& payment, const RewardAnalyticsData& analytics);
    // Reactivates the benefits that last as long as the membership, without its one-time rewards.
    static void ResumeBenefits(const MembershipBenefits& benefits);

    // Shows everything that follows a reward, a purchase or a failure, one window after the other. Outcomes wait for
    // the ones before them, unless those are stuck behind another window. Failures don't wait for an open offer.
    // Implemented in economy/offers/show_outcome.cpp.
    void ShowOutcome(Outcome outcome);
    bool IsShowing() const { return !queues.empty(); }

  private:
    Task<bool> Start() override;
    Task<> RepeatUnsentDeliveries();
    static void Grant(const Reward& reward, const RewardAnalyticsData& analytics);

    using Queue = std::deque<Outcome>;  // the first one is on the screen
    Task<> ShowAll(std::list<Queue>::iterator queue);
    static Task<> Show(Outcome& outcome);
    static Task<> ShowWindow(Outcome& outcome);
    static Task<> OfferToLowPayers(Outcome& outcome);
    static Task<> OfferMembership(Outcome& outcome);
    static Task<> ShowUpsell(Outcome& outcome);

    std::list<Queue> queues;  // the windows of a later queue cover those of the earlier ones
};

}  // namespace Quenvel
