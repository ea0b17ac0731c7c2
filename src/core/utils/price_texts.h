#pragma once

#include <optional>
#include <string>
#include <string_view>

// Prices as stores write them: "$1,299.00", "4,99 €", "¥480".
namespace Quenvel {

// The first number in the text. The last comma or point counts as decimal mark when one or two digits follow it.
std::optional<double> FindPrice(std::string_view text);

// Return the text with its price doubled or halved, in the same format, or an empty text if it has no price. Half a
// price is rounded down to whole cents.
std::string GetDoubledPriceText(std::string_view price);
std::string GetHalvedPriceText(std::string_view price);
// Returns the text with another price, in the same format.
std::string ReplacePriceInText(std::string_view price, double value);

}  // namespace Quenvel
