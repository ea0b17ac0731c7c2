#include "content/downloads.h"

#include "content/bundles/manifest.h"
#include "content/file_image_utils.h"
#include "engine/loop/jobs.h"
#include "engine/render/untrusted_pictures.h"
#include "userdata/local_settings.h"

namespace Quenvel {

Task<HttpResponse> Download(std::string address, std::function<void(double share)> progress) {
    const auto now = [] { return FrameLoop::Get().RealTime(); };
    const auto timeout = static_cast<double>(LocalSettings::RequestTimeout());
    const double end = now() + timeout;  // stalled requests aren't repeated after that
    constexpr double stallTimeout = 10;
    double stalledAt = 0;  // if no data arrives until then
    double share = 0;
    const auto onProgress = [&](double newShare) {
        stalledAt = now() + stallTimeout;
        if (newShare <= share) return;  // from a request that started later
        share = newShare;
        if (progress) progress(newShare);
    };
    std::vector<Task<HttpResponse>> requests;
    const auto send = [&] {
        stalledAt = now() + stallTimeout;
        requests.push_back(Http::Get().Send({.url = address, .timeout = timeout, .progress = onProgress}));
    };
    const auto finished = [&requests] { return std::ranges::find_if(requests, &Task<HttpResponse>::IsDone); };
    using enum HttpResponse::Failure;
    HttpResponse response;
    int retries = 2;  // of lost connections
    send();
    while (response.status == 0 && !requests.empty()) {
        co_await Until([&] { return finished() != requests.end() || (now() >= stalledAt && now() < end); });
        const auto request = finished();
        if (request == requests.end()) {
            send();
            continue;
        }
        response = request->Take();
        requests.erase(request);
        if (response.failure == Interrupted && retries-- > 0) send();
    }
    if (response.IsSuccess()) co_return response;
    const bool isOffline = response.failure == Resolve || response.failure == Connect || response.failure == Timeout;
    spdlog::log(isOffline || response.status == 404 ? spdlog::level::warn : spdlog::level::err,
                "Cannot download {}: {}", address, response.error);
    co_return response;
}

namespace {

std::optional<std::string> BodyOf(HttpResponse response) {
    return response.IsSuccess() ? std::optional(std::move(response.body)) : std::nullopt;
}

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
    HttpResponse response = co_await Download(address);
    co_return co_await Decode(std::move(address), BodyOf(std::move(response)));
}

Task<PicturePtr> LoadCachedPicture(std::string root, std::string name, std::string address, bool* isMissing) {
    if (co_await FileImageUtils::LoadImageToPrefs(address, root, name)) {
        std::optional<std::string> bytes = co_await FileImageUtils::ReadText(root, name);
        if (PicturePtr picture = co_await Decode(address, std::move(bytes))) co_return picture;
        FileImageUtils::Remove(root + "/" + name);  // the file is damaged
    }
    HttpResponse response = co_await Download(address);  // the device may be full, so don't store it
    if (isMissing) *isMissing = response.status == 404;
    co_return co_await Decode(std::move(address), BodyOf(std::move(response)));
}

}  // namespace Quenvel
