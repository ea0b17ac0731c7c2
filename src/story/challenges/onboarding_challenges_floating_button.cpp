#include "story/challenges/onboarding_challenges_floating_button.h"

#include "core/events/game_events.h"
#include "core/game_core.h"
#include "engagement/challenges/challenge_texts.h"
#include "engagement/challenges/challenges_windows.h"
#include "engine/motion/motion.h"
#include "story/phone/smartphone_window.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/challenges_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {
ChallengesService& Challenges() { return GameServices::Get<ChallengesService>(); }
}  // namespace

void OnboardingChallengesFloatingButton::OnCreated() {
    FloatingButton::OnCreated();
    Challenges().RefreshChallenges();
    for (const auto& holder : Challenges().Running())
        if (const std::optional<DateTime> end = holder->ChallengesExpireDate())
            timer->StartCountdownTo(*end, [] { Challenges().RefreshChallenges(); });
    GameCore::Events().Subscribe<ChallengesProgressChangedEvent>(this, &OnboardingChallengesFloatingButton::Refresh);
    GameCore::Events().Subscribe<ChallengesActivatedEvent>(
        this, [this](const ChallengesActivatedEvent&) { Root().SetActive(false); });
    WindowsManager::Get().TopWindowChanged.Connect(this, [this](DefaultWindow*) { MakeRoomForPhone(); });
    ShowCount();
}

void OnboardingChallengesFloatingButton::OnStarted() {
    StartHidden();  // once its time is written
    Refresh();
}

void OnboardingChallengesFloatingButton::ShowCount() {
    completedChallengesLabel->SetText(
        fmt::format("{}/{}", Challenges().GetFinishedChallengesCount(), Challenges().GetChallengesCount()));
}

void OnboardingChallengesFloatingButton::Refresh() {
    const bool isDue = Challenges().HasRewardToCollect();
    ShowCount();
    prize->Find<Motion>()->SetEnabled(isDue);
    const DefaultWindow* const top = WindowsManager::GetTopWindow();
    if (isDue && !dynamic_cast<const NewChallengesWindow*>(top))
        Show();
    else
        Hide();
}

void OnboardingChallengesFloatingButton::Show() {
    FloatingButton::Show();
    MakeRoomForPhone();
    hiding = HideLater();
}

void OnboardingChallengesFloatingButton::Hide() {
    if (isHidingAllowed) FloatingButton::Hide();
}

Task<> OnboardingChallengesFloatingButton::HideLater() {
    constexpr double seconds = 5;
    co_await Seconds(seconds);
    Hide();
    co_await Seconds(slideTime);
    MakeRoomForPhone();
}

// Its messages reach up to the edge.
void OnboardingChallengesFloatingButton::MakeRoomForPhone() {
    if (dynamic_cast<const SmartphoneWindow*>(WindowsManager::GetTopWindow())) Root().SetVisible(!Hidden());
}

void OnboardingChallengesFloatingButton::OnButtonClick() {
    hand->SetActive(false);
    isHidingAllowed = true;
    if (!Hidden()) return OpenChallenges();
    Show();
    Run(OpenWhenShown());
}

Task<> OnboardingChallengesFloatingButton::OpenWhenShown() {
    co_await Seconds(slideTime);
    OpenChallenges();
}

void OnboardingChallengesFloatingButton::OpenChallenges() {
    if (dynamic_cast<const NewChallengesWindow*>(WindowsManager::GetTopWindow())) return;
    Challenges().OpenChallengesWindow(ChallengeTexts::Place(), [self = Ref(this)] {
        if (self) self->Refresh();
    });
    Hide();
}

void OnboardingChallengesFloatingButton::StartTutorialSoon() {
    isHidingAllowed = false;
    Run(StartTutorial());
}

Task<> OnboardingChallengesFloatingButton::StartTutorial() {
    constexpr double seconds = 2.5;
    co_await Seconds(seconds);
    if (UserData::Get().newChallengesData.tutorButtonShown.Set(true))
        hand->SetActive(true);
    else
        isHidingAllowed = true;
}

}  // namespace Quenvel
