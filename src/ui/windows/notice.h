#pragma once

#include "engine/motion/tween.h"

namespace Quenvel {

// A short message that disappears by itself, such as "copied" or "request sent".
//     Element<Notice> copiedPopUp{this, "copiedPopUp"};    copiedPopUp->Show();
class Notice : public Component {
  public:
    void Show() {
        Node& node = static_cast<Node&>(Object());
        node.SetVisible(true);
        showing.Stop();
        showing = Sequence(this)
                      .Append(node, {Property::Opacity, 0, 1, 0.2f})
                      .Join(node, {Property::OffsetY, -64, 0, 0.2f})
                      .Wait(1.5f)
                      .Append(node, {Property::Opacity, {}, 0, 0.3f, Ease::In})
                      .Play([&node] { node.SetVisible(false); });
    }

  private:
    void OnCreated() override { static_cast<Node&>(Object()).SetVisible(false); }
    TweenHandle showing;
};

}  // namespace Quenvel
