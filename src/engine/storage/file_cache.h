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

// A folder of files that can be fetched or made again: downloads, prepared pictures. Names may come from outside and
// may have several parts ("ann/photo.png"); one that would leave the folder is refused like a file that cannot be had.
// Nothing here throws: failures are logged. A kill at any moment leaves only whole files. Above the limit those go that
// were not used for the longest time, and a run keeps nothing more once it uses all that there is room for.
//     const std::optional<std::filesystem::path> photo = co_await cache.Fetch(name, [url] { return Download(url); });
class FileCache {
  public:
    // Gives the bytes, or none when they cannot be had; it may also throw. Check the bytes here, before they are kept.
    using Download = std::function<Task<std::optional<std::string>>()>;

    explicit FileCache(std::filesystem::path in, std::uintmax_t limit = 256 << 20)
        : folder(std::make_shared<LimitedFolder>(std::move(in), limit)) {}

    // The file's place when it is there. Counts as a use.
    std::optional<std::filesystem::path> Find(std::string_view name) const;
    Task<std::optional<std::string>> Read(std::string name) const;
    Task<bool> Write(std::string name, std::string content);
    // Removes a file, or a folder with all that is in it.
    void Remove(std::string_view name);

    // The file's place, after a download if need be. All who ask meanwhile wait for the same download; it goes on when
    // they no longer wait.
    Task<std::optional<std::filesystem::path>> Fetch(std::string name, Download download);
    // Downloads in any case. On failure the old file stays, and the result is none.
    Task<std::optional<std::filesystem::path>> Refresh(std::string name, Download download);

    Task<> CleanUp(std::chrono::seconds unusedFor);
    // For jobs that write by themselves.
    const std::shared_ptr<LimitedFolder>& Folder() const { return folder; }

  private:
    using Place = std::optional<std::filesystem::path>;
    Task<Place> Load(std::string name, Download download);

    const std::shared_ptr<LimitedFolder> folder;
    Shared<std::string, Place> downloads;
};

}  // namespace Quenvel
