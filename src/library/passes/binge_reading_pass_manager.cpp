#include "library/passes/binge_reading_pass_manager.h"

#include "core/config/remote_config_provider.h"
#include "core/time/date_time_utils.h"
#include "core/time/game_time_service.h"
#include "library/books_service.h"
#include "library/passes/running_passes.h"
#include "userdata/local_settings.h"
#include "userdata/sections/book_pass_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel::BingeReadingPassManager {

namespace {

struct BingeReadingPassDataNode {
    int DurationInHours = 0;
    std::map<std::string, std::vector<std::string>> Recommendations;  // by the player's first book
};
BOOST_DESCRIBE_STRUCT(BingeReadingPassDataNode, (), (DurationInHours, Recommendations))

BingeReadingPassDataNode ReadConfig() {
    return RemoteConfigProvider::GetOrDefault<BingeReadingPassDataNode>(keys::BookPassData);
}

std::vector<std::string> GetRecommendations() {
    return ReadConfig().Recommendations[*UserData::Get().onboardingData.selectedBookId];
}

ReaderData& Reader() { return UserData::Get().readerData; }
bool HadPass() { return !Reader().bingeReadingPassLastRecommendedBookId->empty(); }

// If the clock was set back, moves the stored dates back too: otherwise the pass and the delay would last too long.
void CorrectDates() {
    const DateTime now = GameTimeService::Now();
    Stored<DateTime>& start = Reader().bingeReadingPassLastBookStartTime;
    Stored<DateTime>& end = Reader().bingeReadingPassLastBookEndTime;
    if (*start > now) {
        end.Set(DateTimeUtils::TruncateToSeconds(now.PlusSeconds(end->SecondsSince(start))));
        start.Set(DateTimeUtils::TruncateToSeconds(now));
    }
    Stored<DateTime>& nextOffer = Reader().bingeReadingPassDelayDate;
    if (*nextOffer > now.PlusDays(1)) nextOffer.Set(now.PlusDays(1));
}

// Players who have paid for something don't get a first pass.
bool HasPaid() {
    return UserData::Get().purchasingData.madePurchase || UserData::Get().commonData.premiumAnswersCount > 0;
}

bool IsFirstDueInMenu(const GameBook& first, const GameBook& last) {
    const int progress = first.ChapterProgress();
    const bool isBetweenChapters = progress == 1 && first.Saves().CurrentProgress() == BookSaveData::StartOfChapter;
    return LocalSettings::ThisRun().storySceneWasOpened && &first == &last && progress >= 1 && progress <= 4 &&
           !isBetweenChapters && !HasPaid() && !Reader().bingeReadingPassDelayed;
}

}  // namespace

FreeBooks::EndTimes GetRunning() {
    CorrectDates();
    const DateTime end = Reader().bingeReadingPassLastBookEndTime;
    if (!HadPass() || GameTimeService::Now() >= end) return {};
    return {{*Reader().bingeReadingPassLastRecommendedBookId, end}};
}

GameBook* GetCurrentBook() {
    return GetRunning().empty() ? nullptr
                                : BooksService::Get().TryGetBook(*Reader().bingeReadingPassLastRecommendedBookId);
}

GameBook* GetNextBook() {
    if (!GetRunning().empty()) return nullptr;
    const std::vector<std::string> books = GetRecommendations();
    for (std::size_t i = HadPass() ? static_cast<std::size_t>(Reader().bingeReadingPassLastBookIndex) + 1 : 0;
         i < books.size(); ++i)
        if (GameBook* const book = FreeBooks::FindToLend(books[i]);
            book && books[i] != *Reader().bingeReadingPassLastRecommendedBookId)
            return book;
    return nullptr;
}

int GetBingePassDuration() { return ReadConfig().DurationInHours; }

void StartNextBook(const GameBook& book) {
    const std::vector<std::string> books = GetRecommendations();
    const auto place = std::ranges::find(books, book.Id());
    if (place != books.end()) Reader().bingeReadingPassLastBookIndex.Set(static_cast<int>(place - books.begin()));
    Reader().bingeReadingPassLastRecommendedBookId.Set(book.Id());
    Reader().bingeReadingPassLastBookStartTime.Set(DateTimeUtils::TruncateToSeconds(GameTimeService::Now()));
    Reader().bingeReadingPassLastBookEndTime.Set(FreeBooks::EndAfterHours(GetBingePassDuration()));
    UserData::Get().bookPassData.lastShownBook.Set(book.Id());
    RunningPasses::Get().PublishChange(book.Id());
}

void DelayPass() {
    Reader().bingeReadingPassDelayDate.Set(GameTimeService::Now().PlusDays(1));
    Reader().bingeReadingPassDelayed.Set(true);
}

bool IsDueInMenu() {
    if (!RemoteConfigProvider::IsEnabled(keys::EnableBookPass) || !GetNextBook()) return false;
    const BooksService& books = BooksService::Get();
    const GameBook* const last = books.GetLastReadBook();
    const GameBook* const first = books.TryGetOnboardingBook();
    if (!last || !first || first->ChapterProgress() == 5) return false;
    if (Reader().bingeReadingPassDelayed) return GameTimeService::Now() >= *Reader().bingeReadingPassDelayDate;
    return HadPass() || IsFirstDueInMenu(*first, *last);
}

bool IsDueInBook() {
    if (!RemoteConfigProvider::IsEnabled(keys::EnableBookPass)) return false;
    const BooksService& books = BooksService::Get();
    const GameBook* const first = books.TryGetOnboardingBook();
    return first && first == books.SelectedBook() && first->ChapterProgress() == 1 &&
           !Reader().bingeReadingPassDelayed && !HasPaid() && GetNextBook();
}

}  // namespace Quenvel::BingeReadingPassManager
