#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Quenvel {

// For one part of a path or one value of a query: no letter in the result means anything there.
std::string EncodeUrlPart(std::string_view text);
std::optional<std::string> DecodeUrlPart(std::string_view part);  // none: a % without its number

std::string FileUrl(const std::filesystem::path& file);  // a file, or a folder as a server

}  // namespace Quenvel
