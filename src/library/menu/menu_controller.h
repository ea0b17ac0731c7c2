#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/scene/scene.h"
#include "library/books_service.h"

namespace Quenvel {

// Runs the main menu: shows the library, or goes straight back into a book, and opens books on request.
class MenuController : public Component {
  public:
    // False for an unknown book, or while a preview is open: nothing happens. `onClosed` is called when it closes.
    static bool OpenBookPreview(const std::string& bookId, const std::string& source,
                                std::function<void()> onClosed = {});
    // False when the catalogue lacks the book.
    static bool OpenBook(const std::string& bookId, const std::string& place);
    static void ReadBook(GameBook& book, const std::string& place);

  private:
    void OnCreated() override;
    void OnStarted() override;
    void LoadBooks();
    void OnBooksReady();
    static GameBook* ChooseLastReadBook(const BooksService& books);
    Task<> ShowWhatWaitsAfterThisFrame();
    void ShowWhatWaits();

    bool isOpen = false;
    bool isInChats = false;  // whose player went there before the books came
    Task<> waiting;
};

std::unique_ptr<SceneObject> MakeMenuScene();

}  // namespace Quenvel
