#include "story/dialogue/dialog_custom_input.h"

#include "engine/view/input.h"
#include "story/dialogue/choice_rules.h"
#include "userdata/local_settings.h"

namespace Quenvel {

constexpr double secondsBetweenTaps = 0.3;  // so that a double tap doesn't skip a line

void DialogCustomInput::OnCreated() {
    Node& area = static_cast<Node&>(Object());
    area.Pressed.Connect(this, [this](const Touch&) { OnTap(); });
    area.KeyPressed.Connect(this, [this](KeyPress& press) {
        if (press.key != Key::Enter && press.key != Key::Space) return;
        press.isTaken = true;
        OnTap();
    });
}

void DialogCustomInput::OnTap() {
    if (FrameLoop::Get().Time() >= nextTapAt) Continue();
}

void DialogCustomInput::Continue() {
    const bool isSkipping = LocalSettings::fastDialogsSkip.Get() ||
                            (ChoiceRules::JumpsToPaidChoices() && LocalSettings::jumpChoiceToChoice.Get());
    nextTapAt = FrameLoop::Get().Time() + (isSkipping ? 0 : secondsBetweenTaps);
    ++taps;
}

Task<> DialogCustomInput::WaitForTap() {
    const int before = taps;
    co_await Until([this, before] {
        lastAwaitedFrame = FrameLoop::Get().FrameNumber();
        return taps != before;
    });
}

}  // namespace Quenvel
