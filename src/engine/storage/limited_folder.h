#pragma once

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <mutex>
#include <optional>
#include <string_view>

namespace Quenvel {

// A folder with a size limit, for files that can be downloaded or created again. The modification time of a file is the
// time of its last use: the least recently used files are removed first. Thread-safe.
class LimitedFolder {
  public:
    // Files that were used since `keptSince` are never removed to make space for others.
    LimitedFolder(std::filesystem::path folder, std::uintmax_t maxBytes,
                  std::filesystem::file_time_type keptSince = std::filesystem::file_time_type::clock::now())
        : path(std::move(folder)), limit(maxBytes), inUseSince(keptSince) {}

    // Like `Quenvel::WriteFile`, but also throws if the limit leaves no space for the file.
    void WriteFile(const std::filesystem::path& file, std::string_view content);
    void Remove(const std::filesystem::path& fileOrFolder);
    // Removes files that haven't been used for `unusedFor`, and partial files of killed writers. Returns the number of
    // removed files.
    int CleanUp(std::chrono::seconds unusedFor);

    const std::filesystem::path path;

  private:
    std::uintmax_t MaxBytes(std::uintmax_t usedBytes) const;
    int FreeSpace(std::uintmax_t bytes, std::chrono::seconds unusedFor);

    const std::uintmax_t limit;
    const std::filesystem::file_time_type inUseSince;
    std::mutex lock;
    // Bytes on the disk; nullopt until the files are counted. A replaced file counts twice until the next count.
    std::optional<std::uintmax_t> used;
    bool isAllInUse = false;
};

}  // namespace Quenvel
