#include "engine/storage/limited_folder.h"

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "engine/storage/files.h"

namespace Quenvel {

namespace fs = std::filesystem;

namespace {

// Adds the unused part of the file's last block and its folder, which matter if there are many small files.
std::uintmax_t OnDisk(std::uintmax_t size) { return size + 8192; }

}  // namespace

void LimitedFolder::WriteFile(const fs::path& file, std::string_view content) {
    const std::uintmax_t bytes = OnDisk(content.size());
    {
        const std::lock_guard hold(lock);
        if (bytes > limit / 2) throw std::runtime_error("the file is too large");
        if (!used || (*used + bytes > MaxBytes(*used) && !isAllInUse)) FreeSpace(bytes, std::chrono::years(100));
        if (*used + bytes > MaxBytes(*used)) throw std::runtime_error("files in use fill the whole folder");
        *used += bytes;
    }
    Quenvel::WriteFile(file, content);
}

void LimitedFolder::Remove(const fs::path& fileOrFolder) {
    const std::lock_guard hold(lock);
    fs::remove_all(fileOrFolder);
    isAllInUse = false;
}

int LimitedFolder::CleanUp(std::chrono::seconds unusedFor) {
    const std::lock_guard hold(lock);
    return FreeSpace(0, unusedFor);
}

// At most half of the space that the disk has for the folder. The rest stays free for the player's data.
std::uintmax_t LimitedFolder::MaxBytes(std::uintmax_t usedBytes) const {
    std::error_code failure;
    const std::uintmax_t available = fs::space(path.parent_path(), failure).available;
    return failure ? limit : std::min(limit, (usedBytes + available) / 2);
}

// If there isn't enough space, frees a quarter of the folder, so that the next files don't need another search.
int LimitedFolder::FreeSpace(std::uintmax_t bytes, std::chrono::seconds unusedFor) {
    struct File {
        fs::file_time_type lastUse;
        std::uintmax_t bytes;
        fs::path path;
    };
    std::vector<File> files;
    std::uintmax_t all = 0;
    if (fs::exists(path))
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(path)) {
            std::error_code isGone;  // a file that is being written may get its final name meanwhile
            const fs::file_time_type lastUse = entry.last_write_time(isGone);
            const std::uintmax_t size = entry.is_regular_file() ? entry.file_size(isGone) : 0;
            if (isGone || !entry.is_regular_file()) continue;
            files.push_back({lastUse, OnDisk(size), entry.path()});
            all += files.back().bytes;
        }
    std::ranges::sort(files, {}, &File::lastUse);
    const fs::file_time_type now = fs::file_time_type::clock::now();
    const std::uintmax_t max = MaxBytes(all), goal = all + bytes > max ? max / 4 * 3 : max;
    int removed = 0;
    for (const File& file : files) {
        const auto age = now - file.lastUse;
        const bool isHalfWritten = file.path.filename().string().find(".new-") != std::string::npos;
        const bool isInUse = file.lastUse >= inUseSince && file.lastUse <= now;  // the clock may have been wrong
        const bool isUnused = age > unusedFor || (isHalfWritten && age > std::chrono::hours(1));
        if (!isUnused && (isInUse || all + bytes <= goal)) continue;
        std::error_code failure;
        if (!fs::remove(file.path, failure)) continue;
        all -= file.bytes;
        ++removed;
        if (file.path.parent_path() != path) fs::remove(file.path.parent_path(), failure);  // fails unless it is empty
    }
    used = all;
    isAllInUse = all + bytes > max;
    return removed;
}

}  // namespace Quenvel
