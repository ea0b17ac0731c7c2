#pragma once

#include <functional>
#include <string>

#include "engine/view/panel.h"
#include "engine/view/text_field.h"

namespace Quenvel {

// A full-screen editor for long values. It indents JSON and checks it while the tester types.
class JsonEditor : public Panel {
  public:
    // Does nothing if an editor is already open. When the editor closes, `applied` gets the text, JSON without line
    // breaks. It isn't called if the text is empty or hasn't been changed.
    using Applied = std::function<void(const std::string& text)>;
    static void Edit(const std::string& name, const std::string& text, Applied applied);
    // Shows a text that the tester can read and copy.
    static void Show(const std::string& name, const std::string& text);

  private:
    Element<Text> name{this, "name"};
    Element<Text> kind{this, "kind"};
    Element<TextField> inputField{this, "inputField"};
    Element<Node> readOnly{this, "readOnly"};  // replaces `inputField` in `Show`
    Copies<Text> readOnlyLines{this, "line"};
    Element<Button> copyButton{this, "copyButton"};
    Element<Button> pasteButton{this, "pasteButton"};
    Element<Button> closeButton{this, "closeButton"};
    Element<Node> verdict{this, "verdict"};
    Element<Text> verdictText{this, "verdictText"};

    static JsonEditor* OpenUnlessOpen();
    void OnCreated() override;
    void Format(const std::string& text);
    void Validate(const std::string& text);
    void Close();

    std::string original;  // the text when the editor was opened
    std::string formatted;
    Applied onApplied;
};

}  // namespace Quenvel
