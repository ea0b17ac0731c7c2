#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "content/book_cover_sprite.h"
#include "library/records/book.h"
#include "story/chapter/book_chapter_content.h"
#include "story/chapter_backgrounds.h"
#include "story/customization/book_hero_state.h"
#include "userdata/books/book_save_data.h"

namespace Quenvel {

struct ChapterBackground {
    PicturePtr picture;
    AmbianceColorKey light = AmbianceColorKey::without_effects;
};

// A book as the game knows it: what the catalogue says, what this player has read, and the chapter that is open.
class GameBook : public Owner {
  public:
    explicit GameBook(Book record);

    Book record;  // with the chapters that are out
    const std::string& Id() const { return record.id; }

    // Where the reader stands and what the story remembers. Whatever needs no rule is read and set there.
    BookSaveData& Saves() const;
    int ChapterProgress() const { return Saves().currentChapterProgress; }
    const ChapterData* CurrentChapterData() const;  // none at the end of the book
    bool IsEndBookProgress() const;
    std::string BookAnalyticsType() const;
    std::string BookAnalyticsCategory() const;
    BookCoverSprite& PreviewCover();  // the large picture

    // The open chapter; none outside a chapter.
    BookChapterContent* CurrentChapter() const;
    void OpenChapter(std::shared_ptr<const BookChapter> chapter);
    void UnloadChapterHeroBundles();
    TextAssetPtr GetChapterTextAsset(std::string_view language);  // writes down which variant it gave: ask once
    std::optional<ChapterBackground> GetChapterBackground(std::string_view name) const;
    std::optional<ChapterBackground> GetChapterBackgroundByIndex(std::size_t index) const;

    // Moves the saves on to the next chapter.
    void CompleteChapter();
    void AdvanceLastPaidChapter();  // opens one more chapter to this player

    bool IsPaidChoiceBought(int chapter, const std::string& position, PaidChoiceKind kind,
                            const std::string& answer) const;
    void AddPaidChoice(int chapter, const std::string& position, PaidChoiceKind kind, const std::string& answer);

    void AddLovePoints(const std::string& character, int points);
    int GetLovePoints(const std::string& character) const;
    void AddRemData(const std::string& rem);
    bool HasRemData(std::string_view rem) const;

    // The look of a hero in the open chapter, by a name that scripts use or by the hero's own id. None: no such hero.
    BookHeroStatePtr FindHeroByKey(std::string_view key);
    BookHeroStatePtr FindHeroById(std::string_view id);
    void SaveHeroState(const BookHeroState& state, bool rememberClothes = false);
};

}  // namespace Quenvel
