#pragma once

#include <map>

#include "economy/offers/per_unit_offer.h"
#include "userdata/sections/offers_data.h"

// Counters and configuration of offers from earlier seasons. No current offer uses them. The structures match stored
// files.
namespace Quenvel {

namespace OffersSequence {

// Counters and flags, saved immediately. Skipped offers in a row are only counted for players who have paid.
void Reset();  // keeps the flags of final events
void CountPricePerChoiceBought();
void CountPricePerChoiceSkipped();
void CountThreeBoxesSkipped();
void Mark(bool OffersSequenceData::*flag);  // saves only if the flag isn't set yet

}  // namespace OffersSequence

struct MassiveSegmentDataNode {
    std::string productId;
    int diamondAmount = 0;
    int diamondAmountThreeBoxes = 0;
    std::string savePercent;
    std::string morePercent;
    int choicesNumber = 0;
    int diamondsWere = 0;
    int id = 0;
};
BOOST_DESCRIBE_STRUCT(MassiveSegmentDataNode, (),
                      (productId, diamondAmount, diamondAmountThreeBoxes, savePercent, morePercent, choicesNumber,
                       diamondsWere, id))

// A pack of diamonds with its earlier and its current amount.
struct OfferData {
    std::string imageName;
    std::string productId;
    int diamonds = 0;
    int tickets = 0;
    bool noAds = false;
    bool unlimitedReading = false;
    int id = 0;
    std::string idString;
    int buyId = 0;
    int cancelId = 0;
    int diamondsWere = 0;
    int percent = 0;
};
BOOST_DESCRIBE_STRUCT(OfferData, (),
                      (imageName, productId, diamonds, tickets, noAds, unlimitedReading, id, idString, buyId, cancelId,
                       diamondsWere, percent))

struct MassiveJsonDataContainer {
    std::vector<PerUnitOfferRecord> specialOffers2Datas;
    std::vector<OfferData> threeBoxesDatas;
    std::vector<OfferData> threeBoxesCheapDatas;
    // By the minimum amount that the player has paid in total.
    std::map<float, std::vector<MassiveSegmentDataNode>> segmentationOfferData;
};
BOOST_DESCRIBE_STRUCT(MassiveJsonDataContainer, (),
                      (specialOffers2Datas, threeBoxesDatas, threeBoxesCheapDatas, segmentationOfferData))

struct NovicePackOffersConfig {
    std::vector<PackOfferData> novicePackOfferDatas;
};
BOOST_DESCRIBE_STRUCT(NovicePackOffersConfig, (), (novicePackOfferDatas))

}  // namespace Quenvel
