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
    constexpr float seconds = flightSeconds;
    constexpr float bow = 250;  // the path's largest distance from a straight line, to the left
    constexpr int aboveWindows = 15'000;
    Node& flying = Stage::Get().Root().AddChild<Node>("flying");
    flying.SetOrder(aboveWindows);
    flying.SetBlocksInput(false);
    LayoutRules& place = flying.ChangeRules();
    place.absolute = true;
    place.shift = {to.x, to.y};
    place.w = to.w;
    place.h = to.h;
    const auto add = [&flying](const std::string& shown) -> Pic& {
        Pic& added = flying.AddChild<Pic>();
        added.SetPicture(shown);
        added.ChangeAppearance().fit = PictureFit::Contain;
        added.ChangeRules().w = added.ChangeRules().h = Length::Fill;
        return added;
    };
    Pic& shine = add("effects/spark");
    Pic& icon = add(picture);
    shine.ChangePose().scale = {};

    const Vec distance = from.Middle() - to.Middle();
    const float startScale = std::max(1.f, from.h / std::max(1.f, to.h));
    Sequence(&flying)
        .Append(icon, {Property::OffsetX, 0, -bow, seconds / 2})
        .Append(icon, {Property::OffsetX, -bow, 0, seconds / 2, Ease::In})
        .Play();
    Sequence(&flying)
        .Append(flying, {Property::OffsetX, distance.x, 0, seconds, Ease::Linear})
        .Join(flying, {Property::OffsetY, distance.y, 0, seconds, Ease::Linear})
        .Join(icon, {Property::Scale, startScale, 1, seconds})
        .Call([arrived = std::move(arrived)] {
            if (arrived) arrived();
        })
        .Append(icon, {Property::Scale, 1, 1.75f, seconds / 4})
        .Join(shine, {Property::Scale, 0.f, 3, seconds / 4})
        .Append(icon, {Property::Scale, 1.75f, 1, seconds / 4})
        .Join(shine, {Property::Scale, 3, 0, seconds / 4})
        .Play([&flying] { flying.Destroy(); });
}

bool IsRewardFlying() { return Stage::Get().Root().FindNode("flying"); }

}  // namespace Quenvel
