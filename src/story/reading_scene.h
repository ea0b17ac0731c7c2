#pragma once

#include <memory>

#include "engine/scene/scene.h"

namespace Quenvel {

// The scene in which the selected book is read.
std::unique_ptr<SceneObject> MakeReadingScene();

}  // namespace Quenvel
