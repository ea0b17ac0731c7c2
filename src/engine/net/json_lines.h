#pragma once

#include <boost/json/value.hpp>
#include <filesystem>
#include <vector>

namespace Quenvel {

// Appends a line to a file with one JSON value per line, such as a list of sent messages. The line is kept even if the
// program crashes. A file of more than 16 MB is renamed to FILE.before. Failures are only logged.
void AppendJsonLine(const std::filesystem::path& file, const boost::json::value& line);

// Skips lines that aren't valid JSON. Returns an empty list if the file doesn't exist.
std::vector<boost::json::value> ReadJsonLines(const std::filesystem::path& file);

}  // namespace Quenvel
