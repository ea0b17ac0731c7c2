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
#include "engine/scene/scene.h"
#include "userdata/sections/order.h"

namespace Quenvel {

class DefaultWindow;

enum class RewardSource { Unknown, Challenge, RewardedAd, ChapterEnd, FreeSpinner, CouponCode = 6 };

// How reports tell of something given.
struct RewardAnalyticsData {
    RewardAnalyticsData() = default;
    RewardAnalyticsData(std::string source, std::string where, std::string what)
        : sourceType(std::move(source)),
          isFree(sourceType != "purchase"),
          id(std::move(what)),
          place(std::move(where)) {}

    std::string sourceType;  // what kind of thing gives: "purchase", "chapter_end", "story"
    bool isFree = true;
    std::string id;
    std::string place;

    static std::string JsonKey(std::string_view member) { return Capitalised(member); }
};
BOOST_DESCRIBE_STRUCT(RewardAnalyticsData, (), (sourceType, isFree, id, place))

// What the reward window says.
struct RewardUIData {
    std::string header;
    std::string desctiption;
    bool usePremiumView = false;
    bool showOldValue = false;
    bool showUnlimitedBadge = false;

    static std::string JsonKey(std::string_view member) { return Capitalised(member); }
};
BOOST_DESCRIBE_STRUCT(RewardUIData, (), (header, desctiption, usePremiumView, showOldValue, showUnlimitedBadge))

// What the player has just got, bought or been refused, and what shall be seen of it.
struct Outcome {
    RewardAnalyticsData analytics;
    std::string once;  // the player gets it once, whichever phone gives it: its name, the same on all of them
    RewardSource source = RewardSource::Unknown;
    std::function<Task<>()> motion;  // the giver's own, before all else
    bool showWindow = false;
    std::optional<RewardUIData> ui;
    bool offersAdBonus = false;  // the same again for an advertisement
    bool checkOnOffer = false;   // a membership may be offered after it
    std::function<void()> done;  // called once, when the player has seen it

    std::vector<Reward> rewards;  // already given
    std::optional<events::PurchaseError> error;
    UpsellPlace upsell = UpsellPlace::None;
    std::optional<GameProduct> bought;  // there
    std::string notice;                 // the key of a text that says what has failed; with "_INFO" that of the details
    std::optional<AccessKind> joined;   // the player has just become a member
    std::optional<AccessKind> owned;    // refused, as the player has paid for it already: it can be restored

    Ref<DefaultWindow> window;  // while it is shown: what the player has to answer now
};

// Gives the player what was won, found or bought.
//     rewards.GrantRewards({RewardFactory::CreateDiamonds(4)}, {.analytics = {"chapter_end", place, id},
//                                                               .showWindow = true, .done = next});
class RewardService : public GameService {
  public:
    // Gives it all in this frame; what is to be seen of it follows.
    void GrantRewards(std::vector<Reward> rewards, Outcome outcome);
    // Gives all that the payment's order brings and counts the payment, in this frame. Nothing is shown.
    void Deliver(const StoreAnswer& payment, const RewardAnalyticsData& analytics);
    // Only what a membership brings for as long as it lasts: it holds again.
    static void Resume(const MembershipBenefits& benefits);

    // All that a player sees after a present, a purchase or a refusal, one thing after the other. The next outcome
    // waits until this one was seen, but not for a window that lies hidden below another one. (what_follows.cpp)
    void ShowWhatFollows(Outcome outcome);
    bool IsShowing() const { return !lines.empty(); }

  private:
    Task<bool> Start() override;
    Task<> DeliverWhatIsOwed();
    static void Give(const Reward& reward, const RewardAnalyticsData& analytics);

    using Line = std::deque<Outcome>;  // the first one is shown
    Task<> ShowAll(std::list<Line>::iterator line);
    static Task<> Show(Outcome& outcome);
    static Task<> ShowWindow(Outcome& outcome);
    static Task<> OfferToLowPayers(Outcome& outcome);
    static Task<> OfferMembership(Outcome& outcome);
    static Task<> ShowUpsell(Outcome& outcome);

    std::list<Line> lines;  // one above the other
};

}  // namespace Quenvel
