#pragma once

#include <optional>

#include "story/dialogue/answer_places.h"

namespace Quenvel {

// What the reader may write back, on a strip below the chat. The story goes on with the answer's block.
class SmartphoneChoicesPanel : public AnswerPlaces {
  public:
    void Show(std::vector<AnswerOption> answers);

    const AnswerOption* ChosenOption() const { return chosen ? &*chosen : nullptr; }  // while it is being taken
    std::vector<std::string> ShownOptionTexts() const;

    Signal<> FreeChosenOverPaid;  // a free answer was taken although there was a paid one
    Signal<> Taken;

  private:
    void Choose(const AnswerOption& answer);
    void Leave(const AnswerOption& answer);

    Element<Text> motivation{this, "motivation"};
    std::vector<AnswerOption> options;
    std::optional<AnswerOption> chosen;
    TweenHandle leaving;
};

}  // namespace Quenvel
