#pragma once

#include "story/phone/interlocutor_view.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Announces a new message before the phone opens. Its parameter is the ID of the sender, a person or a group.
class NewMessageWindow : public DefaultAnimatedWindow, public IOverlayWindow, public IParametrizedWindow<std::string> {
  public:
    void HandleParameters() override;

  private:
    void OnCreated() override;
    Element<InterlocutorView> interlocutor{this, "interlocutor"};
};

}  // namespace Quenvel
