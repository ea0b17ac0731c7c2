#include "economy/offers/offers_sequence.h"

#include "userdata/sections/purchasing_data.h"
#include "userdata/user_data.h"

namespace Quenvel::OffersSequence {

namespace {

void Change(const auto& change) {
    auto& stored = UserData::Get().offerData.offersSequenceData;
    change(stored.Edit());
    stored.Save();
}

bool IsPayer() { return UserData::Get().purchasingData.madePurchase; }

}  // namespace

void Reset() {
    Change([](OffersSequenceData& data) {
        data = {.FinalEventSexySent = data.FinalEventSexySent,
                .FinalEvent3BoxSent = data.FinalEvent3BoxSent,
                .FinalEventPPCSent = data.FinalEventPPCSent};
    });
}

void CountPricePerChoiceBought() {
    Change([](OffersSequenceData& data) {
        ++data.PricePerChoiceBoughtTimes;
        if (IsPayer()) data.PricePerChoiceSkippedTimesInRowIfUserPayer = 0;
    });
}

void CountPricePerChoiceSkipped() {
    Change([](OffersSequenceData& data) {
        ++data.PricePerChoiceSkippedTimes;
        if (IsPayer()) ++data.PricePerChoiceSkippedTimesInRowIfUserPayer;
    });
}

void CountThreeBoxesSkipped() {
    Change([](OffersSequenceData& data) { ++data.ThreeBoxesSkippedTimes; });
}

void Mark(bool OffersSequenceData::*flag) {
    if (!((*UserData::Get().offerData.offersSequenceData).*flag))
        Change([flag](OffersSequenceData& data) { data.*flag = true; });
}

}  // namespace Quenvel::OffersSequence
