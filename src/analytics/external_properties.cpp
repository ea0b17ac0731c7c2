#include "analytics/external_properties.h"

#include <algorithm>
#include <cctype>

#include "platform/product_analytics.h"

namespace Quenvel {

void SetExternalProperty(std::string_view name, std::string_view value) {
    constexpr std::size_t maxLength = 40;
    const auto isPlain = [](unsigned char character) { return std::isalnum(character) || character == '_'; };
    if (name.empty() || name.size() > maxLength || !std::ranges::all_of(name, isPlain)) return;
    if (ProductAnalytics* const client = ProductAnalytics::Find()) client->SetExternalUserProperty(name, value);
}

}  // namespace Quenvel
