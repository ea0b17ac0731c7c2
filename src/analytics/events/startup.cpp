#include "analytics/events/startup.h"

#include "engine/text/strings.h"

namespace Quenvel::events {

AnalyticsEvent ConfigValue(std::string_view key, std::string_view value) {
    constexpr std::size_t maxLength = 100;
    return {"config_value",
            Reach::Cloud,
            {{"key", key}, {"value", CountCharacters(value) > maxLength ? ToUpper(Md5(value)) : std::string(value)}}};
}

}  // namespace Quenvel::events
