#pragma once

#include "analytics/event.h"

// Names, bodies, hair, clothes and things of heroes. The kind is that of the item: "name", "hair", "clothes" …
namespace Quenvel::events {

inline AnalyticsEvent CustomizationItemSelected2(std::string_view kind, std::string_view item, bool isFree,
                                                 std::string_view path, int price) {
    return {"customization_item_selected_2",
            Reach::Everyone,
            {{"category", kind}, {"item", item}, {"is_free", isFree}, ScreenPath(path), {"price", price}}};
}
inline AnalyticsEvent WardrobeItemChosen2(std::string_view kind, std::string_view item, bool isFree,
                                          std::string_view path) {
    return {"wardrobe_item_chosen_2",
            Reach::Everyone,
            {{"category", kind}, {"item", item}, {"is_free", isFree}, ScreenPath(path)}};
}

}  // namespace Quenvel::events
