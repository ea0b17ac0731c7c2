#pragma once

#include "engine/view/panel.h"
#include "story/dialogue/dialog_line.h"
#include "story/stage/hero_item_container.h"

namespace Quenvel {

// A hero on the stage.
class CustomCharacter : public Panel {
  public:
    void SetHero(BookHeroStatePtr itsHero) { hero = std::move(itsHero); }
    const BookHeroStatePtr& Hero() const { return hero; }

    // Comes from that side with this face, or changes face and clothes if it is there. Ends when it is there. A face
    // that the hero lacks changes nothing.
    Task<> Show(std::string emotion, DialogSide side);
    void Hide(bool withoutAnimation);
    // How any hero will look in its place, drawn before it is needed.
    PicturePtr Prepare(const BookHeroState& next, std::string_view emotion);
    void SetLight(Color light) { look->light = light; }  // from its next line on

  private:
    Vec FigureSize();

    BookHeroStatePtr hero;
    std::string face;
    bool isThere = false;
    float entrance = 0;  // where it came from
    Element<Pic> figure{this, "figure"};
    Element<HeroItemContainer> look{this, "figure"};
};

}  // namespace Quenvel
