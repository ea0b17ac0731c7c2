#pragma once

#include "analytics/event.h"
#include "analytics/user_property.h"

// The first run of a new player.
namespace Quenvel::events {

inline AnalyticsEvent OnboardingSelectionBook(std::string_view book, std::string_view source) {
    return {"onboarding_selection_book", Reach::Everyone, {{"book_id", book}, {"source", source}}};
}

}  // namespace Quenvel::events

namespace Quenvel::properties {

inline UserProperty StartedCampaignBookId(std::string_view book) {
    return {"started_campain_book_id", UserProperty::SetOnce, book};
}

}  // namespace Quenvel::properties
