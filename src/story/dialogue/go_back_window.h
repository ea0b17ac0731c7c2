#pragma once

#include "books/heroes/book_hero_state.h"
#include "core/game.h"
#include "engine/render/picture.h"
#include "story/buttons/story_scene_input_controller.h"
#include "story/stage/hero_item_container.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

struct GoBackData {
    BookHeroStatePtr chapterHero;
    std::string playerName;
    PicturePtr background;  // of the stage
    MissedChoice choice;
};

// Offers to go back to a choice whose paid answer was missed. Members go back; other players are offered a membership.
class GoBackWindow : public DefaultAnimatedWindow, public IParametrizedWindow<GoBackData> {
  public:
    GoBackWindow() : DefaultAnimatedWindow("GoBackWindow") {}
    void HandleParameters() override;

    // After going back, the player reads known lines until the next choice. Analytics mark them.
    struct Replay : Singleton<Replay> {
        bool isActive = false;
    };

  private:
    void OnCreated() override;
    void OnGoBackPressed();
    void GoBack();

    Element<Button> goBack{this, "goBack"};
    Element<Node> nameLabel{this, "nameLabel"};
    Element<Node> forMembers{this, "forMembers"};
    Element<Pic> background{this, "background"};
    Element<HeroItemContainer> heroItem{this, "hero"};
};

}  // namespace Quenvel
