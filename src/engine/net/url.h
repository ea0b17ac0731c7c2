#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/text/ordered_map.h"

namespace Quenvel {

// For one part of a path or one value of a query: no letter in the result means anything there.
std::string EncodeUrlPart(std::string_view text);
std::optional<std::string> DecodeUrlPart(std::string_view part);  // none: a % without its number

// What a link or a query says, "…?book=night_train&window=shop". The first value of a name counts; what is no pair is
// passed over. Values stay as they are written.
OrderedMap<std::string, std::string> ParseQuery(std::string_view link);

std::string FileUrl(const std::filesystem::path& file);  // a file, or a folder as a server

}  // namespace Quenvel
