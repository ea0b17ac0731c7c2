#include "ui/motion/small_loop.h"

#include <cmath>
#include <map>
#include <numbers>

#include "engine/motion/motion.h"
#include "engine/view/attributes.h"
#include "ui/widgets/widgets.h"

namespace Quenvel {

namespace {

constexpr float pi = std::numbers::pi_v<float>;

SmallLoop::Show Punch(const boost::json::value& settings) {
    const float strength = Attribute::Number(settings, "strength", 0.1f);
    const float swings = Attribute::Number(settings, "swings", 3);
    return [=](Node& node, int, float part) {
        const float scale = part < 1 ? 1 + strength * std::sin(part * swings * pi) * (1 - part) : 1;
        node.ChangePose().scale = {scale, scale};
    };
}

SmallLoop::Show Frames(const boost::json::value& settings) {
    const auto pictures = boost::json::value_to<std::vector<std::string>>(settings.at("pictures"));
    return [pictures, shown = std::size_t(0)](Node& node, int, float part) mutable {
        const float moving = static_cast<float>(pictures.size()) - 1;
        const std::size_t next = part < 1 ? 1 + static_cast<std::size_t>(part * moving) : 0;
        if (next != std::exchange(shown, next) && next < pictures.size()) node.SetPicture(pictures[next]);
    };
}

SmallLoop::Show Steps(const boost::json::value& settings) {
    const float steps = Attribute::Number(settings, "steps", 8);
    return [steps](Node& node, int, float part) {
        node.ChangePose().turn = part < 1 ? std::floor(part * steps) * 360 / steps : 0;
    };
}

// At the same speed all the way. It rests where it was last.
SmallLoop::Show Path(const boost::json::value& settings) {
    std::vector<Vec> points;
    std::vector<float> ways{0};
    for (const boost::json::value& point : settings.at("points").as_array()) {
        const std::vector<float> place = Attribute::Numbers(point, 2);
        points.push_back({place[0], place[1]});
        if (points.size() < 2) continue;
        const Vec step = points.back() - points[points.size() - 2];
        ways.push_back(ways.back() + std::hypot(step.x, step.y));
    }
    return [points, ways, turns = Attribute::Flag(settings, "turns")](Node& node, int, float part) {
        if (ways.back() <= 0 && !points.empty()) node.ChangePose().offset = points[0];
        const float way = part * ways.back();
        const auto next = std::ranges::upper_bound(ways, way);
        if (next == ways.end() || next == ways.begin()) return;
        const std::size_t i = static_cast<std::size_t>(next - ways.begin());
        const Vec step = points[i] - points[i - 1];
        node.ChangePose().offset = points[i - 1] + step * ((way - ways[i - 1]) / (ways[i] - ways[i - 1]));
        if (turns) node.ChangePose().turn = std::atan2(step.y, step.x) * 180 / pi + 90;
    };
}

SmallLoop::Show Drift(const boost::json::value& settings) {
    return [to = Attribute::Text(settings, "to")](Node& node, int round, float part) {
        const Node* const target = round < 0 ? nullptr : FindNear(node, to);
        const Vec start = node.OnStage().Middle() - node.GetPose().offset;
        node.ChangePose().offset = target ? (target->OnStage().Middle() - start) * (part * part) : Vec{};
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

bool SmallLoop::Knows(const boost::json::value& settings) { return kinds.contains(Attribute::Text(settings, "kind")); }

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
