#pragma once

#include "content/book_images_loader.h"
#include "content/bundles_loader.h"
#include "content/chapter_assets_loader.h"
#include "content/content_windows.h"
#include "core/services/game_services.h"

namespace Quenvel {

// The way to all content of books: the catalogue, chapters, covers. It has one loading window for all of them.
class BooksContentService : public GameService {
  public:
    using BooksPtr = std::shared_ptr<Books>;
    using Action = std::function<void()>;

    std::unique_ptr<ContentWindows> windows;  // without any, all goes on unseen, and an error is confirmed at once

    BundlesLoader bundlesLoader;
    BookImagesLoader bookImagesLoader{bundlesLoader};
    ChapterAssetsLoader chapterAssetsLoader{*this};

    // The catalogue with its covers, or a message to the player and then `onFault`; a load that the player doesn't see
    // fails without a word. One at a time. Whoever sees it is told when nothing comes for long, and it goes on.
    struct BooksRequest {
        std::string place;
        bool showLoading = true;
        PicturePtr background;
    };
    void LoadBooksFromBundle(BooksRequest request, std::function<void(BooksPtr)> onSuccess, Action onFault);
    bool IsLoading() const { return isLoading; }
    // Joins a load under way, now in front of the player. A later call takes the place of an earlier one.
    void AwaitBooks(std::function<void(BooksPtr)> onLoaded, const std::string& place);

    // Ends whatever is loaded in front of the player, and forgets who waits for it.
    void CancelLoading();

    void ShowBookLoadingWindow(const std::string& bookId, const std::string& reason, const std::string& place,
                               const std::string& bundleName);
    void CloseLoadingWindow(const std::string& reason);
    bool IsLoadingInFront() const { return isLoading && isInFront; }
    void ContinueInBackground();  // a load under way, where the player has something else to do
    void OnLoadProgress(float share);
    void ShowErrorWindow(Action onConfirm);

  private:
    Task<bool> Start() override;
    void Dispose() override;
    Task<> LoadBooks(std::function<void(BooksPtr)> onSuccess, Action onFault);
    Task<> TellOfSilence(std::string place);
    void ShowLoadingWindow(const PicturePtr& background, const std::string& reason, const std::string& place,
                           const std::string& bookId = {}, const std::string& bundleName = {});

    bool isLoading = false;
    bool isInFront = false;
    double newsAt = 0;  // real time
    std::function<void(BooksPtr)> awaitingCallback;
    Task<> loading;
    Task<> telling;

    struct Shown {
        std::string reason;
        std::string place;
    };
    std::optional<Shown> shown;  // the loading window
};

}  // namespace Quenvel
