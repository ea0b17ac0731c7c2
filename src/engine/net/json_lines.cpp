#include "engine/net/json_lines.h"

#include <fcntl.h>
#include <spdlog/spdlog.h>
#include <unistd.h>

#include <boost/json/parse.hpp>
#include <boost/json/serialize.hpp>
#include <cerrno>
#include <cstring>
#include <fstream>

namespace Quenvel {

void AppendJsonLine(const std::filesystem::path& file, const boost::json::value& line) {
    constexpr int flags = O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC;
    constexpr mode_t userOnly = 0600;
    constexpr off_t maxBytes = 16 << 20;
    int handle = open(file.c_str(), flags, userOnly);
    if (handle < 0 && errno == ENOENT) {
        std::error_code ignored;  // opening the file reports the error
        std::filesystem::create_directories(file.parent_path(), ignored);
        handle = open(file.c_str(), flags, userOnly);
    }
    const std::string text = boost::json::serialize(line) + "\n";
    // A single call writes the whole line, so that lines of several writers don't mix.
    // A warning and not an error, because logged errors may themselves be appended to such a file.
    if (handle < 0 || write(handle, text.data(), text.size()) != static_cast<ssize_t>(text.size()))
        spdlog::warn("Could not append to {}: {}", file.string(), std::strerror(errno));
    std::error_code ignored;
    if (handle >= 0 && lseek(handle, 0, SEEK_CUR) > maxBytes)
        std::filesystem::rename(file, file.string() + ".before", ignored);
    if (handle >= 0) close(handle);
}

std::vector<boost::json::value> ReadJsonLines(const std::filesystem::path& file) {
    std::vector<boost::json::value> lines;
    std::ifstream stream(file);
    for (std::string text; std::getline(stream, text);) {
        boost::system::error_code error;
        boost::json::value line = boost::json::parse(text, error);
        if (!error) lines.push_back(std::move(line));
    }
    return lines;
}

}  // namespace Quenvel
