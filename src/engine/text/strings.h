#pragma once

#include <charconv>
#include <concepts>
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Quenvel {

// All strings are UTF-8. Use fmt::join to join them.

// --- Characters of any script; a character is a code point -----------------------------------------------------------

std::size_t CountCharacters(std::string_view text);
std::string_view Characters(std::string_view text, std::size_t first, std::size_t count = std::string_view::npos);
std::string ToLower(std::string_view text);  // independent of the locale
std::string ToUpper(std::string_view text);
std::string Capitalised(std::string_view text);          // changes the first character only
std::string ToSnakeCase(std::string_view name);          // "nextId" becomes "next_id"
std::string WithoutInvalidBytes(std::string_view text);  // replaces each of them by U+FFFD

// --- Parts -----------------------------------------------------------------------------------------------------------

std::string_view Trim(std::string_view text);  // removes white space of any script at both ends
std::vector<std::string> Split(std::string_view text, char separator);
std::string ReplaceAll(std::string text, std::string_view part, std::string_view by);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);  // ASCII letters only, for keys and names
bool ContainsIgnoringCase(std::string_view text, std::string_view part);

// Replaces {0}, {1} and so on by the values; {0:00} pads with zeros. Copies everything else, unmatched braces included,
// so untrusted texts are safe.
std::string ReplacePlaceholders(std::string_view text, const std::vector<std::string>& values);

// --- Numbers: nullopt unless the whole text is a number --------------------------------------------------------------

template <std::integral T = int>
std::optional<T> ParseInt(std::string_view text) {
    text = Trim(text);
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    T value{};
    const auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (failure != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}
std::optional<double> ParseDouble(std::string_view text);  // a single comma counts as a decimal point

// --- Hashes as lower-case hexadecimal digits -------------------------------------------------------------------------

std::string Sha256(std::string_view bytes);
std::string Md5(std::string_view bytes);

}  // namespace Quenvel
