#pragma once

#include "engine/motion/tween.h"
#include "engine/view/panel.h"
#include "story/dialogue/dialog_line.h"
#include "story/stage/hero_item_container.h"

namespace Quenvel {

// A hero on the stage.
class CustomCharacter : public Panel {
  public:
    void SetHero(BookHeroStatePtr hero_) { hero = std::move(hero_); }
    const BookHeroStatePtr& Hero() const { return hero; }

    // Enters from this side, unless the character is on the stage already, and then changes the face and clothes. Ends
    // when the character has entered. If the hero lacks the emotion, the face stays, which is the usual one at first.
    Task<> Show(std::string emotion, DialogSide side);
    void Hide();
    void FinishMotion() { motion.Finish(); }
    void PlayEyeshine();
    // Draws a hero in advance, in the size and light of this character.
    PicturePtr Prepare(const BookHeroState& next, std::string_view emotion, DialogSide side);
    void SetLight(Color light) { look->light = light; }  // takes effect at the next line

  private:
    Task<> Enter(DialogSide side);
    Vec FigureSize();

    BookHeroStatePtr hero;
    std::string face;
    bool isOnStage = false;
    float outside = 0;  // the offset at which the character is beside the screen
    TweenHandle motion;
    Element<Pic> figure{this, "figure"};
    Element<HeroItemContainer> look{this, "figure"};
    Element<Node> eyeshine{this, "eyeshine"};
};

}  // namespace Quenvel
