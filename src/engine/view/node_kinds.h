#pragma once

#include "engine/view/bars.h"
#include "engine/view/button.h"
#include "engine/view/pic.h"
#include "engine/view/scroll.h"
#include "engine/view/text.h"
#include "engine/view/text_field.h"
#include "engine/view/toggle.h"

namespace Quenvel {

// An inactive node that marks the position for copies of a part of the layout; see `Copies`.
class Template : public Node {
  public:
    explicit Template(std::shared_ptr<const LayoutPart> original);
};

void RegisterEngineKinds();

}  // namespace Quenvel
