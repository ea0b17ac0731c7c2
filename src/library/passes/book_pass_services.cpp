#include "library/passes/book_pass_services.h"

#include "core/config/remote_config_provider.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/subscription_service.h"
#include "library/books_service.h"
#include "library/passes/running_passes.h"
#include "userdata/sections/book_pass_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

using Ids = std::vector<std::string>;

struct BookPassV7ConfigConditionsNode {
    Ids OnboardingBookIds;
    bool IsClosingOnboardingBook = false;
    int MinOnboardingChapterInclusive = 0;
    int MaxOnboardingChapterInclusive = 0;
    std::string Gender;
    std::string PreferToDate;
    Ids RecommendedBookIds;
};
BOOST_DESCRIBE_STRUCT(BookPassV7ConfigConditionsNode, (),
                      (OnboardingBookIds, IsClosingOnboardingBook, MinOnboardingChapterInclusive,
                       MaxOnboardingChapterInclusive, Gender, PreferToDate, RecommendedBookIds))

struct BookPassV7ConfigData {
    int LastingHours = 0;
    std::vector<BookPassV7ConfigConditionsNode> ConditionNodes;
};
BOOST_DESCRIBE_STRUCT(BookPassV7ConfigData, (), (LastingHours, ConditionNodes))

struct BookPassV8JsonData {
    Ids BookIds;
    int MaxBooksActiveSimultaneously = 0;
    int BookPassDurationInHours = 0;
    int MinSessionToGiveBookPass = 0;
};
BOOST_DESCRIBE_STRUCT(BookPassV8JsonData, (),
                      (BookIds, MaxBooksActiveSimultaneously, BookPassDurationInHours, MinSessionToGiveBookPass))

bool HasUnreadChapters(const GameBook& book) { return !book.Saves().bookWasRead && !book.IsEndBookProgress(); }

// --- Version 7 -------------------------------------------------------------------------------------------------------

bool Matches(const BookPassV7ConfigConditionsNode& node, const GameBook& last) {
    const OnboardingData& answers = UserData::Get().onboardingData;
    const std::string& first = answers.selectedBookId;
    const int chapter = last.ChapterProgress() + 1;
    return !first.empty() && std::ranges::find(node.OnboardingBookIds, first) != node.OnboardingBookIds.end() &&
           (last.Id() == first) == node.IsClosingOnboardingBook && chapter >= node.MinOnboardingChapterInclusive &&
           chapter <= node.MaxOnboardingChapterInclusive && node.Gender == *answers.selectedGender &&
           node.PreferToDate == *answers.selectedPreferToDate;
}

// Only the first node that matches counts, even if the player has read all of its books.
GameBook* ChooseAfterBook() {
    const GameBook* const last = BooksService::Get().TryGetBook(*UserData::Get().progressionData.lastBookID);
    if (!last) return nullptr;
    const auto data = RemoteConfigProvider::GetOrDefault<BookPassV7ConfigData>(keys::BookPassV7Data);
    for (const BookPassV7ConfigConditionsNode& node : data.ConditionNodes) {
        if (!Matches(node, *last)) continue;
        for (const std::string& id : node.RecommendedBookIds)
            if (GameBook* const book = FreeBooks::FindToLend(id); book && HasUnreadChapters(*book)) return book;
        return nullptr;
    }
    return nullptr;
}

// The book with the most progress; of several, the one that was opened last.
GameBook* ChooseStartedBook() {
    const BooksService& books = BooksService::Get();
    GameBook* best = nullptr;
    const auto rank = [](const GameBook& book) {
        return std::pair(book.ChapterProgress(), *book.Saves().lastOpenedDate);
    };
    for (GameBook* const book : books.Catalog().allBooks)
        if (FreeBooks::FindToLend(book->Id()) && book->Saves().HasProgress() && HasUnreadChapters(*book) &&
            (!best || rank(*book) > rank(*best)))
            best = book;
    return ScenesService::IsGameSceneActive() && best == books.SelectedBook() ? nullptr : best;
}

}  // namespace

GameBook* BookPassV7Service::ChooseBook() {
    if (!RemoteConfigProvider::IsEnabled(keys::EnableBookPassV7) || !GetRunning().empty() ||
        SubscriptionService::Get().HasAccess(AccessKind::VipPass))
        return nullptr;
    if (ScenesService::Get().WatchedSceneUnloaded() && ScenesService::IsMenuSceneActive()) return ChooseAfterBook();
    return std::exchange(hasChosenAtStart, true) ? nullptr : ChooseStartedBook();
}

int BookPassV7Service::ActivateBookPass(const GameBook& book) {
    const auto data = RemoteConfigProvider::GetOrDefault<BookPassV7ConfigData>(keys::BookPassV7Data);
    BookPassV7SaveData& saves = UserData::Get().bookPassV7SaveData;
    saves.lastBookPassBookId.Set(book.Id());
    saves.bookIdsParticipatedInBookPass.AddIfMissing(book.Id());
    saves.bookPassExpirationDate.Set(FreeBooks::EndAfterHours(data.LastingHours));
    RunningPasses::Get().PublishChange(book.Id());
    return data.LastingHours;
}

// Active passes remain valid if the feature is switched off.
FreeBooks::EndTimes BookPassV7Service::GetRunning() {
    const BookPassV7SaveData& saves = UserData::Get().bookPassV7SaveData;
    if (GameTimeService::Now() >= *saves.bookPassExpirationDate) return {};
    return {{*saves.lastBookPassBookId, *saves.bookPassExpirationDate}};
}

// --- Version 8 -------------------------------------------------------------------------------------------------------

bool BookPassV8Service::FeatureEnabled() {
    return RemoteConfigProvider::IsEnabled(keys::EnableBookPassV8) &&
           RemoteConfigProvider::Get<BookPassV8JsonData>(keys::BookPassV8Data);
}

FreeBooks::EndTimes BookPassV8Service::GetRunning() {
    FreeBooks::EndTimes running;
    if (!FeatureEnabled()) return running;
    for (const auto& [id, pass] : *UserData::Get().bookPassV8SaveData.activatedBooks)
        if (GameTimeService::Now() < pass.ExpirationDate) running.insert_or_assign(id, pass.ExpirationDate);
    return running;
}

// Prefers a book that never had a pass to one whose pass has expired unused.
GameBook* BookPassV8Service::GetBookForActivation() {
    if (!FeatureEnabled()) return nullptr;
    const auto data = RemoteConfigProvider::GetOrDefault<BookPassV8JsonData>(keys::BookPassV8Data);
    const BookPassV8SaveData& saves = UserData::Get().bookPassV8SaveData;
    const FreeBooks::EndTimes running = GetRunning();
    const int session = UserData::Get().retentionData.sessionCount;
    if (static_cast<int>(running.size()) >= data.MaxBooksActiveSimultaneously ||
        session < data.MinSessionToGiveBookPass || session == saves.lastBookPassGivenSession)
        return nullptr;
    GameBook* withExpiredPass = nullptr;
    for (const std::string& id : data.BookIds) {
        GameBook* const book = FreeBooks::FindToLend(id);
        if (!book || book->Saves().HasProgress()) continue;
        if (!saves.activatedBooks->contains(id)) return book;
        if (!withExpiredPass) withExpiredPass = book;
    }
    return withExpiredPass;
}

int BookPassV8Service::ActivateBookPass(const GameBook& book) {
    const auto data = RemoteConfigProvider::GetOrDefault<BookPassV8JsonData>(keys::BookPassV8Data);
    BookPassV8SaveData& saves = UserData::Get().bookPassV8SaveData;
    saves.lastBookPassGivenSession.Set(UserData::Get().retentionData.sessionCount);
    saves.ActivateBookPassForBookId(book.Id(), FreeBooks::EndAfterHours(data.BookPassDurationInHours));
    RunningPasses::Get().PublishChange(book.Id());
    return data.BookPassDurationInHours;
}

}  // namespace Quenvel
