#include "content/file_image_utils.h"

#include <spdlog/spdlog.h>

#include "content/downloads.h"
#include "core/game.h"
#include "engine/loop/jobs.h"
#include "engine/render/untrusted_pictures.h"
#include "engine/storage/file_cache.h"
#include "engine/text/strings.h"
#include "platform/folders.h"

namespace Quenvel {

namespace {

struct Downloads : Singleton<Downloads> {
    FileCache files{Folders::Get().device / "files"};
};
const FileCache& Files() { return Downloads::Get().files; }

Task<std::optional<std::string>> DownloadBody(std::string url) {
    HttpResponse response = co_await Download(std::move(url));
    co_return response.IsSuccess() ? std::optional(std::move(response.body)) : std::nullopt;
}

Task<std::optional<std::string>> DownloadPicture(std::string url) {
    std::optional<std::string> bytes = co_await DownloadBody(url);
    if (!bytes) co_return std::nullopt;
    const auto content = std::make_shared<const std::string>(std::move(*bytes));
    // The hash makes the key unique, so that no cached picture of an earlier download is used.
    const std::string hash = co_await RunJob<std::string>([content] { return Sha256(*content); });
    const PicturePtr picture =
        LoadDownloadedPicture(url, {{.key = url + "|" + hash, .read = [content] { return *content; }}});
    picture->Prepare({64, 64});
    co_await Until([&picture] { return picture->IsReady() || picture->HasFailed(); });
    if (!picture->HasFailed()) co_return *content;
    spdlog::error("{} isn't a picture", url);
    co_return std::nullopt;
}

}  // namespace

Task<bool> FileImageUtils::LoadImageToPrefs(std::string url, std::string root, std::string name) {
    const auto download = [url = std::move(url)] { return DownloadPicture(url); };
    co_return (co_await Downloads::Get().files.Fetch(root + "/" + name, download)).has_value();
}

Task<bool> FileImageUtils::DownloadTextToFileAsync(std::string url, std::string root, std::string name) {
    const auto download = [url = std::move(url)] { return DownloadBody(url); };
    co_return (co_await Downloads::Get().files.Refresh(root + "/" + name, download)).has_value();
}

Task<std::optional<std::string>> FileImageUtils::ReadText(std::string root, std::string name) {
    return Files().Read(root + "/" + name);
}

void FileImageUtils::Remove(const std::string& root) { Downloads::Get().files.Remove(root); }

}  // namespace Quenvel
