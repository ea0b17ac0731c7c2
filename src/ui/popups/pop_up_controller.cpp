#include "ui/popups/pop_up_controller.h"

#include "core/game_config.h"
#include "core/game_core.h"
#include "core/scenes/scenes_service.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

PopUpController::PopUpController() {
    WindowsManager::Get().AllWindowsClosing.Connect(this, &PopUpController::EndVisit);
    routines.Run(WaitForStart());
}

Task<> PopUpController::WaitForStart() {
    co_await Until([] { return GameCore::Manager().StartupCompleted; });
    const PopUpsConfig& lists = Config<PopUpsConfig>();
    queue.emplace(lists.hardShow, lists.softShow);
    if (completed) BeginWalk();
}

bool PopUpController::CheckIsSomePopUpsCanBeShown(Owner* owner, std::function<void()> callback) {
    PopUpController& self = Game::The<PopUpController>();
    const int visit = ScenesService::Visit();
    if (self.isPutOff || std::exchange(self.visited, visit) == visit) return false;
    self.completed = std::make_unique<Signal<>>();
    self.completed->Connect(owner, std::move(callback));
    if (self.queue) self.BeginWalk();
    return true;
}

bool PopUpController::GoOn() {
    PopUpController& self = Game::The<PopUpController>();
    self.isPutOff = false;
    return self.visited != ScenesService::Visit();
}

void PopUpController::BeginWalk() {
    queue->Show([this] {
        if (const auto waiting = std::exchange(completed, nullptr)) waiting->Raise();
    });
}

// What closes now may not begin a walk over the next scene.
void PopUpController::EndVisit() {
    if (queue) queue->Stop();
    completed = nullptr;
    isPutOff = false;
    visited = ScenesService::Visit();
}

}  // namespace Quenvel
