#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/services/game_services.h"
#include "core/services/offer_rules.h"
#include "userdata/events.h"

namespace Quenvel {

// One offer of the walk, and when it is passed over.
struct OffersWaterfallNode {
    std::string offerName;  // the class of its window
    bool ignorePurchaseMade = false;
    bool ignoreMaxShown = false;
    bool ignoreNotShowNext = false;
    bool showNext = false;  // another one may follow it
    std::string goTo;       // the offer to go on with; empty: the next one
    int minSequenceIndexToShow = 0;
    std::vector<std::string> previouslyShownCondition;  // it follows only these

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

// A player who lacks diamonds, or taps them, is led through a few offers, one after the other, until something is
// bought or nothing is left. It also knows when each window that sells may be shown:
//     GameServices::Get<OffersWaterfallService>().TryShow<Vip2TiersWindow>(place, [this] { GoOn(); });
class OffersWaterfallService : public GameService, public OfferRules {
  public:
    OffersWaterfallService();

    // Ends a walk that is under way.
    void RestartWaterfall(std::optional<DiamondsMissingEvent> reason = {});
    // What the player of this walk lacks diamonds for. None: only their number was tapped.
    const std::optional<DiamondsMissingEvent>& Reason() const { return missing; }

    // In the open shop, to those who have bought something before.
    bool TryShowAfterShopPurchase(const std::string& window, const std::string& place) const;

  private:
    Task<bool> Start() override;
    struct Progress;
    Task<> Walk(OffersWaterfallConfig config);
    static bool IsDue(const OffersWaterfallNode& node, const OffersWaterfallConfig& config, const Progress& progress);

    std::optional<DiamondsMissingEvent> missing;
    Task<> walk;
};

}  // namespace Quenvel
