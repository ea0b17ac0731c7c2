#pragma once

#include "engine/scene/command.h"

namespace Quenvel {

class AnswerList;
class DialogAnswerButton;

// Shows the tips of paid answers one after another, each for a moment, and dims everything else meanwhile.
class PremiumAnimation : public Command {
  public:
    PremiumAnimation(AnswerList& answerList, std::vector<DialogAnswerButton*> paid)
        : list(answerList), answers(std::move(paid)) {}
    static constexpr bool replacesLast = true;

  private:
    void OnStarted() override { Run(Show()); }
    void OnDisabled() override;
    Task<> Show();

    AnswerList& list;
    const std::vector<DialogAnswerButton*> answers;
};

}  // namespace Quenvel
