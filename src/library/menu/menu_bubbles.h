#pragma once

#include <string>

#include "engine/view/panel.h"

namespace Quenvel {

// A small button on the library's picture that opens something else. The array in menu_bubbles.cpp lists all of them.
struct MenuBubble {
    const char* name;     // `BubblesListData` orders the buttons by it
    const char* picture;  // for a dark background
    const char* textKey;
    bool (*isShown)();
    void (*open)();
    DateTime (*end)() = nullptr;  // shows a countdown to this moment in place of the text
};

// Whenever a window opens or closes, checks again which bubbles to show.
class MenuBubbles : public Panel {
  public:
    void Refresh();

  private:
    void OnCreated() override;
    Button& Make(const MenuBubble& bubble);

    Copies<Button> plain{this, "bubble"};
    Copies<Button> timed{this, "timedBubble"};
    std::vector<Ref<Button>> buttons;  // in the order of the array
};

}  // namespace Quenvel
