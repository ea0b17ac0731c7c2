#include "analytics/events/startup.h"

#include <glib.h>

namespace Quenvel::events {

AnalyticsEvent ConfigValue(std::string_view key, std::string_view value) {
    constexpr std::size_t longest = 100;
    std::string sent(value);
    if (value.size() > longest) {
        const std::unique_ptr<char, decltype(&g_free)> digest(
            g_compute_checksum_for_data(G_CHECKSUM_MD5, reinterpret_cast<const guchar*>(value.data()), value.size()),
            g_free);
        sent = digest.get();
    }
    return {"config_value", Reach::Cloud, {{"key", key}, {"value", sent}}};
}

}  // namespace Quenvel::events
