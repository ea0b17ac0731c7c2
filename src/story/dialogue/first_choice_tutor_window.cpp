#include "story/dialogue/first_choice_tutor_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "core/config/remote_config_provider.h"
#include "economy/rewards/reward_service.h"
#include "engine/motion/motion.h"
#include "story/dialogue/dialog_system.h"
#include "ui/localization/localization.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

const struct {
    const char* title;
    const char* button;
} panels[] = {
    {"TXT_TUTOR_DECIDE", "TXT_I_SEE"}, {"TXT_TUTOR_PAID", "TXT_WHERE_FROM"}, {"TXT_TUTOR_PRESENT", "TXT_THANK_YOU"}};

// Whether answers are on the screen. The tutorial also explains the prices of clothes and items, which are elsewhere.
bool AreAnswersShown() {
    const DialogSystem* const dialogs = DialogSystem::Find();
    return dialogs && !dialogs->ShownOptionTexts().empty();
}

}  // namespace

void FirstChoiceTutorWindow::OnCreated() {
    const int diamonds = RemoteConfigProvider::GetOrDefault<int>(keys::StartingDiamonds);
    thirdPanelText->SetText(Localization::Translate("TXT_TUTOR_PRESENT_INFO", {std::to_string(diamonds)}));
    button->Tapped.Connect(this, &FirstChoiceTutorWindow::OnClick);
}

void FirstChoiceTutorWindow::OnClick() {
    if (++step == std::size(panels)) return Close();
    button->SetText(Localization::Translate(panels[step].button));
    Node& previous = step == 1 ? *firstPanel : *secondPanel;
    previous.Find<Motion>()->PlayReverse([&previous] { previous.SetActive(false); });
    (step == 1 ? secondPanel : thirdPanel)->SetActive(true);
    hand->SetActive(step == 1 && AreAnswersShown());
    if (step == 2) GiveStartingCurrencies(source);
    ReportPanel();
    Run(AllowNext());
}

// Ignores taps for a second, so that a double tap doesn't skip a panel.
Task<> FirstChoiceTutorWindow::AllowNext() {
    button->SetInteractive(false);
    co_await Seconds(1);
    button->SetInteractive(true);
}

void FirstChoiceTutorWindow::ReportPanel() const {
    AnalyticsSender::SendEvent(events::MessageShown(Localization::Translate(panels[step].title), "tutorial",
                                                    GetWindowPath(), std::to_string(step + 1)));
}

void GiveStartingCurrencies(const std::string& place) {
    Stored<bool>& isReceived = UserData::Get().onboardingData.rewardReceived;
    if (isReceived) return;
    isReceived.Set(true);
    RewardService::Get().GrantRewards(
        {RewardFactory::CreateTickets(RemoteConfigProvider::GetOrDefault<int>(keys::StartingTickets)),
         RewardFactory::CreateDiamonds(RemoteConfigProvider::GetOrDefault<int>(keys::StartingDiamonds))},
        {.analytics = {"onboarding", place, "onboarding_claimed"}, .once = "start", .checkOnOffer = true});
}

}  // namespace Quenvel
