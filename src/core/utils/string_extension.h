#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Quenvel::StringExtension {

std::string RemoveWhiteSpace(std::string_view text);    // removes only spaces
std::string CleanSystemSymbols(std::string_view text);  // removes line ends, tabs and backspaces
std::string FormatAnalyticsUrl(std::string_view url);   // removes the scheme and white space
std::string RemoveDuplicates(std::string_view text, char separator);

// Returns all integers in the text: 12 and 3 for "a12b-3", or 12 and -3 with minus signs. Returns nullopt if a number
// is too large, or if a minus sign ends the text.
std::optional<std::vector<int>> ParseInts(std::string_view text, bool withMinusSign);

// Replaces {0} and the tags of the main character with the player's name, and the tags of characters that the player
// has renamed with their new names.
std::string ChangeTextNames(std::string_view line, std::string_view playerName,
                            const std::map<std::string, std::string>& changedNames);

// Clean up names that testers type, to "MyScript1" or "my_config". Return nullopt if a name is invalid.
std::optional<std::string> ValidateScriptName(std::string_view text);
std::optional<std::string> ValidateConfigName(std::string_view text);

}  // namespace Quenvel::StringExtension
