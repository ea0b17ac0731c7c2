#pragma once

#include "books/records/book_chapter.h"
#include "engine/events/signal.h"
#include "engine/loop/task.h"

namespace Quenvel {

class BooksContentService;

// Loads a chapter with its heroes, backgrounds and items. If that fails, the player sees a message and returns to the
// menu.
class ChapterAssetsLoader {
  public:
    explicit ChapterAssetsLoader(BooksContentService& content) : content(content) {}

    struct ChapterRequest {
        std::string bookId;
        std::string bundleName;
        std::string place;
        bool isBookNew = false;  // opens the chapter before all of its heroes are loaded
        bool inBackground = false;
    };
    using Callback = std::function<void(std::shared_ptr<BookChapter>)>;
    void LoadChapter(ChapterRequest request, Callback onSuccess);
    // Loads the next chapter while the player reads the current one. `LoadChapter` waits for it if it is called with
    // the same chapter, and cancels it otherwise. Failures are ignored: `LoadChapter` loads what is missing.
    void PreloadNextChapter(const std::string& bundleName);

    // Whether `LoadChapter` hasn't finished yet. Preloading doesn't count.
    bool IsLoading() const { return isLoading; }
    // Waits until `LoadChapter` has finished. Returns false if it failed or was cancelled; the player then returns to
    // the menu.
    Task<bool> WaitUntilLoaded();
    Signal<> ChapterAssetsLoaded;

    void Cancel();  // also cancels preloading

  private:
    Task<> Load(ChapterRequest request, Callback onSuccess);
    Task<std::shared_ptr<BookChapter>> LoadWithDependencies(std::string bundleName, bool isBookNew);
    void Fail();
    Task<> ReturnToMenu();
    void CloseWindow(const std::string& reason);

    BooksContentService& content;
    bool isLoading = false;
    bool wasCancelled = false;
    Task<> loading;
    std::string preloadedBundle;
    Task<std::shared_ptr<BookChapter>> preloading;
    Task<> returning;
};

}  // namespace Quenvel
