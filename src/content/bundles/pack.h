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

// A ZIP file whose entries are read when they are needed, on any thread, even after the file was deleted. It comes from
// outside: what leaves its folder or is too large is refused.
class Pack {
  public:
    // Both throw when it can't be opened or is refused.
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

    std::string Read(const std::string& name) const;  // throws when there is none or it is damaged

  private:
    void Open(const std::function<zip_source*(zip_error*)>& makeSource);
    void List();

    struct Close {
        void operator()(zip* open) const;
    };
    const std::string content;  // when there is no file
    mutable std::mutex reading;
    std::unique_ptr<zip, Close> archive;
    std::map<std::string, Entry> entries;
};

}  // namespace Quenvel
