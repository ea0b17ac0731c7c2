#include "ui/windows/loading_overlay.h"

#include "engine/loop/task.h"
#include "engine/view/button.h"
#include "engine/view/layouts.h"
#include "engine/view/stage.h"

namespace Quenvel {

namespace {
Task<> ShowLeaveButtonLater(Ref<Node> overlay) {
    constexpr double delay = 9;  // seconds
    co_await Seconds(delay);
    if (overlay) overlay->FindNode("wayOut")->SetActive(true);
}
}  // namespace

void LoadingOverlay::Show(std::function<void()> onLeft) {
    Ref<Node>& shown = Get().shown;
    if (shown) return;
    shown = static_cast<Node&>(Stage::Get().Root().Adopt(Layouts::Get().Build("loading_overlay")));
    shown->FindNode<Button>("leave")->Tapped.Connect([onLeft = std::move(onLeft)] {
        const auto callback = onLeft;  // a copy, because `Hide` destroys this lambda
        Hide();
        if (callback) callback();
    });
    Spawn(ShowLeaveButtonLater(shown));
}

void LoadingOverlay::Hide() {
    if (const Ref<Node> shown = std::exchange(Get().shown, nullptr)) shown->Destroy();
}

bool LoadingOverlay::IsShown() { return static_cast<bool>(Get().shown); }

}  // namespace Quenvel
