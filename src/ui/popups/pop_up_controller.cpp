#include "ui/popups/pop_up_controller.h"

#include "core/game_config.h"
#include "core/game_manager.h"
#include "core/scenes/scenes_service.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

PopUpController::PopUpController() {
    WindowsManager::Get().AllWindowsClosing.Connect(this, &PopUpController::EndVisit);
    routines.Run(WaitForStart());
}

Task<> PopUpController::WaitForStart() {
    co_await Until([] { return GameManager::Get().StartupCompleted; });
    const PopUpsConfig& lists = Config<PopUpsConfig>();
    queue.emplace(lists.hardShow, lists.softShow);
    if (completed) ShowDuePopUps();
}

bool PopUpController::CheckIsSomePopUpsCanBeShown(Owner* owner, std::function<void()> callback) {
    PopUpController& self = Get();
    const int visit = ScenesService::Visit();
    if (self.isPostponed || std::exchange(self.lastVisit, visit) == visit) return false;
    self.completed = std::make_unique<Signal<>>();
    self.completed->Connect(owner, std::move(callback));
    if (self.queue) self.ShowDuePopUps();
    return true;
}

bool PopUpController::Resume() {
    PopUpController& self = Get();
    self.isPostponed = false;
    return self.lastVisit != ScenesService::Visit();
}

void PopUpController::ShowDuePopUps() {
    queue->Show([this] {
        if (const auto callbacks = std::exchange(completed, nullptr)) callbacks->Raise();
    });
}

// Marks the visit as done: the windows that are closing now must not start pop-ups over the next scene.
void PopUpController::EndVisit() {
    if (queue) queue->Stop();
    completed = nullptr;
    isPostponed = false;
    lastVisit = ScenesService::Visit();
}

}  // namespace Quenvel
