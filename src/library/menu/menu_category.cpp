#include "library/menu/menu_category.h"

#include "library/books_service.h"
#include "library/menu/tab_bar_controller.h"
#include "ui/localization/localization.h"

namespace Quenvel {

void MenuCategory::OnCreated() {
    seeMore->Tapped.Connect(this, [this] { TabBarController::ShowBooks({shown.name}); });
}

void MenuCategory::Setup(const MenuCategoryInfo& info, const BooksService& books,
                         const BookView::OpenPreview& openPreview) {
    shown = info;
    Root().name = info.name;
    BookList list;
    std::size_t unknown = 0;
    for (const std::string& id : info.bookIds) {
        if (list.size() + unknown == info.maximum) break;
        GameBook* const book = books.TryGetBook(id);
        if (!book)
            ++unknown;
        else if (std::ranges::find(list, book) == list.end())
            list.push_back(book);
    }
    tiles.Show(list, [&](BookView& tile, GameBook* book) { tile.Setup(*book, openPreview, info.name); });
    const std::size_t count = std::max(list.size() + unknown, info.genres.empty() ? info.minimum : 0);
    blanks.Show(std::vector<int>(count - list.size()), [](Node&, int) {});
    ShowGenres(info.genres);
    seeMore->SetActive(info.bookIds.size() > info.seeMoreAbove);
    title->SetText(Localization::Translate(info.titleKey));
}

void MenuCategory::ShowGenres(const OrderedMap<std::string, std::string>& all) {
    genres.Show(all, [this](Button& button, const auto& entry) {
        const std::string& genre = entry.first;
        button.SetPicture(entry.second);
        button.SetText(BookListHelper::LocalizeGenre(genre));
        button.Tapped.DisconnectAll();
        button.Tapped.Connect(this, [genre] { TabBarController::ShowBooks({genre}); });
    });
}

void MenuCategory::RefreshTexts() {
    title->SetText(Localization::Translate(shown.titleKey));
    ShowGenres(shown.genres);
    for (std::size_t i = 0; i < tiles.Count(); ++i) tiles[i].RefreshTexts();
}

}  // namespace Quenvel
