#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/services/game_services.h"
#include "core/services/offer_rules.h"
#include "userdata/events.h"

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

// Shows a few offers, one after the other, to a player who lacks diamonds or taps their diamond balance, until the
// player buys something or no offer is left. Also holds the rules for when each offer window may be shown:
//     GameServices::Get<OffersWaterfallService>().TryShow<Vip2TiersWindow>(place, [this] { Continue(); });
class OffersWaterfallService : public GameService, public OfferRules {
  public:
    OffersWaterfallService();

    // Starts the waterfall. Cancels one that is already running.
    void RestartWaterfall(std::optional<DiamondsMissingEvent> reason = {});
    // Why the current waterfall was started, or nullopt if the player only tapped their balance.
    const std::optional<DiamondsMissingEvent>& Reason() const { return missing; }

    // Shows the window if the shop is open and the player has made a purchase before.
    bool TryShowAfterShopPurchase(const std::string& window, const std::string& place) const;

  private:
    Task<bool> Start() override;
    struct Progress;
    Task<> RunWaterfall(OffersWaterfallConfig config);
    bool IsDue(const OffersWaterfallNode& node, const OffersWaterfallConfig& config, const Progress& progress) const;

    std::optional<DiamondsMissingEvent> missing;
    Task<> waterfall;
};

}  // namespace Quenvel
