#pragma once

#include "story/dialogue/dialog_answer_button.h"

namespace Quenvel {

// Where the answers of a choice stand, in the story's menu and on the telephone.
class AnswerPlaces : public Panel {
  protected:
    // The first answer that something speaks for has the light to itself for a moment.
    void PlayTip();
    void EndTip();

    Element<DialogAnswerButton> buttons[AnswerOption::places]{{this, "0"}, {this, "1"}, {this, "2"}, {this, "3"}};

  private:
    Task<> ShowTip(DialogAnswerButton& button);
    void ShowInLight(const DialogAnswerButton* only);

    Element<Node> veil{this, "veil"};
    Task<> tip;
};

}  // namespace Quenvel
