#include "library/menu/menu_rows.h"

#include "analytics/analytics_context.h"
#include "core/config/remote_config_provider.h"
#include "library/books_service.h"
#include "library/menu/tab_bar_controller.h"
#include "library/passes/key_free_service.h"
#include "library/passes/running_passes.h"
#include "library/releases/content_release.h"
#include "ui/localization/localization.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

using Ids = std::vector<std::string>;

struct MenuGenreInfo {
    std::string nameLocalizationKey;
    Ids bookIds;
};
BOOST_DESCRIBE_STRUCT(MenuGenreInfo, (), (nameLocalizationKey, bookIds))

struct FooterGenreInfo {
    std::string title;  // a text key or the text itself
};
BOOST_DESCRIBE_STRUCT(FooterGenreInfo, (), (title))

struct BestReadsData {
    std::string categoryHeaderKey;
    std::string column1HeaderKey;
    std::string column2HeaderKey;
    Ids column1Books;
    Ids column2Books;
};
BOOST_DESCRIBE_STRUCT(BestReadsData, (),
                      (categoryHeaderKey, column1HeaderKey, column2HeaderKey, column1Books, column2Books))

constexpr std::size_t unlimited = 1000;
constexpr std::size_t booksInColumn = 5;

Ids IdsOf(const BookList& books) {
    Ids ids;
    for (const GameBook* const book : books) ids.push_back(book->Id());
    return ids;
}

bool IsShown(const BooksService& books, const std::string& id) {
    const GameBook* const book = books.TryGetBook(id);
    return book && !books.IsBookHidden(*book);
}

bool HasGenre(const GameBook& book, const std::string& name) {
    return std::ranges::any_of(book.record.genres,
                               [&](const std::string& genre) { return BookListHelper::IsSameGenre(genre, name); });
}

// The books that are configured for players with a certain first book, with wide pictures.
MenuCategoryInfo GetFeatured(const BooksService& books) {
    MenuCategoryInfo row{.name = "Featured", .titleKey = "TXT_ROW_FEATURED", .minimum = 0, .seeMoreAbove = unlimited};
    const auto lists =
        RemoteConfigProvider::GetOrDefault<OrderedMap<std::string, std::vector<OrderedMap<std::string, std::string>>>>(
            keys::FeaturedBooksData);
    auto list = lists.find(*UserData::Get().onboardingData.selectedBookId);
    if (list == lists.end()) list = lists.find("default");
    if (list == lists.end()) return row;
    for (const auto& group : list->second)
        for (const auto& [id, address] : group)
            if (IsShown(books, id) && !row.pictures.contains(id)) {
                row.pictures.insert_or_assign(id, address);
                row.bookIds.push_back(id);
            }
    return row;
}

// Two columns of five books each, or nothing.
MenuCategoryInfo GetBestReads(const BooksService& books) {
    std::optional<BestReadsData> data = RemoteConfigProvider::Get<BestReadsData>(keys::MenuBestReadsData);
    if (!data) return {};
    MenuCategoryInfo row{.name = "BestReads", .titleKey = data->categoryHeaderKey};
    for (Ids* const column : {&data->column1Books, &data->column2Books}) {
        std::erase_if(*column, [&books](const std::string& id) { return !IsShown(books, id); });
        if (column->size() == booksInColumn) continue;
        spdlog::info("The best reads aren't shown: a column has {} books instead of {}", column->size(), booksInColumn);
        return row;
    }
    row.columns = {{data->column1HeaderKey, data->column1Books}, {data->column2HeaderKey, data->column2Books}};
    return row;
}

MenuCategoryInfo GetKeyFree() {
    const KeyFreeService& service = KeyFreeService::Get();
    return {.name = "KeyFree",
            .titleKey = "TXT_ROW_KEY_FREE",
            .bookIds = IdsOf(service.GetTodayBooks()),
            .minimum = 0,
            .seeMoreAbove = unlimited,
            .end = service.GetCurrentSetExpireDate()};
}

// The configured genres, without those that have no books. If none are configured, all genres of the books.
std::vector<MenuGenre> GetGenres(const BookList& books) {
    auto configured =
        RemoteConfigProvider::GetOrDefault<OrderedMap<std::string, FooterGenreInfo>>(keys::MainMenuFooterGenresData);
    if (configured.empty())
        for (const GameBook* const book : books)
            for (const std::string& genre : book->record.genres) configured.insert_or_assign(genre, {});
    std::vector<MenuGenre> genres;
    for (const auto& [name, info] : configured) {
        if (std::ranges::none_of(books, [&](const GameBook* book) { return HasGenre(*book, name); })) continue;
        const std::string text = info.title.empty()                  ? BookListHelper::LocalizeGenre(name)
                                 : Localization::HasText(info.title) ? Localization::Translate(info.title)
                                                                     : info.title;
        genres.push_back({name, text, BookListHelper::GetGenrePicture(name)});
    }
    return genres;
}

// The recommended books. Books that the player has a pass for come first, those with the latest passes at the front.
Ids GetRecommended(const BooksService& books) {
    Ids ids = books.Catalog().recommendedBooks;
    Ids passBooks = RunningPasses::GetRecommendedBooks();
    passBooks.push_back(RunningPasses::GetPromotedBook());
    for (const std::string& id : passBooks) {
        if (!IsShown(books, id)) continue;
        std::erase(ids, id);
        ids.insert(ids.begin(), id);
    }
    return ids;
}

// Books that are released chapter by chapter. The button to see more opens the release calendar.
MenuCategoryInfo GetReleases() {
    return {.name = "ContentRelease",
            .titleKey = "TXT_ROW_CONTENT_RELEASE",
            .bookIds = ContentReleases::AreShown() ? IdsOf(ContentReleases::OfTheWeek()) : Ids(),
            .seeMoreAbove = 0,
            .seeMore = [] { TabBarController::ShowReleases(AnalyticsContext::Get().currentPlace); }};
}

}  // namespace

std::vector<MenuCategoryInfo> GetMenuRows(const BooksService& books) {
    const BookCatalog& catalog = books.Catalog();
    std::vector<MenuCategoryInfo> rows{
        {.name = "Recommended", .titleKey = "TXT_ROW_RECOMMENDED", .bookIds = GetRecommended(books)},
        {.name = "MyBooks", .titleKey = "TXT_ROW_MY_BOOKS", .bookIds = IdsOf(catalog.startedBooks)},
        {.name = "NewReleases", .titleKey = "TXT_ROW_NEW_RELEASES", .bookIds = IdsOf(catalog.freshBooks)},
        GetFeatured(books),
        GetReleases(),
        GetBestReads(books),
        GetKeyFree(),
    };
    for (const auto& [name, info] :
         RemoteConfigProvider::GetOrDefault<OrderedMap<std::string, MenuGenreInfo>>(keys::MenuGenresData)) {
        rows.push_back(
            {.name = name, .titleKey = info.nameLocalizationKey, .maximum = unlimited, .seeMoreAbove = unlimited});
        std::ranges::copy_if(info.bookIds, std::back_inserter(rows.back().bookIds),
                             [&](const std::string& id) { return IsShown(books, id); });
    }
    rows.push_back({.name = "Genres", .titleKey = "TXT_ROW_GENRES", .genres = GetGenres(catalog.visibleBooks)});

    // Books that the catalog lacks stay in the row as blank cards; books that are hidden from the player are removed.
    for (MenuCategoryInfo& row : rows) {
        std::erase_if(row.bookIds, [&](const std::string& id) {
            const GameBook* const book = books.TryGetBook(id);
            return book ? books.IsBookHidden(*book) : books.IsBookRemoved(id);
        });
        RunningPasses::PutFirst(row.bookIds);
    }
    std::erase_if(rows, [](const MenuCategoryInfo& row) {
        return row.bookIds.empty() && row.genres.empty() && row.columns.empty();
    });
    if (PremiumSubscriptionMenuPanel::IsDue())
        rows.push_back(
            {.name = "PremiumSubscription", .titleKey = "TXT_QUENVEL_CLUB", .minimum = 0, .isMembership = true});

    // Rows that the configuration doesn't name come last.
    const Ids order = RemoteConfigProvider::GetOrDefault<Ids>(keys::MainMenuSortingCategoryData);
    std::ranges::stable_sort(
        rows, {}, [&](const MenuCategoryInfo& row) { return std::ranges::find(order, row.name) - order.begin(); });
    return rows;
}

}  // namespace Quenvel
