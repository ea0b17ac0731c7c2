#pragma once

#include "engine/view/panel.h"
#include "userdata/motivations.h"

namespace Quenvel {

// One motivation, such as romance or wealth: the player's points and the title for the rank among all players.
class PlayerProfileMotivationButton : public Panel {
  public:
    void SetPoints(EmotionsType newType, int newPoints);
    void SetTop(bool isTop) { Root().ShowState(isTop ? "top" : "usual"); }

  private:
    void ShowTitle();

    Element<Pic> icon{this, "icon"};
    Element<Text> pointsLabel{this, "pointsLabel"};
    Element<Text> titleLabel{this, "titleLabel"};

    EmotionsType type = EmotionsType::ROMANTIC;
    int points = 0;
    int playerCount = 1000;   // until the server returns the real number
    json::object topPlayers;  // by player ID
    Connection countConnection, topPlayersConnection;
};

// All four motivations, with the player's strongest one highlighted.
class PlayerProfileMotivations : public Panel {
  public:
    void SetMotivations(const Motivations::Points& points);

  private:
    Copies<PlayerProfileMotivationButton> buttons{this, "button"};
    Element<Text> bestType{this, "bestType"};
};

}  // namespace Quenvel
