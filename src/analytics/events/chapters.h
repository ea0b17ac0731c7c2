#pragma once

#include "analytics/event.h"
#include "analytics/user_property.h"

// Chapters and books that players finish or leave.
namespace Quenvel::events {

struct ClosedChapter {
    std::string_view reason;
    int number = 1;
    std::string_view bookId;
    int position = -1;
    std::string_view language;
    float share = 0;  // how much of the chapter was read, from 0 to 1
    std::string_view bookType;
};
inline AnalyticsEvent ChapterClosed2(const ClosedChapter& chapter) {
    return {"chapter_closed_2",
            Reach::Everyone,
            {{"book_id", chapter.bookId},
             {"chapter", chapter.number},
             {"progress", chapter.position},
             {"reason", chapter.reason},
             {"language", chapter.language},
             {"progress_percent", fmt::format("{:.0f}", chapter.share * 100)},
             {"book_type", chapter.bookType}}};
}

// `content` is the kind of content that the chapter shows at its end, `path` where it is stored.
inline AnalyticsEvent ChapterEnded(std::string_view bookType, std::string_view content, std::string_view path,
                                   std::string_view language) {
    return {"chapter_ended",
            Reach::Product,
            {{"book_type", bookType}, {"content", content}, {"path", path}, {"language", language}}};
}
inline AnalyticsEvent ChapterFinished(std::string_view bookId, std::string_view bookType, int number,
                                      int paidDialogues) {
    return {"chapter_finished",
            Reach::Product,
            {{"book_id", bookId},
             {"book_type", bookType},
             {"chapter", std::to_string(number)},
             {"paid_dialogues", std::to_string(paidDialogues)}}};
}
inline AnalyticsEvent ThirdChapterReached(std::string_view bookId) {
    return {"third_chapter_reached", Reach::Product, {{"book_id", bookId}}};
}

inline AnalyticsEvent BookFinished(std::string_view bookId, std::string_view bookType, int paidChoicesShown,
                                   int restarts, std::string_view language) {
    return {"book_finished",
            Reach::Product,
            {{"book_id", bookId},
             {"book_type", bookType},
             {"paid_choices_shown", std::to_string(paidChoicesShown)},
             {"restarts", std::to_string(restarts)},
             {"language", language}}};
}
inline AnalyticsEvent BookFinished2(std::string_view bookId, std::string_view bookType, int chapters, int restarts,
                                    std::string_view language, int paidChoicesMade) {
    return {"book_finished_2",
            Reach::Cloud,
            {{"book_id", bookId},
             {"chapter", std::to_string(chapters)},
             {"restarts", std::to_string(restarts)},
             {"language", language},
             {"book_type", bookType},
             {"paid_choices_made", std::to_string(paidChoicesMade)}}};
}

// `variant` is 1 for the chapter's main script and 2 for any other one.
inline AnalyticsEvent LuaStarted(int variant) { return {"lua_started", Reach::Product, {{"variant", variant}}}; }

// The looks are indexes in the hero's wardrobe. Each is a parameter of its own: "hair_0", "hair_1", "clothes_0" …
inline AnalyticsEvent ShowHeroSelection(std::string_view hero, const std::vector<int>& hairs,
                                        const std::vector<int>& clothes, int background) {
    AnalyticsEvent event{"showHeroSelection", Reach::Product, {{"hero", hero}, {"background", background}}};
    for (std::size_t i = 0; i < hairs.size(); ++i) event.parameters.emplace_back(fmt::format("hair_{}", i), hairs[i]);
    for (std::size_t i = 0; i < clothes.size(); ++i)
        event.parameters.emplace_back(fmt::format("clothes_{}", i), clothes[i]);
    return event;
}

}  // namespace Quenvel::events

namespace Quenvel::properties {

inline UserProperty LatestBookId(std::string_view id) { return {"latest_book_id", UserProperty::Set, id}; }
inline UserProperty LatestBookName(std::string_view name) { return {"latest_book_name", UserProperty::Set, name}; }
inline UserProperty LatestChapterId(int number) {
    return {"latest_chapter_id", UserProperty::Set, std::to_string(number)};
}
inline UserProperty FirstBook(std::string_view id) { return {"first_book", UserProperty::SetOnce, id}; }

}  // namespace Quenvel::properties
