#include "story/phone/smartphone_choice_rules.h"

#include "books/story_texts.h"
#include "library/game_book.h"

namespace Quenvel {

// If the second point of view has no script of its own, a chapter with two points of view starts with the second one.
std::string SmartphoneChoiceRules::GetChapterHero(const GameBook& book) {
    const BookChapterContent* const content = book.CurrentChapter();
    if (!content) return std::string(StoryTexts::mainHero);
    const BookChapter& chapter = content->Chapter();
    const bool hasOwnScript = static_cast<bool>(chapter.secondPovLua);
    const bool isSecond = chapter.hasTwoPovs && book.Saves().selectSecondHero == hasOwnScript;
    return isSecond && !chapter.secondHeroName.empty() ? chapter.secondHeroName : std::string(StoryTexts::mainHero);
}

bool SmartphoneChoiceRules::MatchesChapterHero(const GameBook& book, std::string_view heroId) {
    const std::string hero = GetChapterHero(book);
    return heroId == hero || (heroId.empty() && hero == StoryTexts::mainHero);
}

}  // namespace Quenvel
