#include "story/challenges/complited_challenge_pop_up_window.h"

#include "core/config/remote_config_provider.h"
#include "economy/rewards/reward_kinds.h"
#include "engagement/challenges/challenge_texts.h"
#include "engine/motion/motion.h"
#include "story/challenges/onboarding_challenges_floating_button.h"
#include "ui/motion/flight_target.h"
#include "ui/sound/sound_manager.h"
#include "ui/windows/windows_manager.h"
#include "userdata/user_data.h"

namespace Quenvel {

void ComplitedChallengePopUpWindow::OnCreated() {
    constexpr int aboveWindows = 14'000;  // below flying rewards
    Root().SetOrder(aboveWindows);
    headerLabel->SetText(ChallengeTexts::GetDescription(challenge, challenge.TargetPointsCount));
    prize->SetActive(!challenge.Rewards.empty());
    if (prize->IsActive()) ShowReward(*prize, challenge.Rewards.front());
    WindowsManager::Get().AllWindowsClosing.Connect(this, [this] { Close(); });
    Run(ShowBriefly());
}

Task<> ComplitedChallengePopUpWindow::ShowBriefly() {
    SoundManager::Get().Player.PlaySfx("small_bell");
    strip->Find<Motion>()->Play();
    co_await Seconds(1);
    if (ShowChallengesButton()) {
        co_await Seconds(1);
        FlyReward();
    } else {
        co_await Seconds(1);
    }
    co_await Seconds(2.7);
    strip->Find<Motion>()->PlayReverse();
    co_await Seconds(0.3);
    Close();
}

// Shows new players the button that leads to their rewards. Returns false if there is no such button now.
bool ComplitedChallengePopUpWindow::ShowChallengesButton() {
    auto* const button = OnboardingChallengesFloatingButton::Find();
    const ChallengesData& player = UserData::Get().newChallengesData;
    const bool isLook =
        challenge.Type == ChallengeType::ChangeOutfit || challenge.Type == ChallengeType::ChangeHairstyle;
    if (!button || !button->Root().IsActiveInScene() ||
        !RemoteConfigProvider::IsEnabled(keys::EnableOnboardingChallengesTutorial) ||
        (isLook && !player.firstClothBought && !player.tutorButtonShown))
        return false;
    if (challenge.Type == ChallengeType::MakePremiumChoice ||
        (challenge.Type == ChallengeType::ChangeOutfit && player.firstClothBought))
        button->StartTutorialSoon();
    button->Show();
    return true;
}

void ComplitedChallengePopUpWindow::FlyReward() {
    auto* const button = OnboardingChallengesFloatingButton::Find();
    if (!button || !prize->IsActive()) return;
    Fly(KindOf(challenge.Rewards.front().type).picture(1), prize->OnStage(), button->Prize().OnStage());
}

}  // namespace Quenvel
