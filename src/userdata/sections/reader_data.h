#pragma once

#include <functional>
#include <string>
#include <vector>

#include "userdata/stored.h"

namespace Quenvel {

// The player's reading: access without tickets, counters, finished books, and the state of free books.
class ReaderData : public Section {
  public:
    using Section::Section;

    // Four kinds of reading without tickets. Their expiry is checked at each start of the game.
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
    Stored<DateTime> tempUnlimitedReaderExtendedAt{this, "TempUnlimitedReaderExtendedAt"};  // when that end was set
    Stored<int> freeTicketsEarned{this, "FreeTicketsEarned"};  // tickets received while none were needed

    bool IsAnyUnlimitedReader() const;
    void ResumeUnlimitedReading();  // if another device has started it after this one ended an earlier one
    // Called when the VIP pass starts or ends.
    void SetPremiumUnlimitedReader(bool on);

    Stored<int> numberOfReadChapters{this, "NumberOfReadChapters"};
    Stored<int> numberOfReadChaptersForNextFR{this, "NumberOfReadChaptersForNextFR"};  // 0 to 2
    Stored<int> countAvailableFR{this, "CountOfAvaibleFRs"};                           // one for every three chapters
    void IncrementReadChapters(bool countTowardsUnit);
    // Until the next chapter is counted, the database has one chapter less than memory.
    void WriteReadChaptersCountMinusOne() { numberOfReadChapters.WriteToDatabase(numberOfReadChapters - 1); }

    Stored<int> dialoguesReadCount{this, "DialoguesReadCount"};  // counted in memory, saved when the focus is lost
    Stored<int> paidChoicesCount{this, "PaidChoicesCount"};
    Stored<int> paidChoicesCustomizationCount{this, "PaidChoicesCustomizationCount"};

    Stored<std::vector<std::string>, AsJsonText> finishedBooks{this, "FinishedBooks"};
    // Whether all the chapters of a book are released. A book can't be finished before that. Set by `BooksService`.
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
