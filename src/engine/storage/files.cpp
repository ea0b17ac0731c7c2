#include "engine/storage/files.h"

#include <fcntl.h>
#include <spdlog/spdlog.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <cstdlib>
#include <system_error>
#include <utility>

namespace Quenvel {

namespace fs = std::filesystem;

namespace {

class Descriptor {
  public:
    Descriptor(int opened, const fs::path& of) : number(opened), path(of) { Check(number); }
    ~Descriptor() {
        if (number >= 0) close(number);
    }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;

    template <class T>
    T Check(T result) const {
        if (result < 0) throw std::system_error(errno, std::generic_category(), path.string());
        return result;
    }
    void Close() { Check(close(std::exchange(number, -1))); }

    int number;

  private:
    const fs::path& path;
};

}  // namespace

std::optional<std::string> ReadFile(const fs::path& file) {
    const int opened = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (opened < 0 && (errno == ENOENT || errno == ENOTDIR)) return std::nullopt;
    const Descriptor descriptor(opened, file);
    std::string content;
    std::array<char, 65536> part;
    while (const auto count =
               static_cast<std::size_t>(descriptor.Check(read(descriptor.number, part.data(), part.size()))))
        content.append(part.data(), count);
    return content;
}

void WriteFile(const fs::path& file, std::string_view content) {
    if (file.has_parent_path()) fs::create_directories(file.parent_path());
    std::string temporary = file.string() + ".new-XXXXXX";
    Descriptor descriptor(mkostemp(temporary.data(), O_CLOEXEC), file);
    try {
        while (!content.empty()) {
            const ssize_t count = descriptor.Check(write(descriptor.number, content.data(), content.size()));
            content.remove_prefix(static_cast<std::size_t>(count));
        }
        descriptor.Check(fsync(descriptor.number));
        descriptor.Close();
        fs::rename(temporary, file);
    } catch (...) {
        unlink(temporary.c_str());
        throw;
    }
    // The folder must reach the disk as well, because it holds the new name.
    const fs::path folder = file.has_parent_path() ? file.parent_path() : fs::path(".");
    const Descriptor parent(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC), folder);
    fsync(parent.number);
}

fs::path MoveAside(const fs::path& file) {
    fs::path aside;
    for (int number = 1; aside.empty() || fs::exists(aside); ++number)
        aside = fmt::format("{}.damaged-{}", file.string(), number);
    fs::rename(file, aside);
    return aside;
}

bool IsSafeFileName(std::string_view name) {
    return !name.empty() && name != "." && name != ".." &&
           std::ranges::none_of(name, [](unsigned char c) { return c < 0x20 || c == 0x7F || c == '/' || c == '\\'; });
}

std::optional<fs::path> PathInside(const fs::path& folder, std::string_view name) {
    std::string_view rest = name;
    for (;;) {
        const std::size_t slash = rest.find('/');
        if (!IsSafeFileName(rest.substr(0, slash))) {
            spdlog::warn("{:?} isn't a valid file name", name);
            return std::nullopt;
        }
        if (slash == std::string_view::npos) return folder / name;
        rest.remove_prefix(slash + 1);
    }
}

}  // namespace Quenvel
