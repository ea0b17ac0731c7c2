#include "core/game_manager.h"

#include "core/logging/logger.h"
#include "core/time/game_time_service.h"
#include "engine/loop/frame_loop.h"
#include "engine/view/stage.h"

namespace Quenvel {

GameManager::GameManager() { FrameLoop::Get().FocusChanged.Connect(this, &GameManager::OnFocusChanged); }

GameManager::~GameManager() = default;

void GameManager::SaveOnFocusLoss(Owner* owner, std::function<void()> save) {
    SavingDue.Connect(owner, [this, save = std::move(save)] {
        try {
            save();
        } catch (const std::exception& error) {
            Logger::LogError(*this, "saving failed: {}", error.what());
        }
    });
}

void GameManager::PostponeDrawing() {
    if (StartupCompleted && Stage::Find()) Stage::Get().PostponeDrawing();
}

void GameManager::SetSplashOnTop(bool onTop) {
    onboardingFlow = onTop;
    if (onTop) SplashToTop.Raise();
}

void GameManager::OnFocusChanged(bool focused) {
    if (!focused) {
        focusLostTime = GameTimeService::Now();
        Logger::Log(*this, "the focus was lost at {}", focusLostTime.ToText());
    }
    try {
        PauseChanged.Raise(!focused);
    } catch (const std::exception& error) {
        Logger::LogError(*this, "a pause handler failed: {}", error.what());
    }
    if (!focused) SaveNow();
}

}  // namespace Quenvel
