#pragma once

#include "engine/current.h"
#include "engine/motion/tween.h"
#include "engine/view/panel.h"

namespace Quenvel {

// The emotions that some answers show, with IDs from 1: naughty, hot, romantic, wealthy. The player collects points for
// each.
class InGameEmotions : public Panel, public Current<InGameEmotions> {
  public:
    void Show(int motivationId);  // does nothing for 0 or an unknown ID

  private:
    Element<Node> badge{this, "badge"};
    Element<Pic> icon{this, "icon"};
    Element<Text> amount{this, "amount"};
    TweenHandle rising;
};

}  // namespace Quenvel
