#include "core/utils/string_extension.h"

#include <algorithm>

#include "engine/text/strings.h"

namespace Quenvel {

namespace {

std::string Without(std::string_view text, std::string_view characters) {
    std::string rest(text);
    std::erase_if(rest, [&](char c) { return characters.find(c) != std::string_view::npos; });
    return rest;
}

bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// Accepts a letter followed by letters, digits and the characters in `alsoAllowed`.
std::optional<std::string> ValidateName(std::string_view text, std::string_view alsoAllowed) {
    std::string name = StringExtension::CleanSystemSymbols(StringExtension::RemoveWhiteSpace(text));
    const auto isAllowed = [&](char c) { return IsLetter(c) || IsDigit(c) || alsoAllowed.find(c) != alsoAllowed.npos; };
    if (name.empty() || !IsLetter(name[0]) || !std::ranges::all_of(name, isAllowed)) return std::nullopt;
    return name;
}

}  // namespace

std::string StringExtension::RemoveWhiteSpace(std::string_view text) { return Without(text, " "); }

std::string StringExtension::CleanSystemSymbols(std::string_view text) { return Without(text, "\n\r\b\t"); }

std::string StringExtension::FormatAnalyticsUrl(std::string_view url) {
    return CleanSystemSymbols(
        RemoveWhiteSpace(ReplaceAll(ReplaceAll(std::string(url), "http://", ""), "https://", "")));
}

std::string StringExtension::RemoveDuplicates(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (std::string& part : Split(text, separator))
        if (std::ranges::find(parts, part) == parts.end()) parts.push_back(std::move(part));
    return fmt::format("{}", fmt::join(parts, std::string_view(&separator, 1)));
}

std::optional<std::vector<int>> StringExtension::ParseInts(std::string_view text, bool withMinusSign) {
    std::vector<int> numbers;
    for (std::size_t i = 0; i < text.size();) {
        const std::size_t start = i;
        if (withMinusSign && text[i] == '-') ++i;
        const std::size_t digits = i;
        while (i < text.size() && IsDigit(text[i])) ++i;
        if (i > digits) {
            const std::optional<int> number = ParseInt(text.substr(start, i - start));
            if (!number) return std::nullopt;
            numbers.push_back(*number);
        } else if (i > start && i == text.size()) {
            return std::nullopt;  // a minus sign at the end
        } else {
            ++i;
        }
    }
    return numbers;
}

std::string StringExtension::ChangeTextNames(std::string_view line, std::string_view playerName,
                                             const std::map<std::string, std::string>& changedNames) {
    std::vector<std::pair<std::string, std::string_view>> tags;
    for (const char* const tag : {"{0}", "MAIN777", "MAIN77", "MAIN7"}) tags.emplace_back(tag, playerName);
    for (const auto& [tag, name] : changedNames) {
        if (tag.empty()) continue;
        const bool isMarked = line.find(tag + "777") != std::string_view::npos;
        tags.emplace_back(isMarked ? tag + "777" : tag, name);
    }
    // The longest tag comes first, because it may contain another one.
    std::ranges::stable_sort(tags, std::greater(), [](const auto& entry) { return entry.first.size(); });

    // All tags are replaced in one pass, because a name may be the tag of another character.
    std::string text;
    while (!line.empty()) {
        const auto found =
            std::ranges::find_if(tags, [line](const auto& entry) { return line.starts_with(entry.first); });
        text += found == tags.end() ? line.substr(0, 1) : found->second;
        line.remove_prefix(found == tags.end() ? 1 : found->first.size());
    }
    return text;
}

std::optional<std::string> StringExtension::ValidateScriptName(std::string_view text) {
    std::optional<std::string> name = ValidateName(text, "");
    return name ? Capitalised(*name) : name;
}

std::optional<std::string> StringExtension::ValidateConfigName(std::string_view text) {
    std::optional<std::string> name = ValidateName(text, "_");
    return name ? ToLower(*name) : name;
}

}  // namespace Quenvel
