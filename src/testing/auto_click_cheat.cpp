#include "testing/auto_click_cheat.h"

#include <cmath>

#include "economy/ads/advertisement_window.h"
#include "engine/motion/motion.h"
#include "engine/view/stage.h"
#include "testing/story_tools.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {
constexpr float maxDelay = 2;  // seconds
}

void AutoClickCheat::OnCreated() {
    pointer->Dragged.Connect(this, [this](const Touch& touch) {
        Vec& offset = pointer->ChangePose().offset;
        offset = {offset.x + touch.step.x, offset.y + touch.step.y};
    });
    enableToggle->Changed.Connect(this, [this](bool isOn) { pointer->SetVisible(isOn); });
    speedControl->Changed.Connect(this, &AutoClickCheat::UpdateSpeed);
    pointer->SetVisible(false);
    speedControl->SetValue(static_cast<float>(timerDelay) / maxDelay);
    UpdateSpeed(speedControl->Value());
}

void AutoClickCheat::UpdateSpeed(float share) {
    timerDelay = share * maxDelay;
    speedText->SetText(fmt::format("Speed {:g}s", std::round(timerDelay * 100) / 100));
    Motion& pulsing = *pulse->Find<Motion>();
    pulsing.seconds = std::max(0.01f, static_cast<float>(timerDelay));
    pulsing.Play();
}

void AutoClickCheat::OnUpdate(double seconds) {
    // A tap on the button that has opened an ad would open the next one.
    if (!enableToggle->IsOn() || WindowsManager::IsWindowOpen<AdvertisementWindow>()) return;
    if (timerDelay <= timer) {
        timer = 0;
        Click();
    }
    timer += seconds;
}

// Taps all buttons under the pointer, not only the foremost one.
void AutoClickCheat::Click() {
    std::vector<Ref<Button>> buttons;
    for (Node* const node : Stage::Get().input.NodesAt(pointer->OnStage().Middle()))
        if (Button* const button = dynamic_cast<Button*>(node)) buttons.emplace_back(button);
    for (const Ref<Button>& button : buttons)
        if (button) button->Tap();
    if (const auto& turnPage = StoryTools::Get().nextLine) turnPage();
}

}  // namespace Quenvel
