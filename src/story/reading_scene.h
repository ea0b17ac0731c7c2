#pragma once

#include <memory>

#include "engine/scene/scene.h"

namespace Quenvel {

// Builds the scene in which the player reads the selected book.
std::unique_ptr<SceneObject> MakeReadingScene();

}  // namespace Quenvel
