#include "library/menu/player_profile_favorite_books.h"

#include "core/game_manager.h"
#include "library/books_service.h"
#include "library/likes_service.h"
#include "library/menu/tab_bar_controller.h"

namespace Quenvel {

void PlayerProfileFavoriteBooks::OnCreated() {
    seeMore->Tapped.Connect(this, [] { TabBarController::ShowBooks({CategoryMenuRequest::favourites}); });
    LikesService::Get().LikeChanged.Connect(this, [this](const std::string&, bool) { Fill(); });
    GameManager::Get().LanguageChanged.Connect(this, &PlayerProfileFavoriteBooks::Fill);
    Fill();
}

void PlayerProfileFavoriteBooks::Fill() {
    constexpr std::size_t minCards = 3;
    const BooksService& library = BooksService::Get();
    BookList liked;
    for (const std::string& id : LikesService::Get().GetLikedBooks())
        if (GameBook* const book = library.TryGetBook(id); book && !library.IsBookRemoved(id)) liked.push_back(book);
    const auto openPreview = [](const std::string& id, const std::string& place) {
        GameManager::Get().BookPreviewRequested.Raise(id, place, place);
    };
    books.Show(liked, [&](BookView& view, GameBook* book) {
        view.Setup(*book, openPreview, CategoryMenuRequest::favourites);
    });
    blanks.Show(std::vector<int>(std::max(liked.size(), minCards) - liked.size()), [](Node&, int) {});
}

}  // namespace Quenvel
