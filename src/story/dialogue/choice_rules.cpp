#include "story/dialogue/choice_rules.h"

#include <algorithm>

#include "economy/rewards/web_reader_reward.h"
#include "library/books_service.h"
#include "story/dialogue/first_choice_tutor_window.h"
#include "ui/popups/pop_up_controller.h"
#include "ui/sound/sound_manager.h"
#include "userdata/local_settings.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/user_data.h"

namespace Quenvel::ChoiceRules {

bool HasPaidOptions(const std::vector<AnswerOption>& answers) {
    return std::ranges::any_of(answers,
                               [](const AnswerOption& answer) { return answer.IsPremium() || answer.IsSub(); });
}

std::string_view GetSoundStateText() {
    const SoundManager& sounds = SoundManager::Get();
    if (sounds.AreSoundsOn()) return sounds.IsMusicOn() ? "sounds_and_music" : "sounds";
    return sounds.IsMusicOn() ? "music" : "silence";
}

bool TryShowFirstChoiceTutor() {
    if (UserData::Get().onboardingData.rewardReceived) return false;
    if (WindowsManager::IsWindowOpen<FirstChoiceTutorWindow>()) return true;
    WindowsManager::OpenWindow<FirstChoiceTutorWindow>(
        BookListHelper::FormatBookProgress(BooksService::Get().SelectedBook()),
        [] { PopUpController::TryShowPopUpByCheckerType<WebIntegrationFeatureRewardChecker>(); });
    return true;
}

bool JumpsToPaidChoices() { return LocalSettings::ThisRun().isTester && LocalSettings::jumpPayChoiceToPayChoice.Get(); }
bool JumpsToChoices() {
    return JumpsToPaidChoices() || (LocalSettings::ThisRun().isTester && LocalSettings::jumpChoiceToChoice.Get());
}

}  // namespace Quenvel::ChoiceRules
