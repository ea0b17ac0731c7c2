#pragma once

#include "engine/view/node.h"

namespace Quenvel {

// Shows in a form whether a text or an e-mail address is sent, or stays on this device because there is no recipient
// yet. The layout function `DestinationNote` provides both texts.
inline void ShowDestinationNote(Node& form, bool staysHere) {
    if (Node* const note = form.FindNode("staysHere")) note->SetActive(staysHere);
    if (Node* const note = form.FindNode("goesOut")) note->SetActive(!staysHere);
}

}  // namespace Quenvel
