#pragma once

#include "engine/scene/one_in_scene.h"
#include "engine/view/panel.h"

namespace Quenvel {

// The emotions that float up with some answers, from 1 on: naughty, hot, romantic, wealthy. The player gathers points
// of each.
class InGameEmotions : public Panel, public OneInScene<InGameEmotions> {
  public:
    void Show(int motivationId);  // nothing for 0 or an unknown one

  private:
    Element<Node> badge{this, "badge"};
    Element<Pic> icon{this, "icon"};
    Element<Text> amount{this, "amount"};
};

}  // namespace Quenvel
