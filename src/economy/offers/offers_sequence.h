#pragma once

#include <map>

#include "economy/offers/per_unit_offer.h"
#include "userdata/sections/offers_data.h"

// How players took the offers of earlier seasons, and how those were configured. The shapes are those of stored files.
namespace Quenvel {

namespace OffersSequence {

// Counters and marks; each change is written at once. Whoever pays has a count in a row besides.
void Reset();  // all but the marks of final reports
void CountPricePerChoiceBought();
void CountPricePerChoiceSkipped();
void CountThreeBoxesSkipped();
void Mark(bool OffersSequenceData::*flag);  // written only when it is new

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

// A pack of diamonds, before and now.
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
    std::map<float, std::vector<MassiveSegmentDataNode>> segmentationOfferData;  // from this much paid on
};
BOOST_DESCRIBE_STRUCT(MassiveJsonDataContainer, (),
                      (specialOffers2Datas, threeBoxesDatas, threeBoxesCheapDatas, segmentationOfferData))

struct NovicePackOffersConfig {
    std::vector<PackOfferData> novicePackOfferDatas;
};
BOOST_DESCRIBE_STRUCT(NovicePackOffersConfig, (), (novicePackOfferDatas))

}  // namespace Quenvel
