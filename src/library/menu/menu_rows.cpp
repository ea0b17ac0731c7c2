#include "library/menu/menu_rows.h"

#include "core/config/remote_config_provider.h"
#include "library/books_service.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

using Ids = std::vector<std::string>;

struct MenuGenreInfo {
    std::string nameLocalizationKey;
    Ids bookIds;
};
BOOST_DESCRIBE_STRUCT(MenuGenreInfo, (), (nameLocalizationKey, bookIds))

constexpr std::size_t never = 1000;

Ids IdsOf(const BookList& books) {
    Ids ids;
    for (const GameBook* const book : books) ids.push_back(book->Id());
    return ids;
}

// The book of the player's pass changes places with the first one.
void PromotePassBook(Ids& ids, bool addsIt) {
    const BookPassSaves& passes = UserData::Get().bookPassData;
    const std::string& id = passes.lastShownBook;
    if (id.empty() || !passes.IsBookInPass(id)) return;
    const auto place = std::ranges::find(ids, id);
    if (place != ids.end())
        std::iter_swap(ids.begin(), place);
    else if (addsIt)
        ids.insert(ids.begin(), id);
}

}  // namespace

std::vector<MenuCategoryInfo> GetMenuRows(const BooksService& books) {
    const BookCatalog& catalog = books.Catalog();
    std::vector<MenuCategoryInfo> rows{
        {.name = "Recommended", .titleKey = "TXT_ROW_RECOMMENDED", .bookIds = catalog.recommendedBooks},
        {.name = "MyBooks", .titleKey = "TXT_ROW_MY_BOOKS", .bookIds = IdsOf(catalog.startedBooks)},
        {.name = "NewReleases", .titleKey = "TXT_ROW_NEW_RELEASES", .bookIds = IdsOf(catalog.freshBooks)},
        {.name = "ComingSoon", .titleKey = "TXT_ROW_COMING_SOON", .bookIds = IdsOf(catalog.comingSoon), .minimum = 1},
    };
    for (const auto& [name, info] :
         RemoteConfigProvider::GetOrDefault<OrderedMap<std::string, MenuGenreInfo>>(keys::MenuGenresData)) {
        rows.push_back({.name = name, .titleKey = info.nameLocalizationKey, .seeMoreAbove = never});
        std::ranges::copy_if(info.bookIds, std::back_inserter(rows.back().bookIds),
                             [&](const std::string& id) { return books.TryGetBook(id) != nullptr; });
    }
    rows.push_back({.name = "Genres", .titleKey = "TXT_ROW_GENRES", .genres = BookListHelper::GetGenrePictures()});

    std::erase_if(rows, [](const MenuCategoryInfo& row) { return row.bookIds.empty() && row.genres.empty(); });
    for (MenuCategoryInfo& row : rows) PromotePassBook(row.bookIds, row.name == "Recommended");

    // Rows that the configuration doesn't name come last.
    const Ids order = RemoteConfigProvider::GetOrDefault<Ids>(keys::MainMenuSortingCategoryData);
    std::ranges::stable_sort(
        rows, {}, [&](const MenuCategoryInfo& row) { return std::ranges::find(order, row.name) - order.begin(); });
    return rows;
}

}  // namespace Quenvel
