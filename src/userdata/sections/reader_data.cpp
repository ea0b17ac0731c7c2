#include "userdata/sections/reader_data.h"

#include "core/time/game_time_service.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

bool ReaderData::IsAnyUnlimitedReader() const {
    return isUnlimitedReader || isFreeUnlimitedReader || isPremiumUnlimitedReader || isTempUnlimitedReader ||
           UserData::Get().premiumData.isUltimateSubscriber;
}

void ReaderData::ResumeUnlimitedReading() {
    if (GameTimeService::Now() < tempUnlimitedReaderEndTime) isTempUnlimitedReader.Set(true);
}

void ReaderData::SetPremiumUnlimitedReader(bool on) {
    if (isFreeUnlimitedReader && !on) UserData::Get().commonData.vipPassSubscriptionCancelled.Set(true);
    isPremiumUnlimitedReader.Set(on);
}

void ReaderData::IncrementReadChapters(bool countTowardsUnit) {
    numberOfReadChapters.Add(1);
    if (!countTowardsUnit) return;
    if (numberOfReadChaptersForNextFR < 2) {
        numberOfReadChaptersForNextFR.Add(1);
    } else {
        numberOfReadChaptersForNextFR.Set(0);
        countAvailableFR.Add(1);
    }
}

void ReaderData::AddFinishedBook(const std::string& bookId) {
    if (!isStoryComplete || isStoryComplete(bookId)) finishedBooks.AddIfMissing(bookId);
}

}  // namespace Quenvel
