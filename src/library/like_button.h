#pragma once

#include <string>

#include "engine/view/panel.h"

namespace Quenvel {

// The heart of a book, with the number of likes where its layout has one. It follows the hearts elsewhere.
class LikeButton : public Panel {
  public:
    // `place` is where it stands, for reports.
    void SetBook(const std::string& id, std::string place);
    Signal<bool> Toggled;  // by a tap on it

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
