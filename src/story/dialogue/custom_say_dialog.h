#pragma once

#include "engine/motion/tween.h"
#include "engine/view/panel.h"
#include "story/dialogue/dialog_custom_input.h"
#include "story/dialogue/dialog_line.h"

namespace Quenvel {

// A text box: for speech, for a thought or for the narrator.
class DialogView : public Panel {
  public:
    void SetContent(const std::string& name, std::string_view markup, bool isChoice);
    TweenHandle Type(float lettersPerSecond);

    Element<Text> text{this, "text"};
    Element<Node> speaker{this, "speaker", Optional};  // the narrator has none
    Element<Node> next{this, "next"};                  // shows that a tap continues the story
};

// The current line. It is typed letter by letter; one tap completes it, and the next one continues the story.
class CustomSayDialog : public Panel {
  public:
    Task<> Say(DialogLine line, DialogCustomInput& input);
    Task<> SayMiddle(std::string line, DialogCustomInput& input);
    void Hide();

    const std::string& CurrentText() const { return currentText; }

  private:
    Task<> Write(DialogView& view, std::string name, std::string line, bool isChoice, DialogCustomInput& input);
    void Show(DialogView& view);

    Setting<float> lettersPerSecond{this, "lettersPerSecond", 60};
    Element<DialogView> speech{this, "speech"};
    Element<DialogView> thought{this, "thought"};
    Element<DialogView> narrator{this, "narrator"};
    DialogView* shown = nullptr;
    bool isHidden = false;
    std::string currentText;
};

}  // namespace Quenvel
