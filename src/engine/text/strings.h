#pragma once

#include <charconv>
#include <concepts>
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Quenvel {

// Texts are UTF-8. To join them use fmt::join.

// --- Characters of any script; a character is a code point -----------------------------------------------------------

std::size_t CountCharacters(std::string_view text);
std::string_view Characters(std::string_view text, std::size_t first, std::size_t count = std::string_view::npos);
std::string ToLower(std::string_view text);  // the same in every country
std::string ToUpper(std::string_view text);
std::string Capitalised(std::string_view text);          // the first character
std::string WithUnderscores(std::string_view name);      // "nextId" becomes "next_id"
std::string WithoutInvalidBytes(std::string_view text);  // each becomes U+FFFD

// --- Parts -----------------------------------------------------------------------------------------------------------

std::string_view Trim(std::string_view text);  // blanks, tabs and line ends
std::vector<std::string> Split(std::string_view text, char separator);
std::string ReplaceAll(std::string text, std::string_view part, std::string_view by);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);  // ASCII letters only, for keys and names
bool ContainsIgnoringCase(std::string_view text, std::string_view part);

// Puts values for {0}, {1} and so on; {0:00} fills up with zeros. Everything else stays, stray braces as well, so texts
// from outside are safe.
std::string ReplacePlaceholders(std::string_view text, const std::vector<std::string>& values);

// --- Numbers: the whole text is one number of that type, or none
// ------------------------------------------------------

template <std::integral T = int>
std::optional<T> ParseInt(std::string_view text) {
    text = Trim(text);
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    T value{};
    const auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (failure != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}
std::optional<double> ParseDouble(std::string_view text);  // the decimal mark is a point; a single comma is one too

// --- Hashes as lower-case hexadecimal digits -------------------------------------------------------------------------

std::string Sha256(std::string_view bytes);
std::string Md5(std::string_view bytes);

}  // namespace Quenvel
