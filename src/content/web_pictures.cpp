#include "content/web_pictures.h"

#include "core/network/file_image_utils.h"
#include "userdata/local_settings.h"

namespace Quenvel {

Task<HttpAnswer> Download(std::string address) {
    HttpRequest request{.url = address, .timeout = static_cast<double>(LocalSettings::RequestTimeout())};
    HttpAnswer answer = co_await Http::Get().Send(std::move(request));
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

Task<PicturePtr> DownloadSprite(std::string address) {
    Task<std::optional<std::string>> downloading = DownloadBytes(address);
    std::optional<std::string> bytes = co_await downloading;
    if (!bytes) co_return nullptr;
    const PictureSource source{address, [bytes = std::move(*bytes)] { return bytes; }};
    PicturePtr picture = LoadPicture(std::vector{source});
    picture->Prepare({400, 400});  // tells whether it is one
    co_await Until([&picture] { return picture->IsReady() || picture->HasFailed(); });
    co_return picture->HasFailed() ? nullptr : picture;
}

Task<PicturePtr> LoadKept(std::string root, std::string name, std::string address) {
    Task<bool> fetching = FileImageUtils::LoadImageToPrefs(std::move(address), root, name);
    const bool isThere = co_await fetching;
    co_return isThere ? FileImageUtils::LoadSprite(root, name) : nullptr;
}

}  // namespace Quenvel
