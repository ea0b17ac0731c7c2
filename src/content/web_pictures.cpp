#include "content/web_pictures.h"

#include "content/bundles/manifest.h"
#include "core/network/file_image_utils.h"
#include "engine/loop/jobs.h"
#include "engine/render/untrusted_pictures.h"
#include "userdata/local_settings.h"

namespace Quenvel {

Task<HttpAnswer> Download(std::string address, std::function<void(double share)> progress) {
    constexpr double silence = 10;  // real seconds
    double share = 0;
    bool hasNews = false;
    const auto hear = [&](double now) {
        hasNews = true;
        if (now <= share) return;  // one that began later
        share = now;
        if (progress) progress(now);
    };
    std::vector<Task<HttpAnswer>> asked;
    const auto answered = [&asked] { return std::ranges::find_if(asked, &Task<HttpAnswer>::IsDone); };
    while (answered() == asked.end()) {
        const auto timeout = static_cast<double>(LocalSettings::RequestTimeout());
        if (!std::exchange(hasNews, false))
            asked.push_back(Http::Get().Send({.url = address, .timeout = timeout, .progress = hear}));
        const double end = FrameLoop::Get().RealTime() + silence;
        co_await Until([&] { return answered() != asked.end() || FrameLoop::Get().RealTime() >= end; });
    }
    HttpAnswer answer = answered()->Take();
    if (answer.IsGood()) co_return answer;
    using enum HttpAnswer::Failure;
    const bool isOffline = answer.failure == Resolve || answer.failure == Connect || answer.failure == TimeOut;
    spdlog::log(isOffline || answer.status == 404 ? spdlog::level::warn : spdlog::level::err, "Cannot download {}: {}",
                address, answer.error);
    co_return answer;
}

Task<std::optional<std::string>> DownloadBytes(std::string address) {
    HttpAnswer answer = co_await Download(std::move(address));
    co_return answer.IsGood() ? std::optional(std::move(answer.body)) : std::nullopt;
}

namespace {

// An address may give another picture later.
Task<PicturePtr> Decode(std::string address, std::optional<std::string> bytes) {
    if (!bytes) co_return nullptr;
    const auto content = std::make_shared<const std::string>(std::move(*bytes));
    const std::string hash = co_await RunJob<std::string>([content] { return ContentHash(*content); });
    PicturePtr picture = LoadDownload(address, {{address + "|" + hash, [content] { return *content; }}});
    picture->Prepare({400, 400});  // tells whether it is one
    co_await Until([&picture] { return picture->IsReady() || picture->HasFailed(); });
    co_return picture->HasFailed() ? nullptr : picture;
}

}  // namespace

Task<PicturePtr> DownloadSprite(std::string address) {
    std::optional<std::string> bytes = co_await DownloadBytes(address);
    co_return co_await Decode(std::move(address), std::move(bytes));
}

Task<PicturePtr> LoadKept(std::string root, std::string name, std::string address, bool* isMissing) {
    if (co_await FileImageUtils::LoadImageToPrefs(address, root, name)) {
        std::optional<std::string> bytes = co_await FileImageUtils::ReadText(root, name);
        if (PicturePtr picture = co_await Decode(address, std::move(bytes))) co_return picture;
        FileImageUtils::Remove(root + "/" + name);  // damaged on the device
    }
    HttpAnswer answer = co_await Download(address);  // a full device keeps nothing
    if (isMissing) *isMissing = answer.status == 404;
    co_return co_await Decode(std::move(address),
                              answer.IsGood() ? std::optional(std::move(answer.body)) : std::nullopt);
}

}  // namespace Quenvel
