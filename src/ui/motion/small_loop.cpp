#include "ui/motion/small_loop.h"

#include <cmath>
#include <map>
#include <numbers>

#include "engine/motion/motion.h"
#include "engine/view/attributes.h"
#include "ui/widgets/widget_attributes.h"

namespace Quenvel {

namespace {

constexpr float pi = std::numbers::pi_v<float>;

SmallLoop::Show Punch(const boost::json::value& settings) {
    const float strength = Attribute::Number(settings, "strength", 0.1f);
    const float swings = Attribute::Number(settings, "swings", 3);
    return [=](Node& node, int, float progress) {
        const float scale = progress < 1 ? 1 + strength * std::sin(progress * swings * pi) * (1 - progress) : 1;
        node.ChangePose().scale = {scale, scale};
    };
}

SmallLoop::Show Frames(const boost::json::value& settings) {
    const auto pictures = boost::json::value_to<std::vector<std::string>>(settings.at("pictures"));
    return [pictures, shown = std::size_t(0)](Node& node, int, float progress) mutable {
        const float moving = static_cast<float>(pictures.size()) - 1;
        const std::size_t next = progress < 1 ? 1 + static_cast<std::size_t>(progress * moving) : 0;
        if (next != std::exchange(shown, next) && next < pictures.size()) node.SetPicture(pictures[next]);
    };
}

SmallLoop::Show Steps(const boost::json::value& settings) {
    const float steps = Attribute::Number(settings, "steps", 8);
    return [steps](Node& node, int, float progress) {
        node.ChangePose().turn = progress < 1 ? std::floor(progress * steps) * 360 / steps : 0;
    };
}

// Moves along the points at constant speed. During the pause, the node stays where it is.
SmallLoop::Show Path(const boost::json::value& settings) {
    std::vector<Vec> points;
    std::vector<float> distances{0};
    for (const boost::json::value& point : settings.at("points").as_array()) {
        const std::vector<float> place = Attribute::Numbers(point, 2);
        points.push_back({place[0], place[1]});
        if (points.size() < 2) continue;
        const Vec step = points.back() - points[points.size() - 2];
        distances.push_back(distances.back() + std::hypot(step.x, step.y));
    }
    return [points, distances, turns = Attribute::Flag(settings, "turns")](Node& node, int, float progress) {
        if (distances.back() <= 0 && !points.empty()) node.ChangePose().offset = points[0];
        const float distance = progress * distances.back();
        const auto next = std::ranges::upper_bound(distances, distance);
        if (next == distances.end() || next == distances.begin()) return;
        const std::size_t i = static_cast<std::size_t>(next - distances.begin());
        const Vec step = points[i] - points[i - 1];
        node.ChangePose().offset =
            points[i - 1] + step * ((distance - distances[i - 1]) / (distances[i] - distances[i - 1]));
        if (turns) node.ChangePose().turn = std::atan2(step.y, step.x) * 180 / pi + 90;
    };
}

SmallLoop::Show Drift(const boost::json::value& settings) {
    return [to = Attribute::Text(settings, "to")](Node& node, int round, float progress) {
        const Node* const target = round < 0 ? nullptr : FindNearest(node, to);
        const Vec start = node.OnStage().Middle() - node.GetPose().offset;
        node.ChangePose().offset = target ? (target->OnStage().Middle() - start) * (progress * progress) : Vec{};
    };
}

SmallLoop::Show Relay(const boost::json::value&) {
    return [last = -1](Node& node, int round, float) mutable {
        if (round == std::exchange(last, round) || round < 0 || node.Nodes().empty()) return;
        const Node& next = *node.Nodes()[static_cast<std::size_t>(round) % node.Nodes().size()];
        if (Motion* const motion = next.Find<Motion>())
            motion->Play([motion = Ref(motion)] {
                if (motion) motion->PlayReverse();
            });
    };
}

const std::map<std::string, SmallLoop::Show (*)(const boost::json::value&), std::less<>> kinds{
    {"punch", Punch}, {"frames", Frames}, {"steps", Steps}, {"path", Path}, {"drift", Drift}, {"relay", Relay}};

}  // namespace

bool SmallLoop::Supports(const boost::json::value& settings) {
    return kinds.contains(Attribute::Text(settings, "kind"));
}

SmallLoop::SmallLoop(const boost::json::value& settings)
    : show(kinds.at(Attribute::Text(settings, "kind"))(settings)),
      seconds(std::max(0.01f, Attribute::Number(settings, "seconds", 1))),
      pause(Attribute::Number(settings, "pause", 0)),
      delay(Attribute::Number(settings, "delay", 0)) {}

void SmallLoop::OnUpdate(double passed) {
    time += passed;
    if (time < 0) return;
    const double round = std::floor(time / (seconds + pause));
    const double inRound = time - round * (seconds + pause);
    show(static_cast<Node&>(Object()), static_cast<int>(round), std::min(1.f, static_cast<float>(inRound) / seconds));
}

}  // namespace Quenvel
