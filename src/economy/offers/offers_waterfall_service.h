#pragma once

#include <string>
#include <vector>

#include "core/services/game_services.h"
#include "core/services/offer_rules.h"
#include "engine/current.h"

namespace Quenvel {

// One offer of the waterfall, and the conditions for showing it.
struct OffersWaterfallNode {
    std::string offerName;  // the class name of its window
    bool ignorePurchaseMade = false;
    bool ignoreMaxShown = false;
    bool ignoreNotShowNext = false;
    bool showNext = false;  // another offer may follow this one
    std::string goTo;       // the offer to continue with; empty for the next one
    int minSequenceIndexToShow = 0;
    std::vector<std::string> previouslyShownCondition;  // if not empty, the offer can only follow one of these

    static std::string JsonKey(std::string_view member);
};
BOOST_DESCRIBE_STRUCT(OffersWaterfallNode, (),
                      (offerName, ignorePurchaseMade, ignoreMaxShown, ignoreNotShowNext, showNext, goTo,
                       minSequenceIndexToShow, previouslyShownCondition))

struct OffersWaterfallConfig {
    int maxInRow = 0;
    std::vector<OffersWaterfallNode> nodes;

    static std::string JsonKey(std::string_view member);
};
BOOST_DESCRIBE_STRUCT(OffersWaterfallConfig, (), (maxInRow, nodes))

// What the player wants diamonds for.
struct WantedChoice {
    std::string text;  // as on the button; empty if it has no text to show
    int price = 0;     // 0 if the player only tapped their balance
};

// Shows a few offers, one after the other, to a player who lacks diamonds or taps their diamond balance, until the
// player buys something or no offer is left. Also holds the rules for when each offer window may be shown:
//     OffersWaterfallService::Get().TryShow<Vip2TiersWindow>(place, [this] { Continue(); });
class OffersWaterfallService : public GameService, public OfferRules, public Current<OffersWaterfallService> {
  public:
    OffersWaterfallService();

    // Starts the waterfall. Cancels one that is already running.
    void RestartWaterfall(WantedChoice wantedChoice = {});
    const WantedChoice& Wanted() const { return wanted; }  // for the current waterfall

  private:
    Task<bool> Start() override;
    struct Progress;
    Task<> RunWaterfall(OffersWaterfallConfig config);
    bool IsDue(const OffersWaterfallNode& node, const OffersWaterfallConfig& config, const Progress& progress) const;
    void OfferVipAfterAd();

    WantedChoice wanted;
    Task<> waterfall;
};

}  // namespace Quenvel
