#pragma once

#include <string>
#include <vector>

#include "userdata/stored.h"

namespace Quenvel {

// The onboarding of a new player: the current step, the answers and the selected book.
class OnboardingData : public Section {
  public:
    using Section::Section;

    Stored<bool> shown{this, "Shown"};
    Stored<bool> passed{this, "Passed"};
    Stored<bool> rewardReceived{this, "RewardReceived"};
    Stored<int> currentOnboardingStep{this, "CurrentOnboardingStep"};
    Stored<bool> cameFromFunnel{this, "CameFromFunnel", Write::Changed};
    Stored<bool> disableCreativeSpecific{this, "DisableCreativeSpecific", Write::Changed};
    Stored<bool> disableChatOnboarding{this, "DisableChatOnboarding", Write::Changed};

    Stored<std::vector<std::string>, AsJsonText> selectedGenres{this, "SelectedGenres"};
    Stored<std::string> selectedAge{this, "SelectedAge", Write::Changed};
    Stored<std::string> selectedGender{this, "SelectedGender", Write::Changed};
    Stored<std::string> selectedPreferToDate{this, "SelectedPreferToDate", Write::Changed};
    Stored<std::string> selectedPerfectDate{this, "SelectedPerfectDate", Write::Changed};

    Stored<std::string> selectedBookId{this, "SelectedBookId", Write::NonEmpty};
    Stored<std::string> overrideBookCover{this, "OverrideBookCover", Write::NonEmpty};
    Stored<std::string> overrideBookCoverMenu{this, "OverrideBookCoverMenu", Write::NonEmpty};
};

}  // namespace Quenvel
