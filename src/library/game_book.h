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

// A chapter or a whole book starts anew: what was remembered outside its saves ends.
struct ReadingBegunAgainEvent {
    std::string bookId;
};

// A book as the game knows it: what the catalogue says, what this player has read, and the chapter that is open.
class GameBook : public Owner {
  public:
    explicit GameBook(Book itsRecord);

    Book record;  // with the chapters that are out
    const std::string& Id() const { return record.id; }
    int ChapterCount() const { return static_cast<int>(record.chaptersData.size()); }
    int MaxAmountOfChapters() const;                           // with those to come
    bool HasCalendar() const { return !allChapters.empty(); }  // chapters come one by one
    void ReleaseChapters(int out);                             // leaves those that are out
    bool IsComingSoon() const { return record.comingSoon || record.chaptersData.empty(); }
    bool IsAvailableInCurrentLanguage() const;

    // Where the reader stands and what the story remembers. Whatever needs no rule is read and set there.
    BookSaveData& Saves() const;
    int ChapterProgress() const { return std::min<int>(Saves().currentChapterProgress, ChapterCount()); }
    const ChapterData* CurrentChapterData() const;  // none at the end of the book
    bool IsEndBookProgress() const { return ChapterProgress() >= ChapterCount(); }
    float ProgressPercent() const;  // share of the book that was read, 0 to 1
    std::string BookAnalyticsType() const { return record.isFantasy ? "fantasy" : "regular"; }
    std::string BookAnalyticsCategory() const { return BookAnalyticsType(); }

    LatePicture cover;                                    // 3:4, for the menu
    BookCoverSprite& PreviewCover() { return *preview; }  // 9:16, the whole screen

    // The open chapter; none outside a chapter.
    BookChapterContent* CurrentChapter() const { return openChapter.get(); }
    void OpenChapter(std::shared_ptr<const BookChapter> chapter);
    void UnloadChapterHeroBundles();                              // closes the chapter
    TextAssetPtr GetChapterTextAsset(std::string_view language);  // writes down which variant it gave: ask once
    std::optional<ChapterBackground> GetChapterBackground(std::string_view name) const;
    std::optional<ChapterBackground> GetChapterBackgroundByIndex(std::size_t index) const;

    void CompleteChapter();         // moves the saves on to the next one
    void AdvanceLastPaidChapter();  // opens one more chapter to this player
    void RestartChapter();          // of a finished book: the last one
    void RestartBook();             // what was bought stays bought
    void ResetSavesToChapter(int chapter);

    // An answer is also found a few positions away: stories are mended after they were sold.
    bool IsPaidChoiceBought(int chapter, const std::string& position, PaidChoiceKind kind,
                            const std::string& answer) const;
    void AddPaidChoice(int chapter, const std::string& position, PaidChoiceKind kind, const std::string& answer);

    void AddLovePoints(const std::string& character, int points);
    int GetLovePoints(const std::string& character) const;
    void AddRemData(const std::string& rem) { Saves().AddRemData(rem); }
    bool HasRemData(std::string_view rem) const;

    // The story as it stands, for a reader who goes back: the result brings it back, and keeps what was bought.
    std::function<void()> Remember();

    // The look of a hero in the open chapter, by a name that scripts use or by the hero's own id. None: no such hero.
    // (game_book_heroes.cpp)
    BookHeroStatePtr FindHeroByKey(std::string_view key);
    BookHeroStatePtr FindHeroById(std::string_view id);
    void SaveHeroState(const BookHeroState& state, bool rememberClothes = false);

    BookAnalyticsInfo AnalyticsInfo() const;

  private:
    std::vector<ChapterData> allChapters;  // of a book with a calendar
    std::unique_ptr<BookCoverSprite> preview;
    std::unique_ptr<BookChapterContent> openChapter;
};

}  // namespace Quenvel
