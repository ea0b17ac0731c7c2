#include "economy/rewards/pack_reward_window.h"

#include "economy/rewards/reward_kinds.h"
#include "ui/sound/sound_manager.h"

namespace Quenvel {

void PackRewardWindow::OnCreated() {
    for (Element<Button>* const button : {&collect, &continueButton})
        (*button)->Tapped.Connect(this, [this] { Close(); });
    adButton->Tapped.Connect(this, &PackRewardWindow::GiveAgain);
    Root().Pressed.Connect(this, [this](const Touch&) { entrance.Finish(); });
}

void PackRewardWindow::HandleParameters() {
    header->SetText(parameters.ui ? parameters.ui->header : "");
    ShowRewards();
    const bool isRepeatable = static_cast<bool>(parameters.giveAgainForAd);
    collect->SetActive(!isRepeatable);
    continueButton->SetActive(isRepeatable);
    adButton->SetActive(isRepeatable);
    ShowReward(*again, parameters.rewards.front(), "");
    PlayEntrance();
}

void PackRewardWindow::ShowRewards() {
    const int count = static_cast<int>(parameters.rewards.size());
    positions->ChangeRules().columns = count < 4 ? count : (count + 1) / 2;
    items.Show(parameters.rewards, [](Node& item, const Reward& reward) {
        ShowReward(item, reward);
        item.SetPicture(KindOf(reward.type).picture(reward.amount));
    });
}

// Shows the lamp, the header, each reward and the buttons, one after the other.
void PackRewardWindow::PlayEntrance() {
    Sequence motion(this);
    const auto fadeIn = [&motion](Node& part, float seconds) {
        part.SetOpacity(0);
        motion.Append(part, {Property::Opacity, 0, 1, seconds});
    };
    fadeIn(*lamp, 0.4f);
    fadeIn(*header, 0.3f);
    for (std::size_t i = 0; i < items.Count(); ++i) {
        fadeIn(items[i], 0.4f);
        motion.Join(items[i], {Property::Scale, 0, 1, 0.4f});
    }
    buttons->ChangePose().scale.y = 0;
    motion.Append(*buttons, {Property::ScaleY, 0, 1, 0.4f});
    buttons->SetBlocksInput(false);  // taps on the invisible buttons reach the root, which finishes the animation
    entrance = motion.Play([this] { buttons->SetBlocksInput({}); });
}

// The button stays enabled: without a network, the player only sees a message, and may try again.
void PackRewardWindow::GiveAgain() {
    parameters.giveAgainForAd([window = Ref<PackRewardWindow>(this)] {
        if (window) window->Close();
    });
}

}  // namespace Quenvel
