#pragma once

#include "engine/scene/one_in_scene.h"
#include "engine/scene/scene.h"
#include "story/dialogue/dialog_line.h"

namespace Quenvel {

class SmartphoneWindow;

// Brings phone lines into the hero's phone: it opens with the first one and stays until the story leaves it.
class TelephoneBehaviour : public Component, public OneInScene<TelephoneBehaviour> {
  public:
    Task<> ShowPhoneLine(DialogLine line);  // until the reader is done with it
    void ClosePhone();
    void ChangeBackground(const std::string& background);

    // A free answer was taken although there was a paid one.
    Signal<> FreeChosenOverPaid;

  private:
    void OnCreated() override;
    void OpenPhone();

    Ref<SmartphoneWindow> phone;
    Answer<bool> lineRead;
};

}  // namespace Quenvel
