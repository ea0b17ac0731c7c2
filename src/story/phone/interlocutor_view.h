#pragma once

#include "engine/view/panel.h"
#include "story/stage/hero_item_container.h"

namespace Quenvel {

// The person or group on the other side of a chat. Drawn by the layout function `Interlocutor`.
class InterlocutorView : public Panel {
  public:
    void Show(const std::string& id);
    // An ID that belongs to no hero of the chapter is a group. Groups are shown by their first letter.
    static bool IsGroup(const std::string& id);

  private:
    Element<HeroItemContainer> face{this, "face"};
    Element<Text> letter{this, "letter"};
    Element<Text> name{this, "name"};
    Element<Text> status{this, "status"};
};

}  // namespace Quenvel
