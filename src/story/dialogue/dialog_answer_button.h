#pragma once

#include <functional>

#include "engine/motion/tween.h"
#include "engine/view/panel.h"
#include "story/dialogue/answer_option.h"

namespace Quenvel {

// One answer, as paper, as a ticket for diamonds or as one for an advertisement. Its layout is the piece `AnswerPlace`.
class DialogAnswerButton : public Panel {
  public:
    void Show(const AnswerOption& answer);
    void SetClickAction(std::function<void()> action) { clickAction = std::move(action); }

    void Appear(float delay);
    // The reader's choice stays a moment, with its stub torn off if it was paid; the others go at once.
    void Leave(bool isChosen);
    void PlayAutoChoice(std::function<void()> done);  // draws the eye to it

    // What speaks for this answer rises from behind it, stays to be read, and goes; the others stand back meanwhile.
    void PlayTip();
    void StandBack(bool isBack);
    bool HasTip() const { return hasTip; }
    static constexpr float tipSeconds = 2.6f;

    static constexpr float leavingSeconds = 0.3f;

  private:
    void OnCreated() override;

    Element<Button> free{this, "free"};
    Element<Button> paid{this, "paid"};
    Element<Button> rewarded{this, "rewarded"};
    Element<Node> tip{this, "tip"};
    TweenHandle tipMotion;
    bool hasTip = false;
    Button* face = nullptr;
    std::function<void()> clickAction;
};

}  // namespace Quenvel
