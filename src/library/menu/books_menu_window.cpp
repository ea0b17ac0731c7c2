#include "library/menu/books_menu_window.h"

#include "core/game_manager.h"
#include "engine/motion/cross_fade.h"
#include "engine/render/text_block.h"
#include "library/books_service.h"
#include "library/likes_service.h"
#include "library/localized_pick.h"
#include "library/menu/menu_rows.h"
#include "library/passes/free_books.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

void BooksMenuWindow::OnCreated() {
    readButton->Tapped.Connect(this, &BooksMenuWindow::ReadLastReadBook);
    art->Tapped.Connect(this, [this] {
        if (lastReadBook && openPreview) openPreview(lastReadBook->Id(), analyticName + "/last_read");
    });
    LikesService::Get().Grow();
    GameManager::Get().LanguageChanged.Connect(this, &BooksMenuWindow::Refresh);
    BooksService::Get().CatalogChanged.Connect(this, &BooksMenuWindow::Refresh);
    FreeBooks::SubscribeToChanges(this, [this] { BuildRows(BooksService::Get()); });
    SubscriptionService::Get().AccessChanged.Connect(this, [this](AccessKind, bool) { Refresh(); });
}

void BooksMenuWindow::SetCallbacks(BookView::OpenPreview onOpenPreview, BookView::OpenPreview onRead) {
    openPreview = std::move(onOpenPreview);
    read = std::move(onRead);
}

// --- The book to continue with ---------------------------------------------------------------------------------------

void BooksMenuWindow::SetLastReadBook(GameBook* book) {
    if (book && std::exchange(lastReadBook, book) != book) {
        artRequest.Disconnect();
        artRequest = book->PreviewCover().RequestSprite(this, [this](const PicturePtr& picture) {
            artChange = CrossFade(*art, picture, BookCoverSprite::fadeSeconds);
        });
        progressChange.Disconnect();
        progressChange = book->Saves().ChapterProgressChanged.Connect(this, [this](const int&) { ShowLastReadBook(); });
        like->SetBook(book->Id(), analyticName + "/last_read");
    }
    ShowLastReadBook();
}

void BooksMenuWindow::ShowLastReadBook() {
    if (!lastReadBook) return;
    const GameBook& book = *lastReadBook;
    goOn->SetActive(true);
    title->SetText(EscapeMarkup(GetLocalizedName(book.record)));
    chapter->SetText(BookListHelper::ChapterLine(book));
    progress->SetFilled(book.ProgressPercent());
    readButton->SetText(Localization::Translate(book.IsEndBookProgress() ? "TXT_LOOK_INSIDE"
                                                : book.Saves().IsBegun() ? "TXT_READ_ON"
                                                                         : "TXT_BEGIN"));
}

// Opens the next chapter if it is unlocked, otherwise the preview, which shows the price.
void BooksMenuWindow::ReadLastReadBook() {
    if (!lastReadBook) return;
    const bool isUnlocked = lastReadBook->Saves().lastPaidChapterIndex != lastReadBook->ChapterProgress();
    const BookView::OpenPreview& next = isUnlocked && !lastReadBook->IsEndBookProgress() ? read : openPreview;
    if (next) next(lastReadBook->Id(), analyticName + "/last_read");
}

// --- The rows --------------------------------------------------------------------------------------------------------

void BooksMenuWindow::BuildRows(const BooksService& books) { showingRows = ShowRows(GetMenuRows(books)); }

// New rows are created one per frame, so that no frame takes long when the menu opens.
Task<> BooksMenuWindow::ShowRows(std::vector<MenuCategoryInfo> infos) {
    rows.KeepFirst(infos.size());
    for (std::size_t i = 0; i < infos.size(); ++i) {
        if (i == rows.Count()) co_await NextFrame();
        MenuCategory& row = i < rows.Count() ? rows[i] : rows.Add();
        row.Setup(infos[i], BooksService::Get(), openPreview);
    }
}

void BooksMenuWindow::Refresh() {
    BuildRows(BooksService::Get());
    ShowLastReadBook();
}

}  // namespace Quenvel
