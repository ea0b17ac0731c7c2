#pragma once

#include "story/dialogue/answer_places.h"

namespace Quenvel {

// What the reader may write back, on a strip below the chat. The story goes on with the answer's block.
class SmartphoneChoicesPanel : public AnswerPlaces {
  public:
    void Show(std::vector<AnswerOption> answers);

  private:
    void Choose(const AnswerOption& answer);
    void Leave(const AnswerOption& answer);

    Element<Text> motivation{this, "motivation"};
    TweenHandle leaving;
};

}  // namespace Quenvel
