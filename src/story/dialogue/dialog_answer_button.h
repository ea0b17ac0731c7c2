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

    // For the answers below the dialogue.
    void Grow(float delay);
    void Shrink(float delay);
    void TearOffPrice();  // of a paid answer that has been chosen
    static constexpr float growingSeconds = 0.5f;

    // For answers on a phone, which fade. The chosen one stays for a moment with its price torn off; the others go
    // immediately.
    void Appear(float delay);
    void Leave(bool isChosen);
    static constexpr float leavingSeconds = 0.3f;

    void PlayAutoChoice(std::function<void()> done);  // blinks, for an answer that is taken automatically

    // The tip, a reason for this paid answer, rises from behind the button and sinks back there.
    void SetTipShown(bool isShown);
    bool HasTip() const { return hasTip; }
    void SetDimmed(bool isDimmed);

  private:
    void OnCreated() override;

    Element<Button> free{this, "free"};
    Element<Button> paid{this, "paid"};
    Element<Button> rewarded{this, "rewarded"};
    Element<Node> tip{this, "tip"};
    bool hasTip = false;
    Button* face = nullptr;
    std::function<void()> clickAction;
    TweenHandle leaving;
    TweenHandle tearing;  // of the price
};

}  // namespace Quenvel
