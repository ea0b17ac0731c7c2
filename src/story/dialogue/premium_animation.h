#pragma once

#include "engine/scene/command.h"

namespace Quenvel {

class AnswerList;
class DialogAnswerButton;

// Shows the tip of a paid answer for a moment, and dims everything else meanwhile.
class PremiumAnimation : public Command {
  public:
    PremiumAnimation(AnswerList& answers, DialogAnswerButton& paid) : list(answers), answer(paid) {}
    static constexpr bool replacesLast = true;

  private:
    void OnStarted() override { Run(Show()); }
    void OnDisabled() override;
    Task<> Show();

    AnswerList& list;
    DialogAnswerButton& answer;
};

}  // namespace Quenvel
