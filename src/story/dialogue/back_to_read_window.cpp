#include "story/dialogue/back_to_read_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "core/config/remote_config_provider.h"
#include "core/config/remote_keys.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "library/books_service.h"
#include "library/menu/menu_controller.h"
#include "story/chapter/game_controller.h"

namespace Quenvel {

// One row of books. The remote configuration has a list of rows by book ID, and one under "default" for all other
// books.
struct BackToReadDataNode {
    std::string headerKey;
    std::vector<std::string> recommendations;
};
BOOST_DESCRIBE_STRUCT(BackToReadDataNode, (), (headerKey, recommendations))

namespace {

std::vector<MenuCategoryInfo> FindRows(const BooksService& books, const std::string& openBook) {
    using Rows = OrderedMap<std::string, std::vector<BackToReadDataNode>>;
    const Rows all = RemoteConfigProvider::GetOrDefault<Rows>(keys::BackToReadData);
    auto found = all.find(openBook);
    if (found == all.end()) found = all.find("default");
    if (found == all.end()) return {};

    std::vector<MenuCategoryInfo> rows;
    for (const BackToReadDataNode& node : found->second) {
        MenuCategoryInfo row{.name = "BackToRead", .titleKey = node.headerKey, .minimum = 0};
        for (const std::string& id : node.recommendations)
            if (const GameBook* const book = books.TryGetBook(id);
                id != openBook && book && !books.IsBookHidden(*book) &&
                std::ranges::find(row.bookIds, id) == row.bookIds.end())
                row.bookIds.push_back(id);
        if (!row.bookIds.empty()) rows.push_back(std::move(row));
    }
    return rows;
}

}  // namespace

bool BackToReadWindow::TryOpen(std::function<void()> goToMenu) {
    const BooksService& books = BooksService::Get();
    if (!RemoteConfigProvider::IsEnabled(keys::EnableBackToRead)) return false;
    const GameController& chapter = GameController::Get();
    std::vector<MenuCategoryInfo> rows = FindRows(books, chapter.Book().Id());
    if (rows.empty()) return false;
    WindowsManager::OpenWindow<BackToReadWindow>({std::move(rows), chapter.Place(), std::move(goToMenu)}, "Book");
    return true;
}

void BackToReadWindow::OnCreated() {
    closeWithoutAnimation = true;
    quit->Tapped.Connect(this, &BackToReadWindow::Quit);
    EventsManager::Get().Subscribe<BookOpeningEvent>(this, [this](const BookOpeningEvent&) { Close(); });
}

void BackToReadWindow::HandleParameters() {
    const BooksService& books = BooksService::Get();
    AnalyticsSender::SendEvent(
        events::MessageShown("Leaving so soon?", analyticName, parameters.place, "back_to_read"));
    rows.Show(parameters.rows, [&](MenuCategory& row, const MenuCategoryInfo& info) {
        row.Setup(info, books,
                  [place = parameters.place + "/" + analyticName](const std::string& id, const std::string&) {
                      MenuController::OpenBookPreview(id, place);
                  });
    });
}

void BackToReadWindow::Quit() {
    onClosed = parameters.goToMenu;
    Close();
}

}  // namespace Quenvel
