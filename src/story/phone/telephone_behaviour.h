#pragma once

#include "engine/scene/one_in_scene.h"
#include "engine/scene/scene.h"
#include "story/dialogue/dialog_line.h"

namespace Quenvel {

// Brings phone lines into the hero's phone: it opens with the first one and stays until the story leaves it.
class TelephoneBehaviour : public Component, public OneInScene<TelephoneBehaviour> {
  public:
    // Ends when the reader is done with the line. Empty ids: the chat that runs.
    Task<> ShowPhoneLine(DialogLine line, std::string ownerId, std::string interlocutorId);
    void ClosePhone();
    void ChangeBackground(const std::string& background);

    // A free answer was taken although there was a paid one.
    Signal<> FreeChosenOverPaid;
};

}  // namespace Quenvel
