#pragma once

#include <boost/json/value.hpp>
#include <filesystem>
#include <vector>

namespace Quenvel {

// A file of one JSON value a line, for what only grows: messages that were sent, reports. A line that was appended
// survives the end of the program. Failures are logged: nobody's work depends on such a file.
void AppendJsonLine(const std::filesystem::path& file, const boost::json::value& line);

// Lines that are no JSON are left out. No file: none.
std::vector<boost::json::value> ReadJsonLines(const std::filesystem::path& file);

}  // namespace Quenvel
