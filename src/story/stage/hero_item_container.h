#pragma once

#include <string_view>
#include <vector>

#include "books/heroes/book_hero_state.h"
#include "engine/view/pic.h"

namespace Quenvel {

// What a hero's picture is made of. Anything may be missing.
struct HeroLook {
    const ChapterHeroBody* body = nullptr;
    const ChapterHeroHair* hair = nullptr;
    const ChapterHeroClothes* clothes = nullptr;
    std::vector<const ChapterHeroExtraItem*> extraItems;

    static HeroLook Of(const BookHeroState& hero);
};

// The face for an expression: the first whose name has it in it, "default" for none. A body with a single face wears it
// always. None: there is no such face.
PicturePtr FindEmotion(const ChapterHeroBody& body, std::string_view emotion);

// The look with this face as one picture, composed once for each size.
PicturePtr ComposeHero(const HeroLook& look, std::string_view emotion = {}, Color light = {});

// Draws a hero, wherever one is seen: on the stage, in windows, on the phone. It is added to a picture of the layout:
//     Element<HeroItemContainer> hero{this, "hero"};
//     hero->ShowHero(*state, "smile");
class HeroItemContainer : public Component {
  public:
    // Another face or look than the one that is shown comes softly.
    void ShowHero(const BookHeroState& hero, std::string_view emotion = {}) { ShowLook(HeroLook::Of(hero), emotion); }
    void ShowLook(const HeroLook& look, std::string_view emotion = {});

    Color light;  // in which heroes are shown from now on
};

}  // namespace Quenvel
