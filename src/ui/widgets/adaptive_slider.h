#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/view/panel.h"

namespace Quenvel {

struct SliderReward {
    std::string picture;
    int value = 0;  // where it is reached
    bool isClaimable = false;
    std::function<void()> onClaim;  // none: it has been taken
};

// One reward beside the track.
class AdaptiveSliderBar : public Panel {
  public:
    void Setup(const SliderReward& reward);
    void Dim();

  private:
    void OnCreated() override;
    Element<Button> collectRewardButton{this, "collectRewardButton"};
    Element<Pic> rewardImage{this, "rewardImage"};
    Element<Text> valueText{this, "valueText"};
    Element<Node> attention{this, "attention"};
    std::function<void()> claim;
};

// A track that fills from below, past rewards that stand at even distances however far apart their values are. Looks:
// the piece `RewardTrack`.
class AdaptiveSlider : public Panel {
  public:
    void SetRewards(const std::vector<SliderReward>& rewards);  // by rising value
    void SetValue(int value, bool animate = true);
    void DimBar(int index);
    // The part of the track, 0 to 1, that a value fills.
    float ValueToPosition(int value) const;

  private:
    void OnUpdate(double seconds) override;
    void Show(float position);

    Setting<float> minSliderValue{this, "minSliderValue", 0.1f};
    Copies<AdaptiveSliderBar> bars{this, "bar"};
    Element<Node> rest{this, "rest"};
    Element<Node> filled{this, "filled"};
    Element<Node> counter{this, "counter"};
    std::vector<int> thresholds;
    float shown = 0;
    float target = 0;
    float speed = 0;
};

}  // namespace Quenvel
