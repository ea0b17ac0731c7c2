#pragma once

#include "books/records/book_chapter.h"
#include "engine/events/signal.h"
#include "engine/loop/task.h"

namespace Quenvel {

class BooksContentService;

// Brings a chapter with its heroes, places and things, and the next one while a chapter is read. When that fails the
// player is told and gets back to the menu.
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
    // A chapter that is asked for meanwhile waits for it.
    void PreloadNextChapter(const std::string& bundleName);

    // Whether the chapter that was asked for still lacks something. A chapter that comes ahead of time doesn't count.
    bool IsLoading() const { return isLoading; }
    Signal<> ChapterAssetsLoaded;

    void Cancel();

  private:
    Task<> Load(ChapterRequest request, Callback onSuccess);
    Task<> Preload(std::string bundleName);
    Task<std::shared_ptr<BookChapter>> LoadWithDependencies(std::string bundleName, bool isBookNew);
    void Fail();
    Task<> ReturnToMenu();
    void CloseWindow(const std::string& reason);

    BooksContentService& content;
    bool isLoading = false;
    Task<> loading;
    Task<> preloading;
    Task<> returning;
};

}  // namespace Quenvel
