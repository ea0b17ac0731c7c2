#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/view/panel.h"

namespace Quenvel {

struct SliderReward {
    std::string picture;
    int value = 0;  // the value at which it is reached
    bool isClaimable = false;
    std::function<void()> onClaim;  // not set if it has been claimed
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

// A track that fills from the bottom, with rewards beside it. The rewards are evenly spaced, whatever their values are.
// Drawn by the layout function `RewardTrack`.
class AdaptiveSlider : public Panel {
  public:
    void SetRewards(const std::vector<SliderReward>& rewards);  // by ascending value
    void SetValue(int value, bool animate = true);
    void DimBar(int index);
    // Returns the share of the track that this value fills, 0 to 1.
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
