#include "content/chapter_assets_loader.h"

#include "content/books_content_service.h"
#include "content/bundles/asset_bundle_storage.h"
#include "content/content_address.h"
#include "core/scenes/scenes_service.h"

namespace Quenvel {

namespace {

LoadProgress ReportTo(BooksContentService& content) {
    return [&content](float share) { content.OnLoadProgress(share); };
}

}  // namespace

void ChapterAssetsLoader::LoadChapter(ChapterRequest request, Callback onSuccess) {
    // Done first: otherwise the new load would join requests of the old ones, which may hang.
    loading.Cancel();
    if (preloadedBundle != request.bundleName) preloading.Cancel();
    if (!request.inBackground) {
        content.ShowBookLoadingWindow(request.bookId, "chapter", request.place, request.bundleName);
        content.OnLoadProgress(0);
    }
    isLoading = true;
    wasCancelled = false;
    loading = Load(std::move(request), std::move(onSuccess));
}

void ChapterAssetsLoader::PreloadNextChapter(const std::string& bundleName) {
    preloading.Cancel();
    preloadedBundle = bundleName;
    preloading = LoadWithDependencies(bundleName, false);
}

Task<bool> ChapterAssetsLoader::WaitUntilLoaded() {
    co_await Until([this] { return !isLoading; });
    co_return !wasCancelled;
}

void ChapterAssetsLoader::Cancel() {
    loading.Cancel();
    preloading.Cancel();
    wasCancelled |= isLoading;
    isLoading = false;
}

Task<> ChapterAssetsLoader::Load(ChapterRequest request, Callback onSuccess) {
    co_await Until([this] { return preloading.IsDone(); });
    const std::shared_ptr<BookChapter> chapter = co_await LoadWithDependencies(request.bundleName, request.isBookNew);
    if (!chapter) {
        Fail();
        co_return;
    }
    if (request.isBookNew) {
        if (onSuccess) onSuccess(chapter);
        Task<bool> rest =
            AssetBundleStorage::Get().LoadGroup(GetAllDependencies(*chapter), ContentFolder(), ReportTo(content));
        if (!co_await rest) {
            Fail();
            co_return;
        }
        if (!ScenesService::IsMenuSceneActive()) CloseWindow("finished");
    }
    isLoading = false;
    ChapterAssetsLoaded.Raise();
    if (!request.isBookNew && onSuccess) onSuccess(chapter);
}

// Returns nullptr if anything can't be loaded.
Task<std::shared_ptr<BookChapter>> ChapterAssetsLoader::LoadWithDependencies(std::string bundleName, bool isBookNew) {
    AssetBundleStorage& storage = AssetBundleStorage::Get();
    const bool wasOpen = storage.Find(bundleName) != nullptr;
    Task<AssetBundlePtr> opening =
        storage.Load(bundleName, ContentFolder(), [this](float) { content.OnLoadProgress(0.2f); });
    const AssetBundlePtr bundle = co_await opening;
    std::shared_ptr<BookChapter> chapter = bundle ? bundle->Load<BookChapter>() : nullptr;
    if (!chapter) co_return nullptr;
    std::vector<std::string> needed = GetAllDependencies(*chapter);
    if (isBookNew) {
        needed = {chapter->backgroundBundle, GetMainHeroBundleName(*chapter)};
        std::erase(needed, "");
    }
    if (co_await storage.LoadGroup(std::move(needed), ContentFolder(), ReportTo(content))) co_return chapter;
    if (!wasOpen) storage.Unload(bundleName);
    co_return nullptr;
}

void ChapterAssetsLoader::Fail() {
    Cancel();
    content.ShowErrorWindow([this] { returning = ReturnToMenu(); });
}

Task<> ChapterAssetsLoader::ReturnToMenu() {
    CloseWindow("error");
    co_await Until([this] { return !content.IsLoading(); });
    ScenesService::Get().LoadMenuScene();
}

// The loading window stays open if the catalog needs it now.
void ChapterAssetsLoader::CloseWindow(const std::string& reason) {
    if (!content.IsLoadingInForeground()) content.CloseLoadingWindow(reason);
}

}  // namespace Quenvel
