#include "engine/net/url.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <charconv>

namespace Quenvel {

std::string EncodeUrlPart(std::string_view text) {
    constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    std::string encoded;
    for (const char letter : text) {
        if (plain.find(letter) != std::string_view::npos)
            encoded += letter;
        else
            encoded += fmt::format("%{:02X}", static_cast<unsigned char>(letter));
    }
    return encoded;
}

std::string FileUrl(const std::filesystem::path& file) {
    std::string url = "file://";
    for (const std::filesystem::path& part : std::filesystem::absolute(file).relative_path())
        url += "/" + EncodeUrlPart(part.native());
    return url;
}

OrderedMap<std::string, std::string> ParseQuery(std::string_view link) {
    const auto isName = [](std::string_view text) {
        return !text.empty() && std::ranges::all_of(text, [](unsigned char letter) {
            return std::isalnum(letter) || letter == '_' || letter == '.';
        });
    };
    constexpr int maxParameters = 1000;
    OrderedMap<std::string, std::string> values;
    std::string_view rest = link.substr(0, link.find('#'));
    for (int count = 0; !rest.empty() && count < maxParameters; ++count) {
        const std::string_view piece = rest.substr(0, rest.find_first_of("?&"));
        rest.remove_prefix(std::min(piece.size() + 1, rest.size()));
        const std::size_t equals = std::min(piece.find('='), piece.size());
        const std::string_view name = piece.substr(0, equals);
        if (isName(name) && equals + 1 < piece.size() && !values.contains(name))
            values.insert_or_assign(std::string(name), std::string(piece.substr(equals + 1)));
    }
    return values;
}

std::optional<std::string> DecodeUrlPart(std::string_view part) {
    std::string text;
    while (!part.empty()) {
        if (part[0] != '%') {
            text += part[0];
            part.remove_prefix(1);
            continue;
        }
        unsigned char letter = 0;
        const std::string_view digits = part.substr(1, 2);
        const char* const end = digits.data() + digits.size();
        if (digits.size() < 2 || std::from_chars(digits.data(), end, letter, 16).ptr != end) return std::nullopt;
        text += static_cast<char>(letter);
        part.remove_prefix(3);
    }
    return text;
}

}  // namespace Quenvel
