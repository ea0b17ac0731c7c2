#include "story/dialogue/choice_rules.h"

#include <algorithm>

#include "ui/sound/sound_manager.h"
#include "userdata/local_settings.h"

namespace Quenvel::ChoiceRules {

bool HasPaidOptions(const std::vector<AnswerOption>& answers) {
    return std::ranges::any_of(answers,
                               [](const AnswerOption& answer) { return answer.IsPremium() || answer.IsSub(); });
}

std::string_view GetSoundStateText() {
    const SoundManager& sounds = Game::The<SoundManager>();
    if (sounds.AreSoundsOn()) return sounds.IsMusicOn() ? "sounds_and_music" : "sounds";
    return sounds.IsMusicOn() ? "music" : "silence";
}

bool JumpsToPaidChoices() { return LocalSettings::ThisRun().isTester && LocalSettings::jumpPayChoiceToPayChoice.Get(); }
bool JumpsToChoices() {
    return JumpsToPaidChoices() || (LocalSettings::ThisRun().isTester && LocalSettings::jumpChoiceToChoice.Get());
}

}  // namespace Quenvel::ChoiceRules
