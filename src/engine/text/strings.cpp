#include "engine/text/strings.h"

#include <glib.h>

#include <algorithm>
#include <cmath>
#include <memory>

// The only instantiation, see common.h.
template void fmt::detail::vformat_to<char>(fmt::detail::buffer<char>&, fmt::string_view,
                                            fmt::basic_format_args<fmt::buffer_context<char>>, fmt::detail::locale_ref);

namespace Quenvel {

namespace {

std::string CopyAndFree(gchar* text) { return std::unique_ptr<gchar, decltype(&g_free)>(text, &g_free).get(); }

bool BeginsCharacter(char byte) { return (byte & 0xC0) != 0x80; }

char LowerAscii(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + ('a' - 'A')) : c; }

// Changes the case of the first `count` characters.
std::string Recase(std::string_view text, gunichar (*recase)(gunichar), std::size_t count = std::string_view::npos) {
    const std::string valid = WithoutInvalidBytes(text);
    std::string result;
    const char* position = valid.data();
    for (; position < valid.data() + valid.size() && count > 0; position = g_utf8_next_char(position), --count) {
        char bytes[6];
        result.append(bytes, static_cast<std::size_t>(g_unichar_to_utf8(recase(g_utf8_get_char(position)), bytes)));
    }
    return result.append(position, valid.data() + valid.size());
}

std::string Hash(GChecksumType type, std::string_view bytes) {
    return CopyAndFree(g_compute_checksum_for_data(type, reinterpret_cast<const guchar*>(bytes.data()), bytes.size()));
}

}  // namespace

std::size_t CountCharacters(std::string_view text) {
    return static_cast<std::size_t>(std::ranges::count_if(text, BeginsCharacter));
}

std::string_view Characters(std::string_view text, std::size_t first, std::size_t count) {
    const auto skip = [text](std::size_t from, std::size_t characters) {
        while (from < text.size() && characters > 0) {
            do ++from;
            while (from < text.size() && !BeginsCharacter(text[from]));
            --characters;
        }
        return from;
    };
    const std::size_t begin = skip(0, first);
    return text.substr(begin, skip(begin, count) - begin);
}

std::string ToLower(std::string_view text) { return Recase(text, &g_unichar_tolower); }
std::string ToUpper(std::string_view text) { return Recase(text, &g_unichar_toupper); }
std::string Capitalised(std::string_view text) { return Recase(text, &g_unichar_toupper, 1); }

std::string ToSnakeCase(std::string_view name) {
    std::string result;
    for (const char letter : name) {
        if (letter >= 'A' && letter <= 'Z') result += '_';
        result += letter;
    }
    return ToLower(result);
}

std::string WithoutInvalidBytes(std::string_view text) {
    std::string result;
    while (!text.empty()) {
        const gchar* end = nullptr;
        const bool isValid = g_utf8_validate(text.data(), static_cast<gssize>(text.size()), &end);
        const auto valid = static_cast<std::size_t>(end - text.data());
        result.append(text.substr(0, valid));
        if (isValid) break;
        const bool isNul = text[valid] == '\0';  // valid, although GLib stops there
        result.append(isNul ? std::string_view("\0", 1) : std::string_view("\uFFFD"));
        text.remove_prefix(valid + 1);
    }
    return result;
}

std::string_view Trim(std::string_view text) {
    const char* begin = text.data();
    const char* end = begin + text.size();
    const auto isSpace = [&end](const char* at) {
        return g_unichar_isspace(g_utf8_get_char_validated(at, end - at)) != 0;
    };
    while (begin < end && isSpace(begin)) begin = g_utf8_next_char(begin);
    while (begin < end) {
        const char* const last = g_utf8_find_prev_char(begin, end);
        if (!last || !isSpace(last)) break;
        end = last;
    }
    return {begin, end};
}

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (std::size_t begin = 0;;) {
        const std::size_t end = text.find(separator, begin);
        parts.emplace_back(text.substr(begin, end - begin));
        if (end == std::string_view::npos) return parts;
        begin = end + 1;
    }
}

std::string ReplaceAll(std::string text, std::string_view part, std::string_view by) {
    if (part.empty()) return text;
    for (std::size_t position = 0; (position = text.find(part, position)) != std::string::npos; position += by.size())
        text.replace(position, part.size(), by);
    return text;
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    return std::ranges::equal(a, b, {}, LowerAscii, LowerAscii);
}

bool ContainsIgnoringCase(std::string_view text, std::string_view part) {
    return ToLower(text).find(ToLower(part)) != std::string::npos;
}

std::string ReplacePlaceholders(std::string_view text, const std::vector<std::string>& values) {
    std::string result;
    for (std::size_t open; (open = text.find('{')) != std::string_view::npos;) {
        result.append(text.substr(0, open));
        text.remove_prefix(open);
        const std::size_t close = text.find('}');
        if (close == std::string_view::npos) break;
        const std::string_view inside = text.substr(1, close - 1);
        const std::size_t colon = inside.find(':');
        const std::string_view zeros = colon == std::string_view::npos ? "" : inside.substr(colon + 1);
        const std::optional<std::size_t> index = ParseInt<std::size_t>(inside.substr(0, colon));
        if (index && *index < values.size() && zeros.find_first_not_of('0') == std::string_view::npos) {
            const std::string& value = values[*index];
            result.append(value.size() < zeros.size() ? zeros.size() - value.size() : 0, '0').append(value);
            text.remove_prefix(close + 1);
        } else {
            result += '{';
            text.remove_prefix(1);
        }
    }
    return result.append(text);
}

std::optional<double> ParseDouble(std::string_view text) {
    std::string number(Trim(text));
    if (const std::size_t comma = number.find(','); comma != std::string::npos && number.find('.') == std::string::npos)
        number[comma] = '.';
    const char* const begin = number.data() + (number.starts_with('+') && !number.starts_with("+-") ? 1 : 0);
    const char* const end = number.data() + number.size();
    double value = 0;
    const auto [last, failure] = std::from_chars(begin, end, value);
    if (failure != std::errc() || last != end || !std::isfinite(value)) return std::nullopt;
    return value;
}

std::string Sha256(std::string_view bytes) { return Hash(G_CHECKSUM_SHA256, bytes); }
std::string Md5(std::string_view bytes) { return Hash(G_CHECKSUM_MD5, bytes); }

}  // namespace Quenvel
