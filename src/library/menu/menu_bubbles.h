#pragma once

#include <string>

#include "engine/view/panel.h"

namespace Quenvel {

// A small button over the library's picture that leads elsewhere. All of them stand in the array of menu_bubbles.cpp.
struct MenuBubble {
    const char* name;     // in `BubblesListData`, which says where it stands
    const char* picture;  // for a dark ground
    const char* textKey;
    bool (*isShown)();
    void (*open)();
    DateTime (*end)() = nullptr;  // shows a countdown to this moment in place of the text
};

// Ask again whether they are to be seen whenever a window has come or gone.
class MenuBubbles : public Panel {
  public:
    void Refresh();

  private:
    void OnCreated() override;
    Button& Make(const MenuBubble& bubble);

    Copies<Button> plain{this, "bubble"};
    Copies<Button> timed{this, "timedBubble"};
    std::vector<Ref<Button>> buttons;  // one for each of the array
};

}  // namespace Quenvel
