#pragma once

#include <functional>
#include <string>

#include "engine/view/panel.h"
#include "engine/view/text_field.h"

namespace Quenvel {

// A long value over the whole screen: JSON is indented, and said to be in order or not while the tester writes.
class JsonEditor : public Panel {
  public:
    // What was written comes back when it closes, JSON without its line breaks; nothing when it is empty. One editor is
    // open at a time.
    using Applied = std::function<void(const std::string& text)>;
    static void Edit(const std::string& name, const std::string& text, Applied applied);
    // Only to be read and copied.
    static void Show(const std::string& name, const std::string& text);

  private:
    Element<Text> name{this, "name"};
    Element<Text> kind{this, "kind"};
    Element<TextField> inputField{this, "inputField"};
    Element<Button> copyButton{this, "copyButton"};
    Element<Button> pasteButton{this, "pasteButton"};
    Element<Button> closeButton{this, "closeButton"};
    Element<Node> verdict{this, "verdict"};
    Element<Text> verdictText{this, "verdictText"};

    static JsonEditor* OpenOne();
    void OnCreated() override;
    void Format(const std::string& text);
    void Validate(const std::string& text);
    void Close();

    std::string formatted;
    Applied onApplied;
};

}  // namespace Quenvel
