#pragma once

#include <string>

#include "engine/view/panel.h"

namespace Quenvel {

// A heart that the player taps to like a book, with the number of likes if the layout has a label for it. It stays in
// sync with the book's other hearts.
class LikeButton : public Panel {
  public:
    // `place` is the button's location, for analytics.
    void SetBook(const std::string& id, std::string place);
    Signal<bool> Toggled;  // only by a tap on this button

  private:
    Element<Node> liked{this, "liked"};
    Element<Node> unliked{this, "unliked"};
    Element<Text> leftLabel{this, "leftLabel", Optional};

    void OnCreated() override;
    void Toggle();
    void Refresh();

    std::string bookId;
    std::string place;
};

}  // namespace Quenvel
