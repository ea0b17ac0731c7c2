#include "story/challenges/onboarding_challenges_floating_button.h"

#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "engagement/challenges/challenge_texts.h"
#include "engagement/challenges/challenges_windows.h"
#include "engine/motion/motion.h"
#include "story/phone/smartphone_window.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/challenges_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {
ChallengesService& Challenges() { return ChallengesService::Get(); }
}  // namespace

void OnboardingChallengesFloatingButton::OnCreated() {
    FloatingButton::OnCreated();
    Challenges().RefreshChallenges();
    for (const auto& holder : Challenges().Running())
        if (const std::optional<DateTime> end = holder->ChallengesExpireDate())
            timer->StartCountdownTo(*end, [] { Challenges().RefreshChallenges(); });
    EventsManager::Get().Subscribe<ChallengesProgressChangedEvent>(this, &OnboardingChallengesFloatingButton::Refresh);
    EventsManager::Get().Subscribe<ChallengesActivatedEvent>(
        this, [this](const ChallengesActivatedEvent&) { Root().SetActive(false); });
    WindowsManager::Get().TopWindowChanged.Connect(this, [this](DefaultWindow*) { UpdateVisibility(); });
    ShowCount();
}

void OnboardingChallengesFloatingButton::OnStarted() {
    StartHidden();  // needs the button's width, so the timer must have its text
    Refresh();
}

void OnboardingChallengesFloatingButton::ShowCount() {
    completedChallengesLabel->SetText(
        fmt::format("{}/{}", Challenges().GetFinishedChallengesCount(), Challenges().GetChallengesCount()));
}

void OnboardingChallengesFloatingButton::Refresh() {
    const bool hasReward = Challenges().HasRewardToCollect();
    ShowCount();
    prize->Find<Motion>()->SetEnabled(hasReward);
    const DefaultWindow* const top = WindowsManager::GetTopWindow();
    if (hasReward && !dynamic_cast<const NewChallengesWindow*>(top))
        Show();
    else
        Hide();
}

void OnboardingChallengesFloatingButton::Show() {
    FloatingButton::Show();
    UpdateVisibility();
    hiding = HideLater();
}

void OnboardingChallengesFloatingButton::Hide() {
    if (isHidingAllowed) FloatingButton::Hide();
}

Task<> OnboardingChallengesFloatingButton::HideLater() {
    constexpr double seconds = 5;
    co_await Seconds(seconds);
    Hide();
    co_await Seconds(slideSeconds);
    UpdateVisibility();
}

// Over the phone, the hidden button disappears completely, because the phone's messages reach the edge of the screen.
void OnboardingChallengesFloatingButton::UpdateVisibility() {
    if (dynamic_cast<const SmartphoneWindow*>(WindowsManager::GetTopWindow())) Root().SetVisible(!IsHidden());
}

void OnboardingChallengesFloatingButton::OnButtonClick() {
    hand->SetActive(false);
    isHidingAllowed = true;
    OpenWhenShown([this] { OpenChallenges(); });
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
