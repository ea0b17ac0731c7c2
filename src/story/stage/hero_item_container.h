#pragma once

#include <string_view>
#include <vector>

#include "books/heroes/book_hero_state.h"
#include "engine/view/pic.h"

namespace Quenvel {

// The parts of a hero's picture. Any of them may be missing.
struct HeroLook {
    const ChapterHeroBody* body = nullptr;
    const ChapterHeroHair* hair = nullptr;
    const ChapterHeroClothes* clothes = nullptr;
    std::vector<const ChapterHeroExtraItem*> extraItems;

    static HeroLook Of(const BookHeroState& hero);
};

// Returns the first face whose name contains the emotion, or nullptr. An empty emotion means "default". If the body has
// a single face, returns that one for any emotion.
PicturePtr FindEmotion(const ChapterHeroBody& body, std::string_view emotion);

// Returns the hero with this look and face as a single picture, which is composed once per size.
PicturePtr ComposeHero(const HeroLook& look, std::string_view emotion = {}, Color light = {}, bool isMirrored = false);

// Draws a hero: on the stage, in windows and on the phone. It is added to a picture in the layout:
//     Element<HeroItemContainer> hero{this, "hero"};
//     hero->ShowHero(*state, "smile");
class HeroItemContainer : public Component {
  public:
    // Fades from the look that is shown to the new one.
    void ShowHero(const BookHeroState& hero, std::string_view emotion = {}) { ShowLook(HeroLook::Of(hero), emotion); }
    void ShowLook(const HeroLook& look, std::string_view emotion = {});

    // For all heroes that are shown from now on.
    Color light;
    bool isMirrored = false;
};

}  // namespace Quenvel
