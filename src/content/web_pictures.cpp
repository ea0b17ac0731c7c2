#include "content/web_pictures.h"

#include "content/bundles/manifest.h"
#include "core/network/file_image_utils.h"
#include "engine/render/drawing_apart.h"
#include "userdata/local_settings.h"

namespace Quenvel {

Task<HttpAnswer> Download(std::string address) {
    HttpRequest request{.url = address, .timeout = static_cast<double>(LocalSettings::RequestTimeout())};
    Task<HttpAnswer> sending = Http::Get().Send(std::move(request));
    HttpAnswer answer = co_await sending;
    if (answer.IsGood()) co_return answer;
    using enum HttpAnswer::Failure;
    const bool isOffline = answer.failure == Resolve || answer.failure == Connect || answer.failure == TimeOut;
    spdlog::log(isOffline || answer.status == 404 ? spdlog::level::warn : spdlog::level::err, "Cannot download {}: {}",
                address, answer.error);
    co_return answer;
}

Task<std::optional<std::string>> DownloadBytes(std::string address) {
    Task<HttpAnswer> downloading = Download(std::move(address));
    HttpAnswer answer = co_await downloading;
    co_return answer.IsGood() ? std::optional(std::move(answer.body)) : std::nullopt;
}

namespace {

// An address may give another picture later.
Task<PicturePtr> Decode(std::string address, std::optional<std::string> bytes) {
    if (!bytes) co_return nullptr;
    const std::string key = fmt::format("{}|{}", address, ContentHash(*bytes));
    const PictureSource source{key, [bytes = std::move(*bytes)] { return bytes; }};
    PicturePtr picture = LoadDownload(address, {source});
    picture->Prepare({400, 400});  // tells whether it is one
    co_await Until([&picture] { return picture->IsReady() || picture->HasFailed(); });
    co_return picture->HasFailed() ? nullptr : picture;
}

}  // namespace

Task<PicturePtr> DownloadSprite(std::string address) {
    Task<std::optional<std::string>> downloading = DownloadBytes(address);
    std::optional<std::string> bytes = co_await downloading;
    Task<PicturePtr> decoding = Decode(std::move(address), std::move(bytes));
    co_return co_await decoding;
}

Task<PicturePtr> LoadKept(std::string root, std::string name, std::string address, bool* isMissing) {
    Task<bool> fetching = FileImageUtils::LoadImageToPrefs(address, root, name);
    if (co_await fetching) {
        Task<std::optional<std::string>> reading = FileImageUtils::ReadText(root, name);
        std::optional<std::string> bytes = co_await reading;
        Task<PicturePtr> decoding = Decode(address, std::move(bytes));
        if (PicturePtr picture = co_await decoding) co_return picture;
        FileImageUtils::Remove(root + "/" + name);  // damaged on the device
    }
    Task<HttpAnswer> downloading = Download(address);  // a full device keeps nothing
    HttpAnswer answer = co_await downloading;
    if (isMissing) *isMissing = answer.status == 404;
    Task<PicturePtr> decoding =
        Decode(std::move(address), answer.IsGood() ? std::optional(std::move(answer.body)) : std::nullopt);
    co_return co_await decoding;
}

}  // namespace Quenvel
