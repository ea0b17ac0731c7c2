#include "content/books_content_service.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/content.h"
#include "content/bundles/asset_bundle_storage.h"
#include "content/content_address.h"
#include "content/sound_bundle_loader.h"
#include "core/network/connectivity_service.h"
#include "engine/text/strings.h"
#include "ui/sound/sound_manager.h"
#include "userdata/local_settings.h"

namespace Quenvel {

namespace {

const std::string catalogBundle = "catalogue";

// Returns the chapter's number, from 1, for reports; -1 if the name has none. Bundle names count from 0.
int ChapterNumber(std::string_view bundleName) {
    constexpr std::string_view separator = "_chapter_", digits = "0123456789";
    const std::size_t chapter = bundleName.rfind(separator);
    if (chapter != bundleName.npos)
        bundleName.remove_prefix(chapter + separator.size());  // the digits before it don't count
    bundleName.remove_prefix(std::min(bundleName.find_first_of(digits), bundleName.size()));
    return ParseInt(bundleName.substr(0, bundleName.find_first_not_of(digits))).value_or(-2) + 1;
}

}  // namespace

Task<bool> BooksContentService::Start() {
    SoundManager::Get().Player.clips = std::make_unique<SoundBundleLoader>();
    Run(AssetBundleStorage::Get().CleanUp(std::chrono::seconds(LocalSettings::ThisRun().clearCacheTime)));
    co_return true;
}

void BooksContentService::Dispose() {
    CancelLoading();
    openWindow.reset();
    // Otherwise pending sounds would outlive the bundles that they are loaded from.
    if (SoundManager* const sounds = SoundManager::Find()) sounds->Player.CancelPending(AudioChannel::Default);
}

void BooksContentService::LoadBooksFromBundle(BooksRequest request, std::function<void(BooksPtr)> onSuccess,
                                              Action onFailure) {
    isLoading = true;
    isInForeground = request.showLoading;
    if (isInForeground) ShowLoadingWindow(request.background, "catalogue", request.place);
    loading = LoadBooks(std::move(onSuccess), std::move(onFailure));
    warning = WarnIfStalled(request.place);
}

Task<> BooksContentService::WarnIfStalled(std::string place) {
    constexpr double timeout = 9;  // real seconds without progress
    for (lastProgressAt = FrameLoop::Get().RealTime(); IsLoadingInForeground(); co_await NextFrame()) {
        if (FrameLoop::Get().RealTime() < lastProgressAt + timeout) continue;
        const Promise<bool> confirmed;
        ConnectivityService::ShowNetworkErrorWindow([confirmed] { confirmed.Set(true); }, place);
        co_await confirmed;
        lastProgressAt = FrameLoop::Get().RealTime();
    }
}

Task<> BooksContentService::LoadBooks(std::function<void(BooksPtr)> onSuccess, Action onFailure) {
    AssetBundleStorage& storage = AssetBundleStorage::Get();
    Logger::Log(*this, "Loading the catalog from {}", ContentFolder());
    bookImagesLoader.PrepareBookImages();
    Task<AssetBundlePtr> opening =
        storage.Load(catalogBundle, ContentFolder(), [this](float share) { OnLoadProgress(share); });
    const AssetBundlePtr bundle = co_await opening;
    const BooksPtr books = bundle ? bundle->Load<Books>() : nullptr;
    storage.Unload(catalogBundle);
    if (!books) {
        // The reason why a bundle is not available has already been logged.
        Logger::LogError(*this, "The catalog can't be loaded: {}",
                         bundle ? "its bundle contains no valid list of books" : "its bundle is not available");
        isLoading = false;
        LocalSettings::ThisRun().loadBooksBundleFailed = true;
        if (!isInForeground) co_return;  // it is loaded again when the player needs it
        CloseLoadingWindow("error");
        ShowErrorWindow(std::move(onFailure));
        co_return;
    }
    co_await bookImagesLoader.ApplyNewBookImages(books);
    isLoading = false;
    if (isInForeground) CloseLoadingWindow("catalogue");  // otherwise an open window belongs to a chapter
    if (const auto callback = std::exchange(awaitingCallback, nullptr)) callback(books);
    onSuccess(books);
}

void BooksContentService::AwaitBooks(std::function<void(BooksPtr)> onLoaded, const std::string& place) {
    awaitingCallback = std::move(onLoaded);
    if (!openWindow) ShowLoadingWindow(nullptr, "catalogue", place);
    if (!std::exchange(isInForeground, true)) warning = WarnIfStalled(place);
}

void BooksContentService::ContinueInBackground() {
    isInForeground = false;
    CloseLoadingWindow("silent");
}

void BooksContentService::CancelLoading() {
    loading.Cancel();
    isLoading = false;
    awaitingCallback = nullptr;
    chapterAssetsLoader.Cancel();
}

void BooksContentService::ShowLoadingWindow(const PicturePtr& background, const std::string& reason,
                                            const std::string& place, const std::string& bookId,
                                            const std::string& bundleName) {
    if (!openWindow) {
        openWindow = OpenWindow{reason, place};
        if (windows) {
            windows->OpenLoading(place);
            windows->HomePressed.DisconnectAll();
            windows->HomePressed.Connect(this, [this] {
                CancelLoading();
                CloseLoadingWindow("home");
            });
        }
        AnalyticsSender::SendEvent(events::Loader2("started", reason, place, bookId, ChapterNumber(bundleName)));
    }
    if (windows) windows->SetBackground(background);
}

void BooksContentService::ShowBookLoadingWindow(const std::string& bookId, const std::string& reason,
                                                const std::string& place, const std::string& bundleName) {
    ShowLoadingWindow(nullptr, reason, place, bookId, bundleName);
    if (windows) windows->SetBook(bookId);
}

void BooksContentService::CloseLoadingWindow(const std::string& reason) {
    const std::optional<OpenWindow> closed = std::exchange(openWindow, std::nullopt);
    if (!closed) return;
    AnalyticsSender::SendEvent(events::Loader2(reason, closed->reason, closed->place, "", -1));
    if (windows) windows->CloseLoading();
}

void BooksContentService::OnLoadProgress(float share) {
    lastProgressAt = FrameLoop::Get().RealTime();
    if (openWindow && windows) windows->SetProgress(share);
}

void BooksContentService::ShowErrorWindow(Action onConfirm) {
    if (windows)
        windows->ShowError(std::move(onConfirm));
    else if (onConfirm)
        onConfirm();
}

}  // namespace Quenvel
