#include "onboarding/book_choice.h"

#include <algorithm>

#include "analytics/analytics_sender.h"
#include "analytics/events/onboarding.h"
#include "core/config/remote_config_provider.h"
#include "core/utils/random.h"
#include "library/books_service.h"
#include "ui/localization/localization.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

using Ids = std::vector<std::string>;

struct RecommendationsByChoiceBlock {
    Ids Answers;  // the player must have given all of them
    Ids Books;
};
BOOST_DESCRIBE_STRUCT(RecommendationsByChoiceBlock, (), (Answers, Books))

struct RecommendationsByChoiceDataContainer {
    std::vector<RecommendationsByChoiceBlock> Recommendations;
    Ids Fallback;
    bool UseFallback = false;
};
BOOST_DESCRIBE_STRUCT(RecommendationsByChoiceDataContainer, (), (Recommendations, Fallback, UseFallback))

bool Has(const Ids& ids, const std::string& id) { return std::ranges::find(ids, id) != ids.end(); }

// The books that are configured for each single answer. A book that suits the answers to several questions is listed
// several times, which makes it more likely to be among the few that are offered.
Ids BooksByAnswers(const std::vector<OnboardingAnswer>& answers, const BooksService& books) {
    using Table = std::map<std::string, std::map<std::string, Ids>>;  // question, answer
    const Table table = RemoteConfigProvider::GetOrDefault<Table>(keys::OnboardingBooksData);
    Ids all;
    for (const OnboardingAnswer& answer : answers) {
        const auto question = table.find(answer.question.headerKey);
        if (question == table.end() || answer.question.IsOpen()) continue;
        Ids found;
        for (const std::string& key : answer.keys)
            if (const auto entry = question->second.find(key); entry != question->second.end())
                for (const std::string& id : entry->second)
                    if (!Has(found, id) && books.TryGetBook(id)) found.push_back(id);
        all.insert(all.end(), found.begin(), found.end());
    }
    return all;
}

// The books of the first block whose answers the player has given.
Ids BooksByChoice(const std::vector<OnboardingAnswer>& answers) {
    if (!RemoteConfigProvider::IsEnabled(keys::EnableRecommendationsByChoice)) return {};
    const auto data =
        RemoteConfigProvider::GetOrDefault<RecommendationsByChoiceDataContainer>(keys::RecommendationsByChoiceData);
    Ids given;
    for (const OnboardingAnswer& answer : answers)
        if (!answer.question.IsOpen()) given.insert(given.end(), answer.keys.begin(), answer.keys.end());
    const auto block = std::ranges::find_if(data.Recommendations, [&given](const auto& each) {
        return std::ranges::all_of(each.Answers, [&given](const std::string& key) { return Has(given, key); });
    });
    if (block != data.Recommendations.end() && !block->Books.empty()) return block->Books;
    return data.UseFallback ? data.Fallback : Ids();
}

bool IsRemoved(const std::string& id) {
    return RemoteConfigProvider::IsEnabled(keys::EnableRemoveContent) &&
           Has(RemoteConfigProvider::GetOrDefault<Ids>(keys::RemoveContentData), id);
}

// Leaves out books without chapters, because they can't be opened.
BookList FindBooks(const Ids& ids, const BooksService& books) {
    BookList found;
    for (const std::string& id : ids)
        if (GameBook* const book = books.TryGetBook(id);
            book && book->ChapterCount() > 0 && std::ranges::find(found, book) == found.end())
            found.push_back(book);
    return found;
}

}  // namespace

BookList ChooseCandidates(const std::vector<OnboardingAnswer>& answers, const BooksService& books, bool areCombined) {
    const auto forced = RemoteConfigProvider::GetOrDefault<std::string>(keys::HardOnboardingBook);
    const bool isForced = !forced.empty() && books.TryGetBook(forced);
    const Ids chosen = isForced || !areCombined ? Ids() : BooksByChoice(answers);
    Ids ids = isForced ? Ids{forced} : chosen.empty() ? BooksByAnswers(answers, books) : chosen;
    const auto isReadable = [](const GameBook* book) {
        return book->IsAvailableInCurrentLanguage() && !IsRemoved(book->Id());
    };
    // At least one of the books must be in the player's language, if the library has any.
    if (!isForced && Localization::Current().code != "en" && std::ranges::none_of(FindBooks(ids, books), isReadable))
        for (const GameBook* const book : books.Catalog().visibleBooks)
            if (isReadable(book)) ids.push_back(book->Id());
    if (ids.empty())
        if (const GameBook* const trending = books.GetRandomTrendingBook()) ids.push_back(trending->Id());
    if (chosen.empty()) {  // otherwise the configured order counts
        std::erase_if(ids, IsRemoved);
        Random::Shuffle(ids);
    }
    BookList found = FindBooks(ids, books);
    std::ranges::stable_partition(found, &GameBook::IsAvailableInCurrentLanguage);  // only the first ones are shown
    return found;
}

void MarkOnboardingPassed() {
    OnboardingData& data = UserData::Get().onboardingData;
    data.passed.Set(true);
    data.shown.Set(true);
}

void SaveChosenBook(const std::string& bookId, std::string_view source) {
    MarkOnboardingPassed();
    UserData::Get().onboardingData.selectedBookId.Set(bookId);
    UserData::Get().progressionData.lastBookID.Set(bookId);
    AnalyticsSender::SetUserProperty(properties::OnboardingBookId(bookId));
    AnalyticsSender::SendEvent(events::OnboardingSelectionBook(bookId, source));
}

std::string FindCampaignBook() {
    Ids readable;
    for (const GameBook* const book : BooksService::Get().Catalog().allBooks)
        if (book->ChapterCount() > 0) readable.push_back(book->Id());
    return RemoteConfigProvider::Get().GetCampaignBookId(readable);
}

void SaveCampaignBook(const std::string& bookId, std::string_view source) {
    MarkOnboardingPassed();
    UserData::Get().progressionData.lastBookID.Set(bookId);
    AnalyticsSender::SendEvent(events::OnboardingSelectionBook(bookId, source));
}

}  // namespace Quenvel
