#pragma once

#include "engine/current.h"
#include "engine/scene/scene.h"
#include "story/dialogue/dialog_line.h"

namespace Quenvel {

class SmartphoneWindow;

// Shows phone lines on the hero's phone. The phone opens with the first line and stays open until the story leaves it.
class TelephoneBehaviour : public Component, public Current<TelephoneBehaviour> {
  public:
    Task<> ShowPhoneLine(DialogLine line);  // ends when the player has read the line
    void ClosePhone();
    void ChangeBackground(const std::string& background);  // until the phone closes; may be called before it opens

    // A free answer was taken although there was a paid one.
    Signal<> FreeChosenOverPaid;

  private:
    void OnCreated() override;
    void OnDisabled() override;
    void OpenPhone();

    Ref<SmartphoneWindow> phone;
    std::string wallpaper;
    Promise<bool> lineRead;
};

}  // namespace Quenvel
