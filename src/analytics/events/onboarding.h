#pragma once

#include "analytics/event.h"
#include "analytics/user_property.h"

// The first run of a new player.
namespace Quenvel::events {

inline AnalyticsEvent OnboardingSelectionBook(std::string_view book, std::string_view source) {
    return {"onboarding_selection_book", Reach::Everyone, {{"book_id", book}, {"source", source}}};
}

// One step of the onboarding. `text` is what the player reads there.
inline AnalyticsEvent OnboardingShown(std::string_view step, std::string_view text, std::string_view place) {
    return {"onboarding_shown", Reach::Everyone, {IfSet("step", step), IfSet("text", text), ScreenPath(place)}};
}
// A book that the onboarding offers.
inline AnalyticsEvent OnboardingView(std::string_view book, std::string_view place) {
    return {"onboarding_view", Reach::Cloud, {IfSet("book_id", book), ScreenPathIfSet(place)}};
}

// The first attribution data of this player has arrived.
inline AnalyticsEvent FirstAttribution() { return {"first_attribution", Reach::Product}; }
inline AnalyticsEvent FirstAttributionSecond() { return {"first_attribution_2", Reach::Product}; }

}  // namespace Quenvel::events

namespace Quenvel::properties {

inline UserProperty OnboardingBookId(std::string_view book) { return {"onboarding_book_id", UserProperty::Set, book}; }
inline UserProperty StartedCampaignBookId(std::string_view book) {
    return {"started_campain_book_id", UserProperty::SetOnce, book};
}

}  // namespace Quenvel::properties
