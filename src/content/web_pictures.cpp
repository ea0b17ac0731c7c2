#include "content/web_pictures.h"

#include "content/bundles/manifest.h"
#include "core/network/file_image_utils.h"
#include "engine/loop/jobs.h"
#include "engine/render/untrusted_pictures.h"
#include "userdata/local_settings.h"

namespace Quenvel {

Task<HttpResponse> Download(std::string address, std::function<void(double share)> progress) {
    constexpr double stallTimeout = 10;  // real seconds
    double share = 0;
    bool hasProgress = false;
    const auto onProgress = [&](double newShare) {
        hasProgress = true;
        if (newShare <= share) return;  // from a request that started later
        share = newShare;
        if (progress) progress(newShare);
    };
    std::vector<Task<HttpResponse>> requests;
    const auto answered = [&requests] { return std::ranges::find_if(requests, &Task<HttpResponse>::IsDone); };
    while (answered() == requests.end()) {
        const auto timeout = static_cast<double>(LocalSettings::RequestTimeout());
        if (!std::exchange(hasProgress, false))
            requests.push_back(Http::Get().Send({.url = address, .timeout = timeout, .progress = onProgress}));
        const double deadline = FrameLoop::Get().RealTime() + stallTimeout;
        co_await Until([&] { return answered() != requests.end() || FrameLoop::Get().RealTime() >= deadline; });
    }
    HttpResponse answer = answered()->Take();
    if (answer.IsSuccess()) co_return answer;
    using enum HttpResponse::Failure;
    const bool isOffline = answer.failure == Resolve || answer.failure == Connect || answer.failure == TimeOut;
    spdlog::log(isOffline || answer.status == 404 ? spdlog::level::warn : spdlog::level::err, "Cannot download {}: {}",
                address, answer.error);
    co_return answer;
}

Task<std::optional<std::string>> DownloadBytes(std::string address) {
    HttpResponse answer = co_await Download(std::move(address));
    co_return answer.IsSuccess() ? std::optional(std::move(answer.body)) : std::nullopt;
}

namespace {

// The picture's key contains a hash of its bytes, because another picture may later have the same URL.
Task<PicturePtr> Decode(std::string address, std::optional<std::string> bytes) {
    if (!bytes) co_return nullptr;
    const auto content = std::make_shared<const std::string>(std::move(*bytes));
    const std::string hash = co_await RunJob<std::string>([content] { return ContentHash(*content); });
    PicturePtr picture = LoadDownloadedPicture(address, {{address + "|" + hash, [content] { return *content; }}});
    picture->Prepare({400, 400});  // decoding shows whether it is a picture
    co_await Until([&picture] { return picture->IsReady() || picture->HasFailed(); });
    co_return picture->HasFailed() ? nullptr : picture;
}

}  // namespace

Task<PicturePtr> DownloadSprite(std::string address) {
    std::optional<std::string> bytes = co_await DownloadBytes(address);
    co_return co_await Decode(std::move(address), std::move(bytes));
}

Task<PicturePtr> LoadCachedPicture(std::string root, std::string name, std::string address, bool* isMissing) {
    if (co_await FileImageUtils::LoadImageToPrefs(address, root, name)) {
        std::optional<std::string> bytes = co_await FileImageUtils::ReadText(root, name);
        if (PicturePtr picture = co_await Decode(address, std::move(bytes))) co_return picture;
        FileImageUtils::Remove(root + "/" + name);  // the file is damaged
    }
    HttpResponse answer = co_await Download(address);  // the device may be full, so don't store it
    if (isMissing) *isMissing = answer.status == 404;
    co_return co_await Decode(std::move(address),
                              answer.IsSuccess() ? std::optional(std::move(answer.body)) : std::nullopt);
}

}  // namespace Quenvel
