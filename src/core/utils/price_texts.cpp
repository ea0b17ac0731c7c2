#include "core/utils/price_texts.h"

#include <cmath>
#include <cstdint>

#include "engine/text/strings.h"

namespace Quenvel {

namespace {

struct Price {
    std::size_t start = 0;
    std::size_t length = 0;
    std::int64_t cents = 0;
    std::string decimalMark;  // empty for whole amounts
    std::string groupMark;    // between thousands; empty if there is none
};

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// The length in bytes of the separator that the text begins with, or 0. Separators in numbers are the comma, the point,
// the apostrophe, the space and the non-breaking spaces.
std::size_t MarkLength(std::string_view text) {
    for (const std::string_view mark : {",", ".", "'", " ", "\u00A0", "\u202F"})
        if (text.starts_with(mark)) return mark.size();
    return 0;
}

std::optional<Price> Find(std::string_view text) {
    Price price;
    while (price.start < text.size() && !IsDigit(text[price.start])) ++price.start;
    if (price.start == text.size()) return std::nullopt;

    std::string digits;
    std::size_t digitsAfterMark = 0;
    std::string lastMark;
    std::size_t at = price.start;
    while (at < text.size()) {
        const std::size_t mark = IsDigit(text[at]) ? 0 : MarkLength(text.substr(at));
        if (mark == 0 && !IsDigit(text[at])) break;
        if (mark > 0) {
            if (at + mark >= text.size() || !IsDigit(text[at + mark])) break;
            if (!lastMark.empty()) price.groupMark = lastMark;
            lastMark = text.substr(at, mark);
            digitsAfterMark = 0;
            at += mark;
        }
        digits += text[at++];
        ++digitsAfterMark;
    }
    price.length = at - price.start;
    const bool hasCents = (lastMark == "," || lastMark == ".") && digitsAfterMark <= 2;
    (hasCents ? price.decimalMark : price.groupMark) = lastMark;
    digits.append(hasCents ? 2 - digitsAfterMark : 2, '0');
    const std::optional<std::int64_t> cents = ParseInt<std::int64_t>(digits);
    if (!cents) return std::nullopt;
    price.cents = *cents;
    return price;
}

std::string Write(std::string_view text, const Price& price, std::int64_t cents) {
    std::string number = std::to_string(cents / 100);
    if (!price.groupMark.empty())
        for (std::size_t left = number.size(); left > 3;) number.insert(left -= 3, price.groupMark);
    const std::string_view usualMark = price.groupMark == "." ? "," : ".";
    if (!price.decimalMark.empty() || cents % 100 != 0)
        number += fmt::format("{}{:02}", price.decimalMark.empty() ? usualMark : price.decimalMark, cents % 100);
    return std::string(text).replace(price.start, price.length, number);
}

}  // namespace

std::optional<double> FindPrice(std::string_view text) {
    const std::optional<Price> price = Find(text);
    if (!price) return std::nullopt;
    return static_cast<double>(price->cents) / 100;
}

std::string GetDoubledPriceText(std::string_view text) {
    const std::optional<Price> price = Find(text);
    return price ? Write(text, *price, price->cents * 2) : "";
}

std::string GetHalvedPriceText(std::string_view text) {
    const std::optional<Price> price = Find(text);
    return price ? Write(text, *price, price->cents / 2) : "";
}

std::string ReplacePriceInText(std::string_view text, double value) {
    const std::optional<Price> price = Find(text);
    return price ? Write(text, *price, std::llrint(value * 100)) : "";
}

}  // namespace Quenvel
