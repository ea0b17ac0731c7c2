#pragma once

#include "content/book_images_loader.h"
#include "content/bundles_loader.h"
#include "content/chapter_assets_loader.h"
#include "content/content_windows.h"
#include "core/services/game_services.h"
#include "engine/current.h"

namespace Quenvel {

// Loads the content of books: the catalog, chapters and covers. They share one loading window.
class BooksContentService : public GameService, public Current<BooksContentService> {
  public:
    using BooksPtr = std::shared_ptr<Books>;
    using Action = std::function<void()>;

    std::unique_ptr<ContentWindows> windows;  // optional: without it nothing is shown, and errors count as confirmed

    BundlesLoader bundlesLoader;
    BookImagesLoader bookImagesLoader{bundlesLoader};
    ChapterAssetsLoader chapterAssetsLoader{*this};

    // Loads the catalog with its covers. With `showLoading` the player sees the loading window, a warning if there is
    // no progress for some time, and an error message if the load fails; `onFailure` is called when the player has
    // confirmed it. Without `showLoading` it fails silently. Only one load can run at a time.
    struct BooksRequest {
        std::string place;
        bool showLoading = true;
        PicturePtr background;
    };
    void LoadBooksFromBundle(BooksRequest request, std::function<void(BooksPtr)> onSuccess, Action onFailure);
    bool IsLoading() const { return isLoading; }
    // Shows the loading window for a load that runs in the background, and calls `onLoaded` when it succeeds. Replaces
    // the callback of an earlier call.
    void AwaitBooks(std::function<void(BooksPtr)> onLoaded, const std::string& place);

    // Cancels the loading of the catalog and of chapters. No callbacks are called.
    void CancelLoading();

    void ShowBookLoadingWindow(const std::string& bookId, const std::string& reason, const std::string& place,
                               const std::string& bundleName);
    void CloseLoadingWindow(const std::string& reason);
    bool IsLoadingInForeground() const { return isLoading && isInForeground; }
    void ContinueInBackground();  // closes the loading window but not the load
    void OnLoadProgress(float share);
    void ShowErrorWindow(Action onConfirm);

  private:
    Task<bool> Start() override;
    void Dispose() override;
    Task<> LoadBooks(std::function<void(BooksPtr)> onSuccess, Action onFailure);
    Task<> WarnIfStalled(std::string place);
    void ShowLoadingWindow(const PicturePtr& background, const std::string& reason, const std::string& place,
                           const std::string& bookId = {}, const std::string& bundleName = {});

    bool isLoading = false;
    bool isInForeground = false;
    double lastProgressAt = 0;  // real time
    std::function<void(BooksPtr)> awaitingCallback;
    Task<> loading;
    Task<> warning;

    struct OpenWindow {
        std::string reason;
        std::string place;
    };
    std::optional<OpenWindow> openWindow;  // the loading window, if it is open
};

}  // namespace Quenvel
