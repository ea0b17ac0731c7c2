#pragma once

#include <string>

#include "engine/view/panel.h"

namespace Quenvel {

// A message for testers, shown above everything else. It disappears by itself.
//     AutoDisappearMessage::Show("All values are copied", 2);
class AutoDisappearMessage : public Panel {
  public:
    static void Show(const std::string& text, float seconds);
    static void ShowError(const std::string& text, float seconds);

  private:
    Element<Text> label{this, "text"};
    Element<Node> icon{this, "icon"};
    void FadeOutAfter(float seconds);
};

}  // namespace Quenvel
