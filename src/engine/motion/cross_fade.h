#pragma once

#include "engine/loop/task.h"
#include "engine/view/pic.h"

namespace Quenvel {

// Another picture comes through the one that is shown, once it is there to be drawn. Whoever cancels the task sees it
// at once.
Task<> CrossFade(Ref<Pic> pic, PicturePtr next, float seconds);

// Ends when the picture can be drawn, or when the wait for it has become too long.
Task<> UntilReady(PicturePtr picture, Vec size);

}  // namespace Quenvel
