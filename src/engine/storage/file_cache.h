#pragma once

#include <chrono>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/loop/shared.h"
#include "engine/storage/limited_folder.h"

namespace Quenvel {

// A folder of files that can be downloaded or created again, such as prepared pictures. Nothing here throws: failures
// are logged. Files are complete even if the process is killed while it writes them.
// Names may be untrusted and may contain folders ("ann/photo.png"). A name that would leave the folder is treated like
// a file that isn't available.
// The cache takes at most half of the space that the disk has for it. Above this or its size limit, the least recently
// used files are removed, but none that were used since the program started. If those fill the cache, nothing more is
// stored.
//     const std::optional<std::filesystem::path> photo = co_await cache.Fetch(name, [url] { return Download(url); });
class FileCache {
  public:
    // Returns the content of the file. On failure, it returns nullopt or throws. It must validate the content, because
    // the cache doesn't.
    using Download = std::function<Task<std::optional<std::string>>()>;

    explicit FileCache(std::filesystem::path in, std::uintmax_t limit = 256 << 20)
        : folder(std::make_shared<LimitedFolder>(std::move(in), limit)) {}

    // Returns the path of a cached file, or nullopt. Counts as a use of the file.
    std::optional<std::filesystem::path> Find(std::string_view name) const;
    Task<std::optional<std::string>> Read(std::string name) const;
    Task<bool> Write(std::string name, std::string content);
    // Removes a file, or a folder with its contents.
    void Remove(std::string_view name);

    // Returns the path of the file, after downloading it if necessary. Callers that ask for the same file share one
    // download, which continues even if nobody waits for it any more.
    Task<std::optional<std::filesystem::path>> Fetch(std::string name, Download download);
    // Always downloads the file. On failure, keeps the old file and returns nullopt.
    Task<std::optional<std::filesystem::path>> Refresh(std::string name, Download download);

    Task<> CleanUp(std::chrono::seconds unusedFor);
    // For jobs that write files themselves.
    const std::shared_ptr<LimitedFolder>& Folder() const { return folder; }

  private:
    using OptionalPath = std::optional<std::filesystem::path>;
    Task<OptionalPath> Load(std::string name, Download download);

    const std::shared_ptr<LimitedFolder> folder;
    Shared<std::string, OptionalPath> downloads;
};

}  // namespace Quenvel
