#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Quenvel::StringExtension {

std::string RemoveWhiteSpace(std::string_view text);    // only the blank; other white space stays
std::string CleanSystemSymbols(std::string_view text);  // line ends, tabs, backspaces
std::string FormatAnalyticsUrl(std::string_view url);   // without scheme and white space
std::string RemoveDuplicates(std::string_view text, char separator);

// All whole numbers in the text, "a12b-3": 12 and 3, or 12 and -3. None when one of them is no 32-bit number.
std::optional<std::vector<int>> ParseInts(std::string_view text, bool withMinusSign);

// A line of a story with the player's name for {0} and the hero's tags, then other people's new names for their tags.
std::string ReplaceTagsInDialogTo(std::string_view line, std::string_view playerName);
std::string ChangeTextNames(std::string_view line, std::string_view playerName,
                            const std::map<std::string, std::string>& changedNames);

// Names that testers type, cleaned: "MyScript1", "my_config". None when they cannot be one.
std::optional<std::string> ValidateScriptName(std::string_view text);
std::optional<std::string> ValidateConfigName(std::string_view text);

}  // namespace Quenvel::StringExtension
