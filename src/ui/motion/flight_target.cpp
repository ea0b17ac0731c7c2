#include "ui/motion/flight_target.h"

#include "engine/motion/tween.h"
#include "engine/view/attributes.h"
#include "engine/view/pic.h"
#include "engine/view/stage.h"

namespace Quenvel {

namespace {

bool IsDrawn(const Node& node) {
    for (const Node* part = &node; part; part = part->ParentNode())
        if (!part->IsActive() || !part->IsVisible() || part->GetPose().opacity <= 0) return false;
    return true;
}

}  // namespace

FlightTarget::FlightTarget(const boost::json::value& rewardKind) : kind(Attribute::Text(rewardKind)) {}

Node* FindFlightTarget(std::string_view kind) {
    Node* found = nullptr;
    Stage::Get().Root().ForEachInChildren<FlightTarget>([&found, kind](FlightTarget& target) {
        Node& node = static_cast<Node&>(target.Object());
        if (!found && target.kind == kind && IsDrawn(node)) found = &node;
    });
    return found;
}

void Fly(const std::string& picture, const Rect& from, const Rect& to, std::function<void()> arrived) {
    constexpr float seconds = 0.5f;
    constexpr int aboveWindows = 15'000;
    Pic& flying = Stage::Get().Root().AddChild<Pic>("flying");
    flying.SetPicture(picture);
    flying.ChangeAppearance().fit = PictureFit::Contain;
    flying.SetOrder(aboveWindows);
    flying.SetBlocksInput(false);
    LayoutRules& place = flying.ChangeRules();
    place.absolute = true;
    place.shift = {to.x, to.y};
    place.w = to.w;
    place.h = to.h;
    const Vec distance = from.Middle() - to.Middle();
    Sequence(&flying)
        .Append(flying, {Property::OffsetX, distance.x, 0, seconds, Ease::InOut})
        .Join(flying, {Property::OffsetY, distance.y, 0, seconds, Ease::In})
        .Join(flying, {Property::Scale, std::max(1.f, from.h / std::max(1.f, to.h)), 1, seconds, Ease::In})
        .Play([&flying, arrived = std::move(arrived)] {
            flying.Destroy();
            if (arrived) arrived();
        });
}

}  // namespace Quenvel
