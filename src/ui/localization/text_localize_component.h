#pragma once

#include <string>

#include "engine/view/panel.h"

namespace Quenvel {

// Gives a text, or the first one in a button or badge, the translation of a key, and follows the language. A layout
// says `textKey = "TXT_OK"`, and `onlyInBookLocale = true` for a text that belongs to the open book, or for a box with
// such texts; code:
//     Element<TextLocalizeComponent> header{this, "headerText"};    header->SetTextId("TXT_ATTENTION");
// Once other code writes a text of its own, it stays.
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
    std::string written;
    Connection following;
};

void RegisterTextAttributes();

}  // namespace Quenvel
