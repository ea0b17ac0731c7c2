#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/scene/scene.h"
#include "library/books_service.h"

namespace Quenvel {

// Runs the main menu: shows the library, or returns directly to a book, and opens books on request.
class MenuController : public Component {
  public:
    // Returns false and does nothing if the book is unknown or a preview is already the top window. `onClosed` is
    // called when the preview closes.
    static bool OpenBookPreview(const std::string& bookId, const std::string& source,
                                std::function<void()> onClosed = {});
    // Returns false if the catalog doesn't have the book.
    static bool OpenBook(const std::string& bookId, const std::string& place);
    static void ReadBook(GameBook& book, const std::string& place);

  private:
    void OnCreated() override;
    void OnStarted() override;
    void LoadBooks();
    void OnBooksReady();
    static GameBook* ChooseLastReadBook(const BooksService& books);
    Task<> ShowPendingWindows();

    bool isOpen = false;
    bool isInChats = false;  // the player opened the chats before the catalog was loaded
};

std::unique_ptr<SceneObject> MakeMenuScene();

}  // namespace Quenvel
