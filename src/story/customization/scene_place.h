#pragma once

#include "engine/view/panel.h"

namespace Quenvel {

// The background of a window that lies over the story: the stage, or the place where the story begins while the stage
// is still empty.
class ScenePlace : public Component {
    void OnCreated() override;
};

}  // namespace Quenvel
