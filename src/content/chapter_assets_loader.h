#pragma once

#include "books/records/book_chapter.h"
#include "engine/events/signal.h"
#include "engine/loop/task.h"

namespace Quenvel {

class BooksContentService;

// Brings a chapter with its heroes, places and things. When that fails the player is told and gets back to the menu.
class ChapterAssetsLoader {
  public:
    explicit ChapterAssetsLoader(BooksContentService& itsContent) : content(itsContent) {}

    struct ChapterRequest {
        std::string bookId;
        std::string bundleName;
        std::string place;
        bool isBookNew = false;  // then the chapter opens before all of its heroes are there
        bool inBackground = false;
    };
    using Callback = std::function<void(std::shared_ptr<BookChapter>)>;
    void LoadChapter(ChapterRequest request, Callback onSuccess);
    // While another one is read. When it is asked for meanwhile, that load waits for this one; any other chapter ends
    // it. It fails without a word: whoever opens the chapter fetches what is missing.
    void PreloadNextChapter(const std::string& bundleName);

    // Whether the chapter that was asked for still lacks something. A chapter that comes ahead of time doesn't count.
    bool IsLoading() const { return isLoading; }
    // Ends when it lacks nothing more. False: its load failed or was given up, and the player is on the way to the
    // menu.
    Task<bool> AllLoaded();
    Signal<> ChapterAssetsLoaded;

    void Cancel();  // what comes ahead of time as well

  private:
    Task<> Load(ChapterRequest request, Callback onSuccess);
    Task<std::shared_ptr<BookChapter>> LoadWithDependencies(std::string bundleName, bool isBookNew);
    void Fail();
    Task<> ReturnToMenu();
    void CloseWindow(const std::string& reason);

    BooksContentService& content;
    bool isLoading = false;
    bool wasGivenUp = false;
    Task<> loading;
    std::string preloaded;
    Task<std::shared_ptr<BookChapter>> preloading;
    Task<> returning;
};

}  // namespace Quenvel
