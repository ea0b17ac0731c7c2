#include "library/early_access_book_check.h"

#include "core/config/remote_config_provider.h"
#include "library/game_book.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

struct EarlyAccessBook {
    int chaptersToShow = 0;
    std::vector<std::string> recommendedBooks;
};
BOOST_DESCRIBE_STRUCT(EarlyAccessBook, (), (chaptersToShow, recommendedBooks))

}  // namespace

bool EarlyAccessBookCheck::IsLimitReached(const GameBook& book) {
    const UserData& data = UserData::Get();
    if (data.commonData.pilotBookRated || *data.onboardingData.selectedBookId != book.Id()) return false;
    const auto books =
        RemoteConfigProvider::GetOrDefault<std::map<std::string, EarlyAccessBook>>(keys::EarlyAccessBooksData);
    const auto limit = books.find(book.Id());
    return limit != books.end() && book.ChapterProgress() > 0 && book.ChapterProgress() >= limit->second.chaptersToShow;
}

}  // namespace Quenvel
