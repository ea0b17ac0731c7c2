#include "story/phone/glide_to_end.h"

#include <algorithm>

#include "engine/motion/tween.h"
#include "engine/view/stage.h"

namespace Quenvel {

void GlideToEnd(Scroll& view, Node& messages, const std::function<void()>& change) {
    const auto& all = messages.Nodes();
    const auto newest = std::find_if(all.rbegin(), all.rend(), std::mem_fn(&Node::IsActive));
    const Ref<Node> last = newest == all.rend() ? nullptr : *newest;
    Stage::Get().LayOut();
    const float before = last ? last->OnStage().y : 0;
    change();
    Stage::Get().LayOut();
    messages.ChangeRules().min.y = view.Place().h - view.Rules().bottom;
    Stage::Get().LayOut();
    view.SetOffset(view.Limit());
    if (!last || last->IsDestroyed()) return;
    const float distance = before - (last->OnStage().y - messages.GetPose().offset.y);
    const float maxDistance = view.Place().h;
    Animate(messages, {Property::OffsetY, std::clamp(distance, -maxDistance, maxDistance), 0, glideSeconds});
}

}  // namespace Quenvel
