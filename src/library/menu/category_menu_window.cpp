#include "library/menu/category_menu_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/sections.h"
#include "core/game_manager.h"
#include "engine/motion/motion.h"
#include "engine/render/text_block.h"
#include "library/books_service.h"
#include "library/likes_service.h"
#include "library/menu/menu_controller.h"
#include "library/passes/running_passes.h"
#include "ui/localization/localization.h"

namespace Quenvel {

namespace {
// Whether the book has this tag or belongs to this series.
bool HasLabel(const GameBook& book, const std::string& label) {
    return BookListHelper::HasExtra(book, label) || std::ranges::count(book.record.series, label) > 0;
}
}  // namespace

void CategoryMenuWindow::OnCreated() {
    filterButton->Tapped.Connect(this, [this] {
        filter->Find<Motion>()->Play();
        fadeButton->SetActive(true);
    });
    fadeButton->Tapped.Connect(this, &CategoryMenuWindow::HideFilter);
    doneButton->Tapped.Connect(this, &CategoryMenuWindow::HideFilter);
    clearButton->Tapped.Connect(this, [this] { Choose({}); });
    LikesService::Get().LikeChanged.Connect(this, [this](const std::string&, bool) { ShowBooks(); });
    GameManager::Get().LanguageChanged.Connect(this, &CategoryMenuWindow::RefreshTexts);
    BooksService::Get().CatalogChanged.Connect(this, &CategoryMenuWindow::Build);
}

void CategoryMenuWindow::HandleParameters() {
    Build();
    label.clear();
    if (parameters.key.empty()) return ShowBooks();
    const auto genre = std::ranges::find_if(
        genres, [this](const std::string& name) { return BookListHelper::IsSameGenre(name, parameters.key); });
    Choose(genre == genres.end() ? std::vector<std::string>() : std::vector{*genre});
    if (std::ranges::none_of(books, [this](const GameBook* book) { return HasLabel(*book, parameters.key); })) return;
    label = parameters.key;
    ShowBooks();
}

// The filter is closed when the window is shown again.
void CategoryMenuWindow::SetHidden(bool isHidden) {
    if (!isHidden) return;
    filter->SetActive(false);
    fadeButton->SetActive(false);
}

void CategoryMenuWindow::HideFilter() {
    fadeButton->SetActive(false);
    filter->Find<Motion>()->PlayReverse([this] { filter->SetActive(false); });
}

// Existing tiles are reused, so only new books take time.
void CategoryMenuWindow::Build() {
    const BooksService& service = BooksService::Get();
    books = service.Catalog().allBooks;
    std::erase_if(books, [&service](const GameBook* book) { return service.IsBookHidden(*book); });
    genres.clear();
    for (const GameBook* const book : books)
        for (const std::string& genre : book->record.genres)
            if (!book->record.isFantasy && std::ranges::find(genres, genre) == genres.end()) genres.push_back(genre);
    RunningPasses::PutFirst(books, &GameBook::Id);
    tiles.Show(books, [this](BookView& tile, GameBook* book) {
        tile.Setup(
            *book, [](const std::string& id, const std::string& place) { MenuController::OpenBookPreview(id, place); },
            analyticName);
    });
    badges.Show(genres, [&](Toggle& badge, const std::string& genre) {
        badge.SetPicture(BookListHelper::GetGenrePicture(genre));
        badge.Tapped.DisconnectAll();
        badge.Tapped.Connect(this, [this, genre] { OnBadgeTapped(genre); });
    });
    RefreshTexts();
}

void CategoryMenuWindow::RefreshTexts() {
    for (std::size_t i = 0; i < badges.Count(); ++i) badges[i].SetText(BookListHelper::LocalizeGenre(genres[i]));
    ShowBooks();
}

void CategoryMenuWindow::OnBadgeTapped(const std::string& genre) {
    std::vector<std::string> all = chosenGenres;
    if (std::erase(all, genre) == 0) all.push_back(genre);
    Choose(std::move(all));
}

void CategoryMenuWindow::Choose(std::vector<std::string> newGenres) {
    label.clear();
    chosenGenres = std::move(newGenres);
    if (!chosenGenres.empty())
        AnalyticsSender::SendEvent(events::SectionShown2("Genres", GetWindowPath() + "/" + parameters.title));
    scrollContent->SetOffset(0);
    ShowBooks();
}

void CategoryMenuWindow::ShowBooks() {
    bool isEmpty = true;
    for (std::size_t i = 0; i < books.size(); ++i) {
        const bool isShown = IsShown(*books[i]);
        tiles[i].Root().SetActive(isShown);
        isEmpty = isEmpty && !isShown;
    }
    noBooks->SetActive(isEmpty);
    for (std::size_t i = 0; i < genres.size(); ++i)
        badges[i].SetOn(std::ranges::find(chosenGenres, genres[i]) != chosenGenres.end());
    filterButton->ShowState(chosenGenres.empty() ? "off" : "on");
    filterButton->SetText(chosenGenres.empty()
                              ? Localization::Translate("TXT_GENRES")
                              : Localization::Translate("TXT_GENRES_CHOSEN", {std::to_string(chosenGenres.size())}));
    title->SetText(Title());
}

std::string CategoryMenuWindow::Title() const {
    if (label.empty()) return Localization::Translate(ShowsFavourites() ? "TXT_FAVOURITES" : "TXT_THE_SHELVES");
    const bool isTag =
        std::ranges::any_of(books, [this](const GameBook* book) { return BookListHelper::HasExtra(*book, label); });
    return EscapeMarkup(isTag ? BookListHelper::LocalizeExtra(label) : label);  // series keep their names
}

// Whether the filter shows this book. Fantasy books have other genres, so they are shown only without a filter.
bool CategoryMenuWindow::IsShown(const GameBook& book) const {
    if (ShowsFavourites() && !LikesService::Get().IsLiked(book.Id())) return false;
    if (!label.empty()) return HasLabel(book, label);
    if (chosenGenres.empty()) return true;
    return !book.record.isFantasy && std::ranges::any_of(book.record.genres, [this](const std::string& genre) {
        return std::ranges::find(chosenGenres, genre) != chosenGenres.end();
    });
}

}  // namespace Quenvel
