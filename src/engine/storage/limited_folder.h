#pragma once

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <mutex>
#include <optional>
#include <string_view>

namespace Quenvel {

// A folder of files that can be fetched or made again, with a size that it keeps to. The time of a file is that of its
// last use: what was not used for the longest time goes first. Called on any thread.
class LimitedFolder {
  public:
    // What was used since `keptSince` never makes room for anything else.
    LimitedFolder(std::filesystem::path itsPath, std::uintmax_t itsLimit,
                  std::filesystem::file_time_type keptSince = std::filesystem::file_time_type::clock::now())
        : path(std::move(itsPath)), limit(itsLimit), inUseSince(keptSince) {}

    // As the function of the same name. Throws also when there is no room, as on a full device.
    void WriteFile(const std::filesystem::path& file, std::string_view content);
    void Remove(const std::filesystem::path& fileOrFolder);
    // Removes what nobody has used for so long, and what a kill left half-written. Gives how many files went.
    int CleanUp(std::chrono::seconds unusedFor);

    const std::filesystem::path path;

  private:
    int MakeRoom(std::uintmax_t bytes, std::chrono::seconds unusedFor);

    const std::uintmax_t limit;
    const std::filesystem::file_time_type inUseSince;
    std::mutex lock;
    std::optional<std::uintmax_t> used;  // known once it was counted; what is replaced counts twice until the next time
    bool isAllInUse = false;
};

}  // namespace Quenvel
