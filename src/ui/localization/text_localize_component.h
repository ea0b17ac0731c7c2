#pragma once

#include <string>

#include "engine/view/panel.h"

namespace Quenvel {

// Shows the translation of a key and updates it when the language changes. On a button or badge, it sets the first
// text inside. Layouts use `textKey = "TXT_OK"`, and `onlyInBookLocale = true` on a text that belongs to the open book
// or on a box with such texts. In code:
//     Element<TextLocalizeComponent> header{this, "headerText"};    header->SetTextId("TXT_ATTENTION");
// If other code sets a different text, the component leaves that text alone.
class TextLocalizeComponent : public Component {
  public:
    void SetTextId(std::string key, std::vector<std::string> values = {});

  private:
    void OnCreated() override;
    void Localize();
    Text* Label() const;
    bool IsForBook() const;

    std::string textId;
    std::vector<std::string> parameters;
    std::string lastText;
    Connection languageConnection;
};

void RegisterTextAttributes();

}  // namespace Quenvel
