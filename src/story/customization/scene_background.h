#pragma once

#include "engine/view/panel.h"

namespace Quenvel {

// The background of a window over the reading scene. Normally the stage shows through it; while the stage is still
// empty, it shows the first background of the chapter.
class SceneBackground : public Component {
    void OnCreated() override;
};

}  // namespace Quenvel
