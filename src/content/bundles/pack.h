#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>

struct zip;
struct zip_error;
struct zip_source;

namespace Quenvel {

// A ZIP file whose entries are read on demand, on any thread, even after the file was deleted. The file is untrusted:
// it is rejected if it is too large or contains paths instead of plain file names.
class Pack {
  public:
    // Both throw if the file can't be opened or is rejected.
    explicit Pack(const std::filesystem::path& file);
    explicit Pack(std::string bytes);  // stays in memory
    Pack(const Pack&) = delete;
    Pack& operator=(const Pack&) = delete;

    struct Entry {
        std::uint64_t index = 0;
        std::uint64_t size = 0;
        std::uint32_t checksum = 0;
    };
    const std::map<std::string, Entry>& Entries() const { return entries; }

    std::string Read(const std::string& name) const;  // throws if it doesn't exist or is damaged

  private:
    void Open(const std::function<zip_source*(zip_error*)>& makeSource);
    void List();

    struct Close {
        void operator()(zip* open) const;
    };
    const std::string content;  // the ZIP file, if it is in memory
    mutable std::mutex mutex;
    std::unique_ptr<zip, Close> archive;
    std::map<std::string, Entry> entries;
};

}  // namespace Quenvel
