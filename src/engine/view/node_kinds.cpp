#include "engine/view/node_kinds.h"

#include "engine/motion/motion.h"
#include "engine/view/layouts.h"

namespace Quenvel {

Template::Template(std::shared_ptr<const LayoutPart> original) : Node(original->name) {
    auto copied = std::make_shared<LayoutPart>(*original);
    copied->attributes.erase("template");
    SetPart(std::move(copied));
    SetActive(false);
}

void RegisterEngineKinds() {
    RegisterKind<Node>("Box");
    RegisterKind<Text>("Text");
    RegisterKind<Pic>("Pic");
    RegisterKind<Button>("Button");
    RegisterKind<Toggle>("Toggle");
    RegisterKind<Slider>("Slider");
    RegisterKind<ProgressBar>("ProgressBar");
    RegisterKind<Scroll>("Scroll");
    RegisterKind<TextField>("TextField");
    RegisterMotionAttributes();
}

}  // namespace Quenvel
