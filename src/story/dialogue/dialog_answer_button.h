#pragma once

#include <functional>

#include "engine/motion/tween.h"
#include "engine/view/panel.h"
#include "story/dialogue/answer_option.h"

namespace Quenvel {

// The button of an answer. It has three looks: for free answers, for diamonds and for an ad. Drawn by the layout
// function `AnswerPlace`.
class DialogAnswerButton : public Panel {
  public:
    void Show(const AnswerOption& answer);
    void SetClickAction(std::function<void()> action) { clickAction = std::move(action); }

    void Appear(float delay);
    // Fades out. The chosen answer stays for a moment, with its price torn off if it was paid; the others go
    // immediately.
    void Leave(bool isChosen);
    void PlayAutoChoice(std::function<void()> done);  // blinks, for an answer that is taken automatically

    // The tip, a reason for this paid answer, rises from behind the button and sinks back there.
    void SetTipShown(bool isShown);
    bool HasTip() const { return hasTip; }
    void SetDimmed(bool isDimmed);

    static constexpr float leavingSeconds = 0.3f;

  private:
    void OnCreated() override;

    Element<Button> free{this, "free"};
    Element<Button> paid{this, "paid"};
    Element<Button> rewarded{this, "rewarded"};
    Element<Node> tip{this, "tip"};
    bool hasTip = false;
    Button* face = nullptr;
    std::function<void()> clickAction;
};

}  // namespace Quenvel
