#include "app/connect/connect.h"
#include "app/game/startup/startup_hooks.h"
#include "core/events/game_events.h"
#include "core/game_core.h"
#include "core/network/connectivity_service.h"
#include "engine/view/attributes.h"
#include "ui/legal/legal_attributes.h"
#include "ui/localization/language_windows.h"
#include "ui/localization/text_localize_component.h"
#include "ui/settings/setting_switch.h"
#include "ui/settings/settings_window.h"
#include "ui/widgets/widgets.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/screen_fader.h"
#include "ui/windows/window_follower.h"

namespace Quenvel {

void ConnectUi() {
    RegisterTextAttributes();
    RegisterAttribute<WindowFollower>("follow");
    RegisterAttribute<SettingSwitch>("setting");
    RegisterWidgetAttributes();
    RegisterLegalAttributes();
    ApplyStoredTheme();
    GameCore::Events().Subscribe<MenuSceneLoadingEvent>(
        nullptr, [](const MenuSceneLoadingEvent&) { ScreenFader::TryFadeInCurrentScene(); });
    Game::The<PopUpKinds>().Add<LocalizationPopUpWindowChecker>();

    StartupHooks& start = Game::The<StartupHooks>();
    start.showFailure = [](StartupHooks::Done done) {
        WindowsManager::OpenWindow<ErrorMessageWindow>("start", std::move(done));
    };
    start.showUpdateNotice = [] { WindowsManager::OpenWindow<UpdateApplicationWindow>("start"); };
    Game::The<ConnectivityService>().openNetworkError = [](std::function<void()> retry, std::string source) {
        WindowsManager::OpenWindow<NetworkErrorWindow>(std::move(source), std::move(retry));
    };
}

}  // namespace Quenvel
