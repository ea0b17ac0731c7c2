#include "story/dialogue/dialog_custom_input.h"

#include "story/dialogue/choice_rules.h"
#include "userdata/local_settings.h"

namespace Quenvel {

constexpr double secondsBetweenTaps = 0.3;  // a double tap turns no page unread

void DialogCustomInput::OnCreated() { static_cast<Node&>(Object()).Tapped.Connect(this, &DialogCustomInput::OnTap); }

void DialogCustomInput::OnTap() {
    const double now = FrameLoop::Get().Time();
    if (now < nextTapAt) return;
    const bool isHurried = LocalSettings::fastDialogsSkip.Get() || ChoiceRules::JumpsToPaidChoices();
    nextTapAt = now + (isHurried ? 0 : secondsBetweenTaps);
    ++taps;
}

Task<> DialogCustomInput::WaitForTap() {
    const int before = taps;
    co_await Until([this, before] {
        awaitedIn = FrameLoop::Get().FrameNumber();
        return taps != before;
    });
}

}  // namespace Quenvel
