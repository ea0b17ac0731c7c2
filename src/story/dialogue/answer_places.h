#pragma once

#include <optional>

#include "story/dialogue/dialog_answer_button.h"

namespace Quenvel {

// Where the answers of a choice stand, in the story's menu and on the telephone.
class AnswerPlaces : public Panel {
  public:
    const AnswerOption* ChosenOption() const { return chosen ? &*chosen : nullptr; }  // while it is being taken
    std::vector<std::string> ShownOptionTexts() const;
    bool AwaitsAnswer() const { return !options.empty() && Root().IsInteractive(); }

    Signal<> FreeChosenOverPaid;  // a free answer was taken although there was a paid one
    Signal<> Taken;

  protected:
    // The first answer that something speaks for has the light to itself for a moment.
    void PlayTip();
    void EndTip();

    Element<DialogAnswerButton> buttons[AnswerOption::places]{{this, "0"}, {this, "1"}, {this, "2"}, {this, "3"}};
    std::vector<AnswerOption> options;
    std::optional<AnswerOption> chosen;

  private:
    Task<> ShowTip(DialogAnswerButton& button);
    void ShowInLight(const DialogAnswerButton* only);

    Element<Node> veil{this, "veil"};
    Task<> tip;
};

}  // namespace Quenvel
