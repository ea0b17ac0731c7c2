#include "library/menu/menu_category.h"

#include "library/books_service.h"
#include "library/menu/tab_bar_controller.h"
#include "ui/localization/localization.h"

namespace Quenvel {

void MenuCategory::OnCreated() {
    seeMore->Tapped.Connect(this, [this] {
        if (const auto open = shown.seeMore)
            open();
        else
            TabBarController::ShowBooks({shown.name});
    });
}

void MenuCategory::Setup(const MenuCategoryInfo& info, const BooksService& books,
                         const BookView::OpenPreview& openPreview) {
    shown = info;
    Root().name = info.name;
    const std::size_t bookCount = info.bookIds.size();
    const std::size_t cardCount = bookCount == 0 ? 0 : std::max(info.minimum, std::min(info.maximum, bookCount));
    BookList list;
    std::size_t blankCount = 0;
    for (std::size_t i = 0; i < cardCount; ++i) {
        GameBook* const book = i < bookCount ? books.TryGetBook(info.bookIds[i]) : nullptr;
        if (!book)
            ++blankCount;
        else if (std::ranges::find(list, book) == list.end())
            list.push_back(book);
    }
    const auto show = [&](BookView& tile, GameBook* book) {
        const auto picture = info.pictures.find(book->Id());
        tile.Setup(*book, openPreview, info.name, picture == info.pictures.end() ? "" : picture->second);
    };
    tiles.Show(info.pictures.empty() ? list : BookList(), show);
    wideTiles.Show(info.pictures.empty() ? BookList() : list, show);
    blanks.Show(std::vector<int>(blankCount), [](Node&, int) {});
    ShowGenres(info.genres);
    columns.Show(info.columns, [&](MenuColumnView& view, const MenuColumn& column) {
        view.Setup(column, books, openPreview, info.name);
    });
    Root().SetActive(true);
    membership.Show(std::vector<int>(info.isMembership ? 1 : 0), [this](PremiumSubscriptionMenuPanel& panel, int) {
        panel.Unavailable.DisconnectAll();
        panel.Unavailable.Connect(this, [this] { Root().SetActive(false); });
        panel.Refresh();
    });
    seeMore->SetActive(info.bookIds.size() > info.seeMoreAbove);
    endsIn->SetActive(info.end != DateTime());
    if (info.end != DateTime()) timerText->StartCountdownTo(info.end);
    title->SetText(Localization::Translate(info.titleKey));
}

void MenuCategory::ShowGenres(const std::vector<MenuGenre>& all) {
    genres.Show(all, [this](Button& button, const MenuGenre& genre) {
        button.SetPicture(genre.picture);
        button.SetText(genre.text);
        button.Tapped.DisconnectAll();
        button.Tapped.Connect(this, [this, name = genre.name] { TabBarController::ShowBooks({name, shown.name}); });
    });
}

void MenuColumnView::Setup(const MenuColumn& column, const BooksService& books,
                           const BookView::OpenPreview& openPreview, const std::string& category) {
    headerLabel->SetText(Localization::Translate(column.titleKey));
    items.Show(column.bookIds, [&](BookView& item, const std::string& id) {
        if (GameBook* const book = books.TryGetBook(id)) item.Setup(*book, openPreview, category);
    });
}

}  // namespace Quenvel
