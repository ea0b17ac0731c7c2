#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/text/json.h"
#include "engine/text/ordered_map.h"

namespace Quenvel {

// One of the four packs. It is sold for money, or as a membership that grants its diamonds immediately.
struct FourBoxesBox {
    int diamondsAmount = 0;
    int diamondsAmountWere = 0;  // what the shop gives for the same price
    int extraPercent = 0;
    std::string productId;
    std::string subId;
};
BOOST_DESCRIBE_STRUCT(FourBoxesBox, (), (diamondsAmount, diamondsAmountWere, extraPercent, productId, subId))

// An offer that runs for a limited time.
struct FourBoxesOfferData {
    DateTime startTime, endTime;
    std::string title;  // a text key
    std::string bg;     // a picture name
    bool addBubble = false;
    std::vector<std::string> targetSegments;  // empty if the offer is for all players
    bool isSubsAvailable = false;
    bool IsRunning() const;

    std::array<FourBoxesBox, 4> boxes;  // stored as "Box1ProductId" and so on
    static FourBoxesOfferData Read(const json::object& from);
};
BOOST_DESCRIBE_STRUCT(FourBoxesOfferData, (),
                      (startTime, endTime, title, bg, addBubble, targetSegments, isSubsAvailable))

// The value of the remote key `FourBoxesData`.
struct FourBoxesDataContainer {
    OrderedMap<std::string, json::object> offersData;
    std::string id;  // after a change, all offers count as new

    static std::string JsonKey(std::string_view member);
};
BOOST_DESCRIBE_STRUCT(FourBoxesDataContainer, (), (offersData, id))

namespace FourBoxes {

struct Offer {
    std::string key;          // its key in the configuration
    std::string containerId;  // the ID of the configuration
    FourBoxesOfferData data;

    std::string Mark() const { return containerId + "_" + key; }  // identifies the offer in the player's data
};
// Returns the offer that currently runs for this player. A player who has already seen one keeps it until it ends.
std::optional<Offer> GetCurrentOffer();
// Whether boxes with a membership are sold as such. Players with a VIP pass can only buy packs.
bool SellsMemberships(const FourBoxesOfferData& offer);
bool IsMembership(const FourBoxesOfferData& offer, const FourBoxesBox& box);

// Returns the current offer for banners and pop-ups: nullopt in a player's first sessions, if the feature is disabled,
// or if a box can't be bought.
std::optional<Offer> GetAdvertisedOffer();

// Returns the configuration for the current season. Each season is followed by a pause of the same length. In the
// pause, it is the one for the next season, which may begin while the game is open.
std::string ConfigForCurrentSeason();

}  // namespace FourBoxes
}  // namespace Quenvel
