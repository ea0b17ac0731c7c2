#pragma once

#include "engine/loop/task.h"
#include "engine/view/pic.h"

namespace Quenvel {

// Fades from the current picture to the next one when that one is ready. If the task is cancelled, the next picture is
// shown immediately.
Task<> CrossFade(Ref<Pic> pic, PicturePtr next, float seconds);

// Waits until the picture can be drawn or has failed, but only for a limited time.
Task<> WaitUntilReady(PicturePtr picture, Vec size);

}  // namespace Quenvel
