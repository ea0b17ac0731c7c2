#pragma once

#include "economy/offers/offers_waterfall_service.h"
#include "engine/scene/command.h"
#include "story/dialogue/dialog_answer_button.h"

namespace Quenvel {

// The base class of the two lists of answers: below the dialogue and on the phone.
class AnswerList : public Panel {
  public:
    std::vector<std::string> ShownOptionTexts() const;
    bool AwaitsAnswer() const { return !options.empty() && Root().IsInteractive(); }
    // The paid answer that the player tapped last. On the phone, the most expensive one until then.
    const WantedChoice& Wanted() const { return wanted; }
    void Highlight(const DialogAnswerButton* highlighted);  // dims everything else; nullptr ends it

    Signal<> FreeChosenOverPaid;  // a free answer was taken although there was a paid one
    Signal<> AnswerChosen;

  protected:
    void PlayTips();
    void EndTips();

    Element<DialogAnswerButton> buttons[AnswerOption::maxAnswers]{{this, "0"}, {this, "1"}, {this, "2"}, {this, "3"}};
    std::vector<AnswerOption> options;
    WantedChoice wanted;

  private:
    Element<Node> veil{this, "veil"};
    Ref<Command> tips;
};

}  // namespace Quenvel
