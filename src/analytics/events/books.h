#pragma once

#include "analytics/event.h"
#include "analytics/user_property.h"

// Books in the library, and how they are opened.
namespace Quenvel::events {

// The player tapped a cover.
inline AnalyticsEvent BookShown(std::string_view bookId, std::string_view place) {
    return {"book_shown", Reach::Everyone, {{"book_id", bookId}, ScreenPath(place)}};
}
inline AnalyticsEvent BookStarted(std::string_view bookId, std::string_view bookType, std::string_view language,
                                  std::string_view place) {
    return {"book_started",
            Reach::Everyone,
            {{"book_type", bookType}, {"book_id", bookId}, {"language", language}, ScreenPath(place)}};
}
// `action` is "open", "start", "restart" or "next".
inline AnalyticsEvent ChapterOpened(std::string_view bookId, std::string_view bookType, int number,
                                    std::string_view action, std::string_view place) {
    return {"chapter_opened",
            Reach::Everyone,
            {{"book_id", bookId},
             {"book_type", bookType},
             {"chapter", std::to_string(number)},
             {"action", action},
             ScreenPath(place)}};
}
inline AnalyticsEvent ChapterStarted(std::string_view bookId, std::string_view bookType, int number,
                                     std::string_view place) {
    return {"chapter_started",
            Reach::Everyone,
            {{"book_id", bookId},
             {"book_type", bookType},
             {"chapter", std::to_string(number)},
             {"stage", "start"},
             ScreenPath(place)}};
}

inline AnalyticsEvent PreviewReadPressed() { return {"preview_read_pressed", Reach::Product}; }
// `kind` is "book" or "chapter".
inline AnalyticsEvent RestartReading(std::string_view kind, int number, std::string_view bookId,
                                     std::string_view place) {
    return {"restart_reading",
            Reach::Everyone,
            {{"kind", kind}, {"chapter", number}, {"book_id", bookId}, ScreenPath(place)}};
}
inline AnalyticsEvent ChapterRestarted(std::string_view bookId, int number) {
    return {"chapter_restarted", Reach::Product, {{"book_id", bookId}, {"chapter", std::to_string(number)}}};
}
inline AnalyticsEvent BookLike(bool isLiked, std::string_view bookId, std::string_view place) {
    return {"book_like",
            Reach::Everyone,
            {{"liked", boost::json::value(isLiked), Reach::Product},
             {"liked", isLiked, Reach::Cloud},
             {"book_id", bookId},
             ScreenPath(place)}};
}
inline AnalyticsEvent LikeCleared(std::string_view bookId, int number, std::string_view bookType) {
    return {"like_cleared", Reach::Product, {{"book_id", bookId}, {"chapter", number}, {"book_type", bookType}}};
}

}  // namespace Quenvel::events

namespace Quenvel::properties {

inline UserProperty FirstBookSeen(std::string_view id) { return {"first_book_seen", UserProperty::SetOnce, id}; }
inline UserProperty LikedBooksCount(int count) { return {"liked_books_count", UserProperty::Set, count}; }
// "finished_fantasy_books", "started_regular_books" …
inline UserProperty BooksRead(std::string_view state, std::string_view type, int count) {
    return {fmt::format("{}_{}_books", state, type), UserProperty::Set, count};
}

}  // namespace Quenvel::properties
