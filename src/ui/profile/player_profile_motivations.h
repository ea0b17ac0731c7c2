#pragma once

#include "engine/view/panel.h"
#include "userdata/motivations.h"

namespace Quenvel {

// One thing that stories reward: the player's points and the title that they earn among all players.
class PlayerProfileMotivationButton : public Panel {
  public:
    void SetPoints(EmotionsType itsType, int itsPoints);
    void SetTop(bool isTop) { Root().ShowState(isTop ? "top" : "usual"); }

  private:
    void ShowTitle();

    Element<Pic> icon{this, "icon"};
    Element<Text> pointsLabel{this, "pointsLabel"};
    Element<Text> titleLabel{this, "titleLabel"};

    EmotionsType type = EmotionsType::ROMANTIC;
    int points = 0;
    int playerCount = 1000;  // until the database says
    json::object best;       // players by id
    Connection countFollower, bestFollower;
};

// All four, the player's best one highlighted.
class PlayerProfileMotivations : public Panel {
  public:
    void SetMotivations(const Motivations::Points& points);

  private:
    Copies<PlayerProfileMotivationButton> buttons{this, "button"};
    Element<Text> bestType{this, "bestType"};
};

}  // namespace Quenvel
