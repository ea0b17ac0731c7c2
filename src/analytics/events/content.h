#pragma once

#include "analytics/event.h"

// Loading books, and errors in their content.
namespace Quenvel::events {

// `chapter` is negative if there is none.
inline AnalyticsEvent Loader2(std::string_view status, std::string_view reason, std::string_view place,
                              std::string_view bookId, int chapter) {
    std::vector<EventParameter> progress;
    if (chapter >= 0) progress.emplace_back("chapter", chapter);
    return {"loader_2",
            Reach::Cloud,
            {{"status", status}, {"type", reason}, IfSet("book_id", bookId), std::move(progress), ScreenPath(place)}};
}

inline AnalyticsEvent ContentError(std::string_view message) {
    return {"content_error", Reach::Everyone, {{"message", message}}};
}

}  // namespace Quenvel::events
