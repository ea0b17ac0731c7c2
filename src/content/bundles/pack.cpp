#include "content/bundles/pack.h"

#include <fmt/std.h>
#include <zip.h>

#include <stdexcept>

#include "engine/storage/files.h"

namespace Quenvel {

namespace {
constexpr zip_int64_t maxEntries = 10'000;
constexpr std::uint64_t maxBytes = 256 << 20;  // unpacked
}  // namespace

Pack::Pack(const std::filesystem::path& file) {
    Open([&file](zip_error_t* error) { return zip_source_file_create(file.c_str(), 0, -1, error); });
}

Pack::Pack(std::string bytes) : content(std::move(bytes)) {
    Open([this](zip_error_t* error) { return zip_source_buffer_create(content.data(), content.size(), 0, error); });
}

void Pack::Open(const std::function<zip_source*(zip_error*)>& makeSource) {
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* const source = makeSource(&error);
    if (source) archive.reset(zip_open_from_source(source, ZIP_RDONLY | ZIP_CHECKCONS, &error));
    if (source && !archive) zip_source_free(source);
    const std::string problem = zip_error_strerror(&error);
    zip_error_fini(&error);
    if (!archive) throw std::runtime_error(problem);
    List();
}

void Pack::Close::operator()(zip* open) const { zip_discard(open); }

void Pack::List() {
    const zip_int64_t count = zip_get_num_entries(archive.get(), 0);
    if (count > maxEntries) throw std::runtime_error("it has too many files");
    std::uint64_t bytes = 0;
    for (zip_int64_t index = 0; index < count; ++index) {
        zip_stat_t stat;
        constexpr zip_uint64_t needed = ZIP_STAT_NAME | ZIP_STAT_SIZE | ZIP_STAT_CRC;
        if (zip_stat_index(archive.get(), static_cast<zip_uint64_t>(index), 0, &stat) != 0 ||
            (stat.valid & needed) != needed)
            throw std::runtime_error("it cannot be listed");
        if (!IsSafeFileName(stat.name)) throw std::runtime_error(fmt::format("it contains the path {}", stat.name));
        if (stat.size > maxBytes - bytes) throw std::runtime_error("it is too large when unpacked");
        bytes += stat.size;
        if (!entries.try_emplace(stat.name, Entry{stat.index, stat.size, stat.crc}).second)
            throw std::runtime_error(fmt::format("it contains {} twice", stat.name));
    }
}

std::string Pack::Read(const std::string& name) const {
    const auto entry = entries.find(name);
    if (entry == entries.end()) throw std::runtime_error(fmt::format("there is no file {}", name));
    const std::lock_guard lock(mutex);
    const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file{
        zip_fopen_index(archive.get(), entry->second.index, 0), zip_fclose};
    std::string bytes(entry->second.size, '\0');
    char more = 0;
    // The checksum is verified only by the read at the end of the file.
    if (!file || zip_fread(file.get(), bytes.data(), bytes.size()) != static_cast<zip_int64_t>(bytes.size()) ||
        zip_fread(file.get(), &more, 1) != 0)
        throw std::runtime_error(fmt::format("the file {} is damaged", name));
    return bytes;
}

}  // namespace Quenvel
