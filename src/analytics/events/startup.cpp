#include "analytics/events/startup.h"

#include "engine/text/strings.h"

namespace Quenvel::events {

namespace {

// Characters outside ASCII count as "?".
std::string Digest(std::string_view value) {
    std::string ascii;
    for (const char byte : value)
        if ((byte & 0xC0) != 0x80) ascii += (byte & 0x80) != 0 ? '?' : byte;  // only the first byte of a character
    return ToUpper(Md5(ascii));
}

}  // namespace

AnalyticsEvent ConfigValue(std::string_view key, std::string_view value) {
    constexpr std::size_t maxLength = 100;
    return {"config_value",
            Reach::Cloud,
            {{"key", key}, {"value", CountCharacters(value) > maxLength ? Digest(value) : std::string(value)}}};
}

}  // namespace Quenvel::events
