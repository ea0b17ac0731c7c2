#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "analytics/events/currency.h"
#include "books/chapters/book_chapter_content.h"
#include "books/chapters/chapter_backgrounds.h"
#include "books/heroes/book_hero_state.h"
#include "books/records/book.h"
#include "content/book_cover_sprite.h"
#include "userdata/books/book_save_data.h"

namespace Quenvel {

struct ChapterBackground {
    PicturePtr picture;
    AmbianceColorKey light = AmbianceColorKey::without_effects;
};

struct BookPosition {
    int chapter = 0;
    int line = -1;  // -1 at the start of the chapter
};

// Published when the player restarts a chapter or a book. Subscribers reset what they store about it.
struct ReadingRestartedEvent {
    std::string bookId;
};

// A book: its record in the catalog, the player's progress and the open chapter.
class GameBook : public Owner {
  public:
    explicit GameBook(Book catalogRecord);

    Book record;  // contains only the chapters that have been released
    const std::string& Id() const { return record.id; }
    int ChapterCount() const { return static_cast<int>(record.chaptersData.size()); }
    int MaxAmountOfChapters() const;                           // including unreleased ones
    bool HasCalendar() const { return !allChapters.empty(); }  // is released chapter by chapter
    void ReleaseChapters(int count);                           // makes only the first `count` chapters available
    bool IsComingSoon() const { return record.comingSoon || record.chaptersData.empty(); }
    bool IsAvailableInCurrentLanguage() const;

    // The player's progress and the state of the story. Values without any rules are read and written directly.
    BookSaveData& Saves() const;
    int ChapterProgress() const { return std::min<int>(Saves().currentChapterProgress, ChapterCount()); }
    const ChapterData* CurrentChapterData() const;  // nullptr at the end of the book
    bool IsEndBookProgress() const { return ChapterProgress() >= ChapterCount(); }
    float ProgressPercent() const;  // from 0 to 1
    std::string BookAnalyticsType() const { return record.isFantasy ? "fantasy" : "regular"; }
    std::string BookAnalyticsCategory() const { return BookAnalyticsType(); }

    LatePicture cover;                                    // 3:4, for the menu
    BookCoverSprite& PreviewCover() { return *preview; }  // 9:16, the whole screen

    // The open chapter, or nullptr.
    BookChapterContent* CurrentChapter() const { return openChapter.get(); }
    void OpenChapter(std::shared_ptr<const BookChapter> chapter);
    void UnloadChapterHeroBundles();                              // closes the chapter
    TextAssetPtr GetChapterTextAsset(std::string_view language);  // also stores which variant it chose
    std::optional<ChapterBackground> GetChapterBackground(std::string_view name) const;
    std::optional<ChapterBackground> GetChapterBackgroundByIndex(std::size_t index) const;

    void CompleteChapter();         // moves the player to the next one
    void AdvanceLastPaidChapter();  // unlocks the next chapter for the player
    void RestartChapter();          // the last one if the book is finished
    void RestartBook();             // purchases are kept
    void ResetSavesToChapter(int chapter);

    // Accepts a purchase a few positions away, because stories may be edited after the player has bought an answer.
    bool IsPaidChoiceBought(int chapter, const std::string& position, PaidChoiceKind kind,
                            const std::string& answer) const;
    void AddPaidChoice(int chapter, const std::string& position, PaidChoiceKind kind, const std::string& answer);

    void AddLovePoints(const std::string& character, int points);
    int GetLovePoints(const std::string& character) const;
    void AddRemData(const std::string& rem) { Saves().AddRemData(rem); }
    bool HasRemData(std::string_view rem) const;

    // Takes a snapshot of the story's state. The returned function restores it, but keeps purchases.
    std::function<void()> Remember();

    // The heroes of the open chapter and their looks, implemented in game_book_heroes.cpp. A key is a name that scripts
    // use. Both functions return nullptr if there is no such hero.
    BookHeroStatePtr FindHeroByKey(std::string_view key);
    BookHeroStatePtr FindHeroById(std::string_view id);
    void SaveHeroState(const BookHeroState& state, bool rememberClothes = false);

    BookAnalyticsInfo AnalyticsInfo() const;
    // The player's position for analytics. While rating, survey and offers are open after a chapter, it is the end of
    // that chapter, although the next one is already saved.
    BookPosition Position() const;

  private:
    std::vector<ChapterData> allChapters;  // only if `HasCalendar()`
    std::unique_ptr<BookCoverSprite> preview;
    std::unique_ptr<BookChapterContent> openChapter;
};

}  // namespace Quenvel
