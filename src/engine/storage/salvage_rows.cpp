#include "engine/storage/salvage_rows.h"

#include <algorithm>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "engine/storage/files.h"

namespace Quenvel {

namespace {

constexpr std::size_t pageSize = 4096;

// Reads a sequence of bytes from the front. Throws std::out_of_range if too few are left.
class Bytes {
  public:
    explicit Bytes(std::string_view from, std::size_t start = 0) : rest(from) { Take(start); }

    std::string_view Take(std::uint64_t count) {
        if (count > rest.size()) throw std::out_of_range("a damaged record");
        const std::string_view taken = rest.substr(0, count);
        rest.remove_prefix(count);
        return taken;
    }
    std::int64_t Number(std::size_t bytes) {  // signed, big-endian
        const std::string_view taken = Take(bytes);
        std::uint64_t number = static_cast<signed char>(taken.front()) < 0 ? ~std::uint64_t{0} : 0;
        for (const char byte : taken) number = number << 8 | static_cast<unsigned char>(byte);
        return static_cast<std::int64_t>(number);
    }
    std::uint64_t Unsigned(std::size_t bytes) {
        return static_cast<std::uint64_t>(Number(bytes)) & ((std::uint64_t{1} << 8 * bytes) - 1);
    }
    // Big-endian with seven bits per byte; the ninth byte, if there is one, has eight.
    std::uint64_t Varint() {
        std::uint64_t number = 0;
        for (int count = 1;; ++count) {
            const auto byte = static_cast<unsigned char>(Take(1).front());
            if (count == 9) return number << 8 | byte;
            number = number << 7 | (byte & 0x7F);
            if (byte < 0x80) return number;
        }
    }
    bool IsEmpty() const { return rest.empty(); }

  private:
    std::string_view rest;
};

using Pages = std::vector<std::string_view>;

// Returns the latest version of each page. The write-ahead log holds pages that are newer than those in the file.
Pages CurrentPages(std::string_view file, std::string_view log) {
    constexpr std::size_t logHeader = 32;
    constexpr std::size_t frameHeader = 24;
    Pages pages;
    for (std::size_t at = 0; at + pageSize <= file.size(); at += pageSize) pages.push_back(file.substr(at, pageSize));
    const std::size_t maxPages = pages.size() + log.size() / pageSize;
    std::vector<std::pair<std::uint64_t, std::string_view>> uncommitted;  // dropped if the transaction has no end
    for (std::size_t at = logHeader; at + frameHeader + pageSize <= log.size(); at += frameHeader + pageSize) {
        Bytes header(log, at);
        const std::uint64_t number = header.Unsigned(4);
        const bool isLast = header.Unsigned(4) != 0;
        const std::string_view salt = header.Take(8);
        if (salt != log.substr(16, 8)) break;  // left from an earlier use of the log
        if (number > 0 && number <= maxPages) uncommitted.emplace_back(number, log.substr(at + frameHeader, pageSize));
        if (!isLast) continue;
        for (const auto& [place, page] : std::exchange(uncommitted, {})) {
            pages.resize(std::max<std::size_t>(pages.size(), place));
            pages[place - 1] = page;
        }
    }
    return pages;
}

// A long record starts in the page of its row and continues in a chain of other pages.
std::string ReadRecord(const Pages& pages, Bytes& page, std::uint64_t length) {
    constexpr std::size_t maxSize = pageSize - 35;
    constexpr std::size_t minSize = (pageSize - 12) * 32 / 255 - 23;
    constexpr std::size_t sizeInChain = pageSize - 4;
    if (length > pages.size() * pageSize) throw std::out_of_range("a damaged length");
    if (length <= maxSize) return std::string(page.Take(length));
    const std::size_t firstSize = minSize + (length - minSize) % sizeInChain;
    std::string record(page.Take(firstSize <= maxSize ? firstSize : minSize));
    for (std::uint64_t next = page.Unsigned(4); record.size() < length;) {
        Bytes more(pages.at(next - 1));
        next = more.Unsigned(4);
        record += more.Take(std::min<std::uint64_t>(sizeInChain, length - record.size()));
    }
    return record;
}

std::optional<std::string> ReadColumn(std::uint64_t kind, Bytes& values) {
    constexpr std::size_t sizes[] = {0, 1, 2, 3, 4, 6, 8};
    if (kind == 0) return std::nullopt;
    if (kind <= 6) return std::to_string(values.Number(sizes[kind]));
    if (kind == 8 || kind == 9) return kind == 8 ? "0" : "1";
    if (kind < 12) throw std::out_of_range("no kind of text or whole number");
    return std::string(values.Take((kind - 12) / 2));
}

void ReadRow(const Pages& pages, Bytes cell, SalvagedRows& rows) {
    const std::uint64_t length = cell.Varint();
    const auto number = static_cast<std::int64_t>(cell.Varint());
    const std::string record = ReadRecord(pages, cell, length);
    Bytes values(record);
    const std::uint64_t headerSize = Bytes(record).Varint();
    Bytes header(values.Take(headerSize));
    header.Varint();
    std::vector<std::optional<std::string>> columns;
    while (!header.IsEmpty()) columns.push_back(ReadColumn(header.Varint(), values));
    rows[number] = std::move(columns);
}

}  // namespace

SalvagedRows SalvageRows(const std::filesystem::path& file) {
    constexpr char tablePage = 13;
    const std::string content = ReadFile(file).value_or("");
    const std::string log = ReadFile(file.string() + "-wal").value_or("");
    const Pages pages = CurrentPages(content, log);
    SalvagedRows rows;
    for (const std::string_view page : pages) {
        if (page.empty() || page.front() != tablePage) continue;
        const std::uint64_t count = std::min<std::uint64_t>(Bytes(page, 3).Unsigned(2), pageSize / 4);
        Bytes places(page, 8);
        for (std::uint64_t row = 0; row < count; ++row) try {
                ReadRow(pages, Bytes(page, places.Unsigned(2)), rows);
            } catch (const std::out_of_range&) {
                continue;  // this row is lost
            }
    }
    return rows;
}

}  // namespace Quenvel
