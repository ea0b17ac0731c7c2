#include "engine/storage/file_cache.h"

#include <spdlog/spdlog.h>

#include "engine/loop/jobs.h"
#include "engine/storage/files.h"

namespace Quenvel {

namespace fs = std::filesystem;

std::optional<fs::path> FileCache::Find(std::string_view name) const {
    std::optional<fs::path> file = PathInside(folder->path, name);
    std::error_code failure;
    if (!file || !fs::is_regular_file(*file, failure)) return std::nullopt;
    fs::last_write_time(*file, fs::file_time_type::clock::now(), failure);  // the time of the last use
    return file;
}

Task<std::optional<std::string>> FileCache::Read(std::string name) const {
    const std::optional<fs::path> file = Find(name);
    if (!file) co_return std::nullopt;
    try {
        co_return co_await RunJob<std::optional<std::string>>([path = *file] { return ReadFile(path); });
    } catch (const std::exception& error) {
        spdlog::error("Cannot read from the cache: {}", error.what());
    }
    co_return std::nullopt;
}

Task<bool> FileCache::Write(std::string name, std::string content) {
    const std::optional<fs::path> file = PathInside(folder->path, name);
    if (!file) co_return false;
    try {
        co_return co_await RunJob<bool>([in = folder, path = *file, content = std::move(content)] {
            in->WriteFile(path, content);
            return true;
        });
    } catch (const std::exception& error) {
        spdlog::error("Cannot write to the cache: {}", error.what());
    }
    co_return false;
}

void FileCache::Remove(std::string_view name) try {
    if (const std::optional<fs::path> file = PathInside(folder->path, name)) folder->Remove(*file);
} catch (const std::exception& error) {
    spdlog::error("Cannot remove from the cache: {}", error.what());
}

Task<std::optional<fs::path>> FileCache::Fetch(std::string name, Download download) {
    if (OptionalPath present = Find(name)) co_return present;
    co_return co_await Refresh(std::move(name), std::move(download));
}

Task<std::optional<fs::path>> FileCache::Refresh(std::string name, Download download) {
    if (!PathInside(folder->path, name)) co_return std::nullopt;
    Task<OptionalPath> load = downloads.Join(name, [&] { return Load(name, std::move(download)); });
    downloads.Keep(name);
    co_return co_await load;
}

Task<std::optional<fs::path>> FileCache::Load(std::string name, Download download) {
    try {
        std::optional<std::string> content = co_await download();
        if (content && co_await Write(name, std::move(*content))) co_return PathInside(folder->path, name);
    } catch (const std::exception& error) {
        spdlog::error("Cannot download {}: {}", name, error.what());
    }
    co_return std::nullopt;
}

Task<> FileCache::CleanUp(std::chrono::seconds unusedFor) {
    const std::shared_ptr<LimitedFolder> in = folder;  // the task may outlive the cache
    try {
        if (const int removed = co_await RunJob<int>([in, unusedFor] { return in->CleanUp(unusedFor); }))
            spdlog::info("Removed {} unused files from {}", removed, in->path.string());
    } catch (const std::exception& error) {
        spdlog::error("Cannot clean up {}: {}", in->path.string(), error.what());
    }
}

}  // namespace Quenvel
