#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/text/ordered_map.h"

namespace Quenvel {

// Percent-encode and decode one part of a path or one value of a query.
std::string EncodeUrlPart(std::string_view text);
std::optional<std::string> DecodeUrlPart(std::string_view part);  // nullopt if a % has no hexadecimal number

// Returns the parameters of a link or query, such as "…?book=night_train&window=shop". Each ends at the next & or ?. If
// a name occurs twice, its first value counts. Skips invalid parameters. Doesn't decode the values. Ignores everything
// after the first 1000 parameters, because links are untrusted.
OrderedMap<std::string, std::string> ParseQuery(std::string_view link);

std::string FileUrl(const std::filesystem::path& file);  // for a file, or for a folder that acts as a server

}  // namespace Quenvel
