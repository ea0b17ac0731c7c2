#pragma once

#include "story/dialogue/answer_list.h"

namespace Quenvel {

// The replies that the player can choose from, below the chat. The story continues with the block of the chosen one.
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
