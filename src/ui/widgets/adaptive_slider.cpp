#include "ui/widgets/adaptive_slider.h"

#include <algorithm>

#include "ui/localization/localization.h"

namespace Quenvel {

namespace {
constexpr float secondsToValue = 0.5f;
}

void AdaptiveSliderBar::OnCreated() {
    collectRewardButton->Tapped.Connect(this, [this] {
        if (const auto action = claim) action();
    });
}

void AdaptiveSliderBar::Setup(const SliderReward& reward) {
    const bool isBright = reward.isClaimable || !reward.onClaim;
    claim = isBright ? reward.onClaim : nullptr;
    valueText->SetText(Localization::ShortNumber(reward.value));
    rewardImage->SetPicture(reward.picture);
    rewardImage->SetOpacity(1);
    valueText->SetOpacity(1);
    attention->SetActive(reward.isClaimable && reward.onClaim);
    if (!isBright) Dim();
}

void AdaptiveSliderBar::Dim() {
    rewardImage->SetOpacity(0.3f);
    valueText->SetOpacity(0);
}

void AdaptiveSlider::SetRewards(const std::vector<SliderReward>& rewards) {
    thresholds.clear();
    bars.Show(rewards, [&](AdaptiveSliderBar& bar, const SliderReward& reward) {
        thresholds.push_back(reward.value);
        bar.Setup(reward);
        bar.Root().ChangeRules().anchor.y =
            1 - static_cast<float>(thresholds.size()) / static_cast<float>(rewards.size());
    });
}

float AdaptiveSlider::ValueToPosition(int value) const {
    const auto next = std::ranges::upper_bound(thresholds, value);
    if (next == thresholds.end()) return 1;
    const int before = next == thresholds.begin() ? 0 : *std::prev(next);
    const float between = static_cast<float>(value - before) / static_cast<float>(*next - before);
    return (static_cast<float>(next - thresholds.begin()) + between) / static_cast<float>(thresholds.size());
}

void AdaptiveSlider::SetValue(int value, bool animate) {
    counter->SetText(Localization::ShortNumber(value));
    target = std::max(ValueToPosition(value), *minSliderValue);
    speed = (target - shown) / secondsToValue;
    if (!animate) Show(target);
}

void AdaptiveSlider::OnUpdate(double seconds) {
    if (shown == target) return;
    const float next = shown + speed * static_cast<float>(seconds);
    Show(speed > 0 ? std::min(next, target) : std::max(next, target));
}

void AdaptiveSlider::Show(float position) {
    shown = position;
    filled->ChangeRules().grow = position;
    rest->ChangeRules().grow = 1 - position;
    counter->ChangeRules().anchor.y = 1 - position;
}

void AdaptiveSlider::DimBar(int index) {
    if (bars.Count() > 0) bars[static_cast<std::size_t>(std::clamp(index, 0, int(bars.Count()) - 1))].Dim();
}

}  // namespace Quenvel
