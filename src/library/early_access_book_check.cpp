#include "library/early_access_book_check.h"

#include "core/config/remote_config_provider.h"
#include "library/game_book.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

std::optional<EarlyAccessBook> EarlyAccessBookCheck::Find(const std::string& bookId) {
    const auto books =
        RemoteConfigProvider::GetOrDefault<std::map<std::string, EarlyAccessBook>>(keys::EarlyAccessBooksData);
    const auto book = books.find(bookId);
    return book == books.end() ? std::nullopt : std::optional(book->second);
}

bool EarlyAccessBookCheck::IsLimitReached(const GameBook& book) {
    const UserData& data = UserData::Get();
    if (data.commonData.pilotBookRated || *data.onboardingData.selectedBookId != book.Id()) return false;
    const std::optional<EarlyAccessBook> limit = Find(book.Id());
    return limit && book.ChapterProgress() > 0 && book.ChapterProgress() >= limit->chaptersToShow;
}

}  // namespace Quenvel
