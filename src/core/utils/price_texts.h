#pragma once

#include <optional>
#include <string>
#include <string_view>

// Prices as stores write them: "$1,299.00", "4,99 €", "¥480".
namespace Quenvel {

// The first number in the text. The last comma or point counts as decimal mark when one or two digits follow it.
std::optional<double> FindPrice(std::string_view text);

// The text with twice or half its price, in the same form; empty when there is no price in it. Half a price is cut to
// whole cents.
std::string GetDoubledPriceText(std::string_view price);
std::string GetHalvedPriceText(std::string_view price);
// With another price.
std::string GetPriceTextWith(std::string_view price, double value);

}  // namespace Quenvel
