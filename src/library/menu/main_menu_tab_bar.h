#pragma once

#include "engine/view/panel.h"

namespace Quenvel {

// The ways to all books and to the chapters of the week: the piece `BooksOrNew`. It is there for players for whom books
// come out chapter by chapter.
class MainMenuTabBar : public Panel {
    Element<Button> booksButton{this, "booksButton"};
    Element<Button> newReleasesButton{this, "newReleasesButton"};
    Element<Node> newReleasesPulseAnimation{this, "newReleasesPulseAnimation"};

    void OnCreated() override;
};

}  // namespace Quenvel
