#pragma once

#include "engine/view/panel.h"
#include "story/dialogue/dialog_line.h"
#include "story/stage/hero_item_container.h"

namespace Quenvel {

// A hero on the stage.
class CustomCharacter : public Panel {
  public:
    void SetHero(BookHeroStatePtr hero_) { hero = std::move(hero_); }
    const BookHeroStatePtr& Hero() const { return hero; }

    // Enters from this side with the given emotion, or changes the face and clothes if the character is already on the
    // stage. Ends when the character has entered. An emotion that the hero lacks changes nothing.
    Task<> Show(std::string emotion, DialogSide side);
    void Hide(bool withoutAnimation);
    // Draws a hero in advance, in the size and light of this character.
    PicturePtr Prepare(const BookHeroState& next, std::string_view emotion);
    void SetLight(Color light) { look->light = light; }  // takes effect at the next line

  private:
    Vec FigureSize();

    BookHeroStatePtr hero;
    std::string face;
    bool isOnStage = false;
    float entranceOffset = 0;  // the offset from which the character entered
    Element<Pic> figure{this, "figure"};
    Element<HeroItemContainer> look{this, "figure"};
};

}  // namespace Quenvel
