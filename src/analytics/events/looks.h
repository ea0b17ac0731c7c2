#pragma once

#include "analytics/event.h"

// Names, bodies, hair, clothes and other items of heroes. `kind` is the kind of item: "name", "hair", "clothes" …
namespace Quenvel::events {

inline AnalyticsEvent CustomizationItemSelected2(std::string_view kind, std::string_view item, bool isFree,
                                                 std::string_view path, int price) {
    return {"customization_item_selected_2",
            Reach::Everyone,
            {{"category", kind}, {"item", item}, {"is_free", isFree}, {"price", price}, ScreenPath(path)}};
}
inline AnalyticsEvent WardrobeItemChosen2(std::string_view kind, std::string_view item, bool isFree,
                                          std::string_view path) {
    return {"wardrobe_item_chosen_2",
            Reach::Cloud,
            {{"category", kind}, {"item", item}, {"is_free", isFree}, ScreenPath(path)}};
}
// The same two events for items that the player looks at without choosing them.
inline AnalyticsEvent CustomizationItemShown2(std::string_view kind, std::string_view item, bool isFree,
                                              std::string_view path, int price) {
    return {"customization_item_shown_2",
            Reach::Cloud,
            {{"category", kind}, {"item", item}, {"is_free", isFree}, {"price", price}, ScreenPath(path)}};
}
inline AnalyticsEvent WardrobeItemShown2(std::string_view kind, std::string_view item, bool isFree,
                                         std::string_view path) {
    return {"wardrobe_item_shown_2",
            Reach::Cloud,
            {{"category", kind}, {"item", item}, {"is_free", isFree}, ScreenPath(path)}};
}

inline AnalyticsEvent ItemCustomizationSelected(std::string_view item, int price, std::string_view kind,
                                                std::string_view tags) {
    return {"item_customization_selected",
            Reach::Product,
            {{"item", item},
             {"price", price},
             {"kind", kind},
             IfSet("tags", tags == "{}" || tags == "null" ? std::string_view() : tags)}};
}

// A paid look. Paid answers and items send an event of the same name, but with other parameters.
inline AnalyticsEvent CrystalSpentOnCustomization(int price, std::string_view kind, std::string_view item) {
    return {"crystal_spent_on", Reach::Product, {{"price", price}, {"kind", kind}, {"item", item}}};
}

}  // namespace Quenvel::events
