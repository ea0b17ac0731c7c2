#include "engine/net/url.h"

#include <fmt/format.h>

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
