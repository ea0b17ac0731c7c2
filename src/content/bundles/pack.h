#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <mutex>
#include <string>

struct zip;

namespace Quenvel {

// A ZIP file whose entries are read when they are needed, on any thread, even after the file was deleted. It comes from
// outside: what leaves its folder or is too large is refused.
class Pack {
  public:
    explicit Pack(const std::filesystem::path& file);  // throws when it can't be opened or is refused
    ~Pack();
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
    void List();

    mutable std::mutex reading;
    zip* archive;
    std::map<std::string, Entry> entries;
};

}  // namespace Quenvel
