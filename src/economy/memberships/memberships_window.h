#pragma once

#include "platform/memberships.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// One membership, with a button that cancels it.
class MembershipRow : public Panel {
  public:
    void Show(const MembershipContract& contract);
    Signal<> Ending;

  private:
    void OnCreated() override {
        endButton->Tapped.Connect(this, [this] { Ending.Raise(); });
    }

    Element<Text> name{this, "name"};
    Element<Text> price{this, "price"};
    Element<Text> until{this, "until"};
    Element<Button> endButton{this, "endButton"};
};

// A placeholder for the store's page on which players manage their memberships.
class MembershipsWindow : public DefaultAnimatedWindow {
  private:
    void OnCreated() override;
    Task<> Load();
    void AskAndEnd(const MembershipContract& contract);

    Copies<MembershipRow> rows{this, "membership"};
    Element<Node> nothing{this, "nothing"};
};

}  // namespace Quenvel
