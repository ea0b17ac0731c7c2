#pragma once

#include "engine/view/panel.h"

namespace Quenvel {

// Two buttons that switch between all books and the release calendar (`BooksOrNew` in layouts). Hidden if the player
// has no release calendar.
class MainMenuTabBar : public Panel {
    Element<Button> booksButton{this, "booksButton"};
    Element<Button> newReleasesButton{this, "newReleasesButton"};
    Element<Node> newReleasesPulseAnimation{this, "newReleasesPulseAnimation"};

    void OnCreated() override;
    void UpdateMarker();
};

}  // namespace Quenvel
