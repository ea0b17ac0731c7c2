#pragma once

#include <string>
#include <vector>

#include "core/tester_rows.h"
#include "engine/view/panel.h"
#include "engine/view/text_field.h"
#include "engine/view/toggle.h"

namespace Quenvel {

// A row of the testers' tools, drawn by the layout function `ConfigRow`.
class TesterRowView : public Panel {
  public:
    void Setup(const TesterRow& shown);
    void Refresh();
    Signal<> Used;

  private:
    Element<Text> label{this, "label"};
    Element<Text> enableText{this, "enableText"};
    Element<Toggle> toggle{this, "toggle"};
    Element<TextField> inputField{this, "inputField"};
    Element<Button> choiceButton{this, "choiceButton"};
    Element<Button> runButton{this, "runButton"};

    void OnCreated() override;
    void Set(const std::string& value);
    void ChooseNext();
    void RunAction();

    TesterRow row;
};

class TesterGroup : public Panel {
  public:
    void Setup(const std::string& name, const std::vector<TesterRow>& all);
    void Refresh();
    Signal<> Used;

  private:
    Element<Text> title{this, "title"};
    Copies<TesterRowView> rows{this, "row"};
};

// Groups of rows, one below the other.
class TesterPage : public Panel {
  public:
    void Setup(const std::vector<std::string>& names);

  private:
    Copies<TesterGroup> groups{this, "group"};
};

}  // namespace Quenvel
