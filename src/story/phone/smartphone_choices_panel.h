#pragma once

#include "story/dialogue/answer_list.h"

namespace Quenvel {

// The answers below the chat. The story continues with the block of the answer that the player takes.
class SmartphoneChoicesPanel : public AnswerList {
  public:
    void Show(std::vector<AnswerOption> answers);

  private:
    void Choose(const AnswerOption& answer);
    void Leave(const AnswerOption& answer);

    Element<Text> motivation{this, "motivation"};
    TweenHandle leaving;
};

}  // namespace Quenvel
