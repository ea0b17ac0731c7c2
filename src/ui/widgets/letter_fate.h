#pragma once

#include "engine/view/node.h"

namespace Quenvel {

// Says in a form what becomes of a letter or an address, as the piece `LetterFate` has it: whether it stays on this
// device, since nobody answers at the other end yet.
inline void ShowLetterFate(Node& form, bool staysHere) {
    if (Node* const note = form.FindNode("staysHere")) note->SetActive(staysHere);
    if (Node* const note = form.FindNode("goesOut")) note->SetActive(!staysHere);
}

}  // namespace Quenvel
