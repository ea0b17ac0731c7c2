#pragma once

#include "story/phone/interlocutor_view.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Tells that somebody has written, before the phone opens. Its parameter is the id of that person or group.
class NewMessageWindow : public DefaultAnimatedWindow, public IOverlayWindow, public IParametrizedWindow<std::string> {
  public:
    void HandleParameters() override;

  private:
    void OnCreated() override;
    Element<InterlocutorView> interlocutor{this, "interlocutor"};
};

}  // namespace Quenvel
