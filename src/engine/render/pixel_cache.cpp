#include "engine/render/pixel_cache.h"

#include <fcntl.h>
#include <spdlog/spdlog.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstring>
#include <deque>

#include "engine/loop/jobs.h"
#include "engine/storage/limited_folder.h"
#include "engine/text/strings.h"

namespace Quenvel {

namespace fs = std::filesystem;

namespace {

// The beginning of a cache file, before the pixels. A new format needs a new mark.
struct Header {
    char mark[8] = {'p', 'i', 'x', 'e', 'l', 's', '0', '2'};
    Vec size;
    std::int32_t width = 0;
    std::int32_t height = 0;
    SDL_Rect part{0, 0, 0, 0};
    std::int32_t isWhole = 0;
    std::int32_t isOpaque = 0;
    std::uint64_t sum = 0;
};
static_assert(std::is_trivially_copyable_v<Header> && sizeof(Header) % 4 == 0);

// The checksum detects damaged files. Calculating it also makes the worker thread read the whole file from the disk, so
// that the game thread doesn't have to wait for it.
std::uint64_t SumOf(const Pixels& pixels) {
    std::uint64_t sum = 0;
    std::uint64_t sumOfSums = 0;
    const std::uint32_t* const data = pixels.data.get();
    for (std::size_t i = 0; i < pixels.Count(); ++i) sumOfSums += sum += data[i];
    return sumOfSums;
}

struct Entry {
    std::shared_ptr<LimitedFolder> folder;
    fs::path path;
    DecodedPicture picture;
};

// Used by the game thread only.
struct Cache {
    std::shared_ptr<LimitedFolder> folder;
    std::deque<Entry> waiting;
    bool isWriting = false;
} cache;

// Unmaps the memory in a job. It may take long, because it waits for all threads that allocate memory.
void Unmap(void* memory, std::size_t bytes) {
    std::shared_ptr<void> last{memory, [bytes](void* mapped) { munmap(mapped, bytes); }};
    if (Jobs* const jobs = Jobs::Find()) jobs->Add([last = std::move(last)] {});
}

Task<> WriteWaiting() {
    struct Writing {
        Writing() { cache.isWriting = true; }
        ~Writing() { cache.isWriting = false; }
    };
    const Writing writing;
    while (!cache.waiting.empty()) {
        const std::function<bool()> write = [entry = std::move(cache.waiting.front())] {
            entry.folder->WriteFile(entry.path, ToCacheFile(entry.picture));
            return true;
        };
        cache.waiting.pop_front();
        try {
            co_await RunJob<bool>(write);
        } catch (const std::exception& error) {
            spdlog::warn("Cannot cache a decoded picture: {}", error.what());
        }
    }
}

}  // namespace

void SetPixelCacheFolder(const std::string& folder, std::size_t limit) {
    // `max`: any file may be removed, because pictures on the screen don't need their files any more.
    cache.folder = folder.empty() ? nullptr : std::make_shared<LimitedFolder>(folder, limit, fs::file_time_type::max());
}

std::optional<fs::path> PathOfPixels(const std::string& key) {
    if (!cache.folder) return std::nullopt;
    return cache.folder->path / Sha256(key).substr(0, 40);
}

std::string ToCacheFile(const DecodedPicture& picture) {
    Header header;
    header.size = picture.size;
    header.width = picture.width;
    header.height = picture.height;
    header.part = picture.part;
    header.isWhole = picture.isWhole;
    header.isOpaque = picture.pixels.isOpaque;
    header.sum = SumOf(picture.pixels);
    std::string content(sizeof header + picture.pixels.Count() * 4, '\0');
    std::memcpy(content.data(), &header, sizeof header);
    std::memcpy(content.data() + sizeof header, picture.pixels.data.get(), picture.pixels.Count() * 4);
    return content;
}

std::optional<DecodedPicture> LoadPixels(const fs::path& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return std::nullopt;
    struct stat state {};
    const std::size_t bytes = fstat(file, &state) == 0 ? static_cast<std::size_t>(state.st_size) : 0;
    void* const memory =
        bytes > sizeof(Header) ? mmap(nullptr, bytes, PROT_READ, MAP_PRIVATE | MAP_POPULATE, file, 0) : MAP_FAILED;
    close(file);
    if (memory == MAP_FAILED) return std::nullopt;
    const std::shared_ptr<void> mapping{memory, [bytes](void* mapped) { Unmap(mapped, bytes); }};

    Header header;
    const Header expected;
    std::memcpy(&header, memory, sizeof header);
    DecodedPicture picture{header.size, header.width, header.height, header.part, header.isWhole != 0, {}};
    picture.pixels = {header.part.w, header.part.h, header.isOpaque != 0, nullptr};
    const bool isWhole = std::memcmp(header.mark, expected.mark, sizeof header.mark) == 0 && header.part.w > 0 &&
                         header.part.h > 0 && bytes == sizeof(Header) + picture.pixels.Count() * 4;
    if (isWhole)
        picture.pixels.data = {mapping, reinterpret_cast<std::uint32_t*>(static_cast<char*>(memory) + sizeof(Header))};
    if (!isWhole || SumOf(picture.pixels) != header.sum) {
        spdlog::warn("{} is damaged: the picture is decoded again", path.string());
        return std::nullopt;
    }
    std::error_code error;
    fs::last_write_time(path, fs::file_time_type::clock::now(), error);  // the time of the last use
    return picture;
}

void StorePixels(const fs::path& path, const DecodedPicture& picture) {
    if (cache.folder) cache.waiting.push_back({cache.folder, path, picture});
    if (!cache.isWriting) Spawn(WriteWaiting());
}

}  // namespace Quenvel
