#include "engagement/wheel/daily_spin_wheel.h"

#include <array>
#include <cmath>

#include "core/utils/random.h"
#include "economy/rewards/reward_kinds.h"
#include "engine/motion/tween.h"
#include "ui/sound/sound_manager.h"

namespace Quenvel {

namespace {

constexpr float sectorAngle = 360.f / SpinRewardsCollector::sectorsCount;

struct WheelRotateData {
    float seconds;
    Ease ease;
};
constexpr std::array<WheelRotateData, 3> curves{{{4.2f, Ease::Out}, {4.8f, Ease::Out}, {4.2f, Ease::InOut}}};

std::string DiamondsPicture(int amount) {
    return amount < 10 ? "interface/diamond" : amount < 100 ? "interface/diamonds_2" : "interface/diamonds_5";
}

constexpr double idleBlinkInterval = 0.8;  // seconds
constexpr double spinBlinkInterval = 0.15;

}  // namespace

Task<> WheelLight::Blink(double interval) {
    for (;;) {
        co_await Seconds(interval);
        Root().SetVisible(!Root().IsVisible());
    }
}

void DailySpinWheel::ShowSectors(const std::vector<SpinRewardData>& sectors) {
    for (std::size_t i = 0; i < sectors.size(); ++i) {
        Node& sector = *wheel->FindNode(std::to_string(i));
        const std::optional<Reward> reward = SpinRewardsCollector::CreateReward(sectors[i]);
        if (reward) {
            ShowReward(sector, *reward);
            if (reward->type == RewardType::Diamond) sector.SetPicture(DiamondsPicture(reward->amount));
        } else {
            sector.SetPicture("");
            sector.SetText(sectors[i].itemName);
        }
    }
    lamps->StartLights(idleBlinkInterval);
}

// Turns the wheel four times round and on to the sector, with a tick for each sector that passes the pointer.
Task<> DailySpinWheel::Spin(Ref<DailySpinWheel> self, int sector) {
    if (!self) co_return;
    const Ref<Node> disc(*self->wheel);
    const float from = std::fmod(disc->GetPose().turn, 360.f);
    const float to = 4 * 360.f + 360 - sectorAngle * static_cast<float>(sector);
    const WheelRotateData& curve = Random::Pick(curves);
    const TweenHandle turning = Animate(*disc, {Property::Turn, from, to, curve.seconds, curve.ease});
    self->lamps->StartLights(spinBlinkInterval);
    int passed = 0;
    while (disc && turning.IsPlaying()) {
        const int now = static_cast<int>((disc->GetPose().turn + sectorAngle / 2) / sectorAngle);
        if (std::exchange(passed, now) != now) SoundManager::Get().Player.PlaySfx("wheel_tick");
        co_await NextFrame();
    }
    if (self) self->lamps->StartLights(idleBlinkInterval);
}

}  // namespace Quenvel
