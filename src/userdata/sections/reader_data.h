#pragma once

#include <functional>
#include <string>
#include <vector>

#include "userdata/stored.h"

namespace Quenvel {

// The player as a reader: reading without tickets, counters, finished books, and the state of the reading offers.
class ReaderData : public Section {
  public:
    using Section::Section;

    // Four ways to read without tickets. Expiry is tested at each start of the game.
    Stored<bool> isUnlimitedReader{this, "IsUnlimitedReader", Write::Changed};
    Stored<bool> isFreeUnlimitedReader{this, "IsFreeUnlimitedReader", Write::Changed};
    Stored<bool> isTempUnlimitedReader{this, "IsTempUnlimitedReader", Write::Changed};
    Stored<bool> isPremiumUnlimitedReader{this, "IsPremiumUnlimitedReader"};
    Signal<const bool&>& UnlimitedReaderStateChanged = isUnlimitedReader.Changed;
    Signal<const bool&>& FreeUnlimitedReaderStateChanged = isFreeUnlimitedReader.Changed;
    Signal<const bool&>& TempUnlimitedReaderStateChanged = isTempUnlimitedReader.Changed;
    Signal<const bool&>& PremiumUnlimitedReaderStateChanged = isPremiumUnlimitedReader.Changed;
    Stored<DateTime> freeTimeEndTimeStamp{this, "FreeTimeEndTimeStamp"};
    Stored<DateTime> tempUnlimitedReaderEndTime{this, "TempUnlimitedReaderEndTime"};
    Stored<int> freeTicketsEarned{this, "FreeTicketsEarned"};  // tickets granted while reading freely

    bool IsAnyUnlimitedReader() const;
    // Follows the VIP pass.
    void SetPremiumUnlimitedReader(bool on);

    Stored<int> numberOfReadChapters{this, "NumberOfReadChapters"};
    Stored<int> numberOfReadChaptersForNextFR{this, "NumberOfReadChaptersForNextFR"};  // 0 to 2
    Stored<int> countAvailableFR{this, "CountOfAvaibleFRs"};                           // one for every three chapters
    void IncrementReadChapters(bool countTowardsUnit);
    // The database then holds one chapter less than memory, until the next chapter is counted.
    void WriteReadChaptersCountMinusOne() { numberOfReadChapters.WriteOnly(numberOfReadChapters - 1); }

    Stored<int> dialoguesReadCount{this, "DialoguesReadCount"};  // counted in memory, saved when the focus is lost
    Stored<int> paidChoicesCount{this, "PaidChoicesCount"};
    Stored<int> paidChoicesCustomizationCount{this, "PaidChoicesCustomizationCount"};

    Stored<std::vector<std::string>, AsJsonText> finishedBooks{this, "FinishedBooks"};
    // A book whose last chapters are still to come is not finished. The library says which those are.
    std::function<bool(const std::string& bookId)> isStoryComplete;
    void AddFinishedBook(const std::string& bookId);
    int FinishedBooksCount() const { return static_cast<int>(finishedBooks->size()); }

    Stored<bool> thirdChapterAnalyticsSent{this, "ThirdChapterAnalyticsSent"};
    Stored<bool> rewardForReadingRedesignedBookClaimed{this, "RewardForReadingRedesignedBookClaimed"};
    Stored<std::vector<std::string>> newArtStylePopupsShownByBookId{this, "NewArtStylePopupsShownByBookId"};

    Stored<DateTime> keyFreeBooksStartDay{this, "KeyFreeBooksStartDay"};
    Stored<int> keyFreeBooksLastSetIndex{this, "KeyFreeBooksLastSetIndex"};

    Stored<DateTime> bingeReadingPassLastBookStartTime{this, "BingeReadingPassLastBookStartTime"};
    Stored<DateTime> bingeReadingPassLastBookEndTime{this, "BingeReadingPassLastBookEndTime"};
    Stored<std::string> bingeReadingPassLastRecommendedBookId{this, "BingeReadingPassLastRecommendedBookId"};
    Stored<int> bingeReadingPassLastBookIndex{this, "BingeReadingPassLastBookIndex"};
    Stored<bool> bingeReadingPassDelayed{this, "BingeReadingPassDelayed"};
    Stored<DateTime> bingeReadingPassDelayDate{this, "BingeReadingPassDelayDate"};
};

}  // namespace Quenvel
