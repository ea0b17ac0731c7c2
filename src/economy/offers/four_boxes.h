#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/text/json.h"
#include "engine/text/ordered_map.h"

namespace Quenvel {

// One of four packs, for money or as a membership that brings its diamonds at once.
struct FourBoxesBox {
    int diamondsAmount = 0;
    int diamondsAmountWere = 0;  // what the shop gives for the price
    int extraPercent = 0;
    std::string productId;
    std::string subId;
};
BOOST_DESCRIBE_STRUCT(FourBoxesBox, (), (diamondsAmount, diamondsAmountWere, extraPercent, productId, subId))

// An offer with a beginning and an end.
struct FourBoxesOfferData {
    DateTime startTime, endTime;
    std::string title;  // a key
    std::string bg;     // a picture
    bool addBubble = false;
    std::vector<std::string> targetSegments;  // none: it is for everybody
    bool isSubsAvailable = false;
    bool IsRunning() const;

    std::array<FourBoxesBox, 4> boxes;  // written as "Box1ProductId" and so on
    static FourBoxesOfferData Read(const json::object& from);
};
BOOST_DESCRIBE_STRUCT(FourBoxesOfferData, (),
                      (startTime, endTime, title, bg, addBubble, targetSegments, isSubsAvailable))

// The key `FourBoxesData`.
struct FourBoxesDataContainer {
    OrderedMap<std::string, json::object> offersData;
    std::string id;  // a new one makes every offer new again

    static std::string JsonKey(std::string_view member);
};
BOOST_DESCRIBE_STRUCT(FourBoxesDataContainer, (), (offersData, id))

namespace FourBoxes {

struct Offer {
    std::string key;          // in the configuration
    std::string containerId;  // of the configuration
    FourBoxesOfferData data;

    std::string Mark() const { return containerId + "_" + key; }  // by which the player's data knows it
};
// The one that runs for this player now. Whoever has seen one keeps it while it runs.
std::optional<Offer> GetCurrentOffer();
// Who has a season ticket is offered none.
bool SellsMemberships(const FourBoxesOfferData& offer);
bool IsMembership(const FourBoxesOfferData& offer, const FourBoxesBox& box);

// The same for what leads there: not in a player's first sessions, nor when it is switched off or can't be bought.
std::optional<Offer> GetAdvertisedOffer();

// The configuration for today: its offers begin anew when there have been none for as long as they ran.
std::string PlanSeason();

}  // namespace FourBoxes
}  // namespace Quenvel
