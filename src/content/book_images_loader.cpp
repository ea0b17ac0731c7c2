#include "content/book_images_loader.h"

#include "content/bundles/asset_bundle_storage.h"
#include "content/content_address.h"
#include "content/downloads.h"
#include "core/config/remote_config_provider.h"
#include "core/game_config.h"
#include "engine/text/strings.h"
#include "ui/localization/localization.h"

namespace Quenvel {

namespace {

constexpr std::string_view defaultLanguage = "en";
constexpr double coversTimeout = 0.5;  // seconds that the catalog waits for its covers

std::string LanguageCode() { return ToLower(Localization::Current().code); }

// Returns the names of the pictures that replace a book's menu cover and preview, in this order. Usually empty.
std::vector<std::string> AlternativeCovers(const std::string& bookId) {
    using Covers = std::map<std::string, std::vector<std::string>>;
    if (!RemoteConfigProvider::IsEnabled(keys::EnableAlternativeBookCovers)) return {};
    return RemoteConfigProvider::GetOrDefault<Covers>(keys::AlternativeBookCoversData)[bookId];
}

std::string PreviewBundleName(const std::string& bookId, const std::vector<LocalizedText>& localizedBundles) {
    const std::string language = LanguageCode();
    if (language != defaultLanguage && RemoteConfigProvider::IsEnabled(keys::EnableBookImagesLocalization))
        if (const LocalizedText* const localized = FindLocalized(localizedBundles, language)) return localized->text;
    return bookId + "_preview";
}

}  // namespace

void BookImagesLoader::LoadBookImages() {
    const std::string language = LanguageCode();
    requestedTable = language == defaultLanguage ? defaultTable : fmt::format("{}_{}", defaultTable, language);
    LoadTable(requestedTable);
}

void BookImagesLoader::PrepareBookImages() {
    images = nullptr;  // a later catalog may have new books
    LoadTable(defaultTable);
}

void BookImagesLoader::LoadTable(const std::string& table) {
    areCoversLate = !bundles.Load<BookImages>(
        table, [this, table](const std::shared_ptr<BookImages>& covers) { OnTableLoaded(table, covers); },
        [this] { areCoversLate = true; });
}

void BookImagesLoader::OnTableLoaded(const std::string& table, std::shared_ptr<BookImages> covers) {
    images = std::move(covers);
    if (table != requestedTable && shownTable == requestedTable) return;  // outdated
    shownTable = table;
    for (const BookImage& cover : images->images) MenuImageLoaded.Raise(cover.bookId, cover.sprite);
}

Task<> BookImagesLoader::ApplyNewBookImages(std::shared_ptr<Books> books) {
    const double deadline = FrameLoop::Get().RealTime() + coversTimeout;
    co_await Until([this, deadline] { return images || areCoversLate || FrameLoop::Get().RealTime() >= deadline; });
    if (!images) co_return;
    for (const BookImage& cover : images->images) {
        const auto book = std::ranges::find(books->newBooks, cover.bookId, &Book::id);
        if (book != books->newBooks.end()) book->menuImage = cover.sprite;
    }
}

Task<> BookImagesLoader::PreparePreview(std::string bookId) {
    if (!bookId.empty()) co_await AssetBundleStorage::Get().Load(PreviewBundleName(bookId, {}), ContentFolder());
}

Task<PicturePtr> BookImagesLoader::LoadCover(std::string bookId, std::vector<LocalizedText> localizedBundles) {
    if (const std::vector<std::string> names = AlternativeCovers(bookId); names.size() > 1) {
        Task<PicturePtr> loading =
            DownloadSprite(ContentAddress(Config<StorageConfig>().alternativeCoversFolder, names[1]));
        if (PicturePtr alternative = co_await loading) co_return alternative;
    }
    const Promise<PicturePtr> preview;
    bundles.Load<BookImage>(PreviewBundleName(bookId, localizedBundles),
                            [preview](const std::shared_ptr<BookImage>& image) { preview.Set(image->sprite); });
    PicturePtr picture = co_await preview;
    co_return picture;
}

}  // namespace Quenvel
