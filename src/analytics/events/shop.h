#pragma once

#include "analytics/event.h"

// The shop and its buttons.
namespace Quenvel::events {

inline AnalyticsEvent ShopOpen(std::string_view path, std::string_view source) {
    return {"shop_open",
            Reach::Everyone,
            {IfSet("source", source, Reach::Cloud), {"source", source, Reach::Product}, ScreenPath(path)}};
}
inline AnalyticsEvent DiamondsPurchasedPressed(std::string_view scene, std::string_view diamonds) {
    return {"diamonds_purchased_pressed", Reach::Product, {{"scene", scene}, {"diamonds_count", diamonds}}};
}
inline AnalyticsEvent TicketsPurchasedPressed(std::string_view scene, std::string_view detail) {
    return {"tickets_purchased_pressed", Reach::Product, {{"scene", scene}, {"detail", detail}}};
}
inline AnalyticsEvent TopShopBannerPressed(std::string_view scene, std::string_view product) {
    return {"top_shop_banner_pressed", Reach::Product, {{"scene", scene}, {"product_id", product}}};
}

inline AnalyticsEvent WindowClose(std::string_view window) {
    return {"window_close", Reach::Product, {{"window", window}}};
}

}  // namespace Quenvel::events
