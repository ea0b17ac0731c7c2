#include "story/buttons/floating_button.h"

#include <set>
#include <typeindex>

#include "core/game.h"
#include "core/utils/useful_coroutines.h"
#include "engine/view/stage.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {

struct SeenButtons : Singleton<SeenButtons> {
    std::set<std::type_index> kinds;
};

}  // namespace

void FloatingButton::OnCreated() { Root().Tapped.Connect(this, &FloatingButton::OnButtonClick); }

void FloatingButton::Slide(bool shouldHide) {
    if (std::exchange(isHidden, shouldHide) == shouldHide) return;
    Animate(Root(), {Property::OffsetX, {}, shouldHide ? HiddenOffset() : 0, slideSeconds});
    Animate(Root(), {Property::Opacity, {}, shouldHide ? *hiddenOpacity : 1, slideSeconds});
}

float FloatingButton::HiddenOffset() const {
    constexpr float iconWidth = 104;  // the part that stays visible
    Stage::Get().LayOut();
    const float middle = Root().OnStage().Middle().x - Root().GetPose().offset.x;  // not affected by scaling
    return Screen::Get().Size().x - iconWidth - (middle - Root().Place().w / 2);
}

void FloatingButton::StartHidden() {
    isHidden = true;
    Root().ChangePose().offset.x = HiddenOffset();
    Root().SetOpacity(hiddenOpacity);
}

void FloatingButton::StartHiddenIfSeenBefore() {
    if (!SeenButtons::Get().kinds.insert(typeid(*this)).second) StartHidden();
}

void FloatingButton::OpenWhenShown(std::function<void()> open) {
    const double delay = IsHidden() ? *slideSeconds : 0;
    Show();
    const auto onShown = [open = std::move(open), front = Ref(WindowsManager::GetTopWindow())] {
        if (WindowsManager::GetTopWindow() == front.Get()) open();
    };
    opening = UsefulCoroutines::DoAfterDelay(delay, onShown);
}

}  // namespace Quenvel
