#include "library/recommendations_service.h"

#include "core/config/remote_config_provider.h"
#include "library/game_book.h"
#include "ui/localization/localization.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

using Ids = std::vector<std::string>;

// Returns the configured recommendations for the player's first book, or nullopt if there are none.
std::optional<Ids> ForOnboardingBook() {
    const std::string& first = UserData::Get().onboardingData.selectedBookId;
    if (first.empty() || !RemoteConfigProvider::IsEnabled(keys::EnableRecommendationsByOnboardingBookId))
        return std::nullopt;
    const auto lists =
        RemoteConfigProvider::GetOrDefault<OrderedMap<std::string, Ids>>(keys::RecommendationsByOnboardingBookIdData);
    auto list = lists.find(first);
    if (list == lists.end()) list = lists.find("default");
    if (list == lists.end()) return std::nullopt;
    Ids ids;
    for (const std::string& id : list->second)
        if (!id.empty() && std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
    return ids;
}

}  // namespace

std::vector<std::string> RecommendationsService::GetRecommendedBookIds(const BookList& visibleBooks) const {
    if (std::optional<Ids> chosen = ForOnboardingBook()) return *std::move(chosen);
    const Ids listed = RemoteConfigProvider::GetOrDefault<Ids>(keys::RecommendationBooksSection);
    const bool isEnglish = Localization::Current().code == "en";
    const auto isRecommended = [&](const GameBook& book) {
        if (!isEnglish) return book.IsAvailableInCurrentLanguage();
        return listed.empty() ? book.record.isTrending : std::ranges::find(listed, book.Id()) != listed.end();
    };
    Ids ids;
    for (const GameBook* const book : visibleBooks)
        if (isRecommended(*book)) ids.push_back(book->Id());
    return ids;
}

}  // namespace Quenvel
