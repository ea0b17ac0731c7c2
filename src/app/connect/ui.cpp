#include "analytics/analytics_context.h"
#include "analytics/screen_path.h"
#include "app/connect/connect.h"
#include "app/game/startup/startup_hooks.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/network/connectivity_service.h"
#include "core/scenes/scenes_service.h"
#include "core/tester_rows.h"
#include "engine/view/attributes.h"
#include "platform/cloud_accounts.h"
#include "platform/cloud_sync.h"
#include "platform/cloud_tree.h"
#include "platform/folders.h"
#include "ui/legal/legal_attributes.h"
#include "ui/loading/loading_window.h"
#include "ui/localization/language_windows.h"
#include "ui/localization/text_localize_component.h"
#include "ui/settings/setting_switch.h"
#include "ui/settings/settings_window.h"
#include "ui/sound/sound_manager.h"
#include "ui/widgets/widget_attributes.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/screen_fader.h"
#include "ui/windows/window_follower.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/local_settings.h"

namespace Quenvel {

namespace {

// Tells the player if the saved progress was lost or damaged, and waits until the message is closed.
Task<> ReportDamagedProgress() {
    const bool isLost = CloudPlatformService::Get().IsProgressLost();
    if (!isLost && !CloudTree::Get().WasDamaged()) co_return;
    const Promise<bool> read;
    ErrorMessageWindow& message = WindowsManager::OpenWindow<ErrorMessageWindow>("start", [read] { read.Set(true); });
    if (isLost)
        message.SetContent("TXT_PROGRESS_LOST", "TXT_PROGRESS_LOST_INFO");
    else
        message.SetContent("TXT_PROGRESS_DAMAGED", "TXT_PROGRESS_DAMAGED_INFO");
    co_await read;
}

// If the account was deleted but its data is still on this device, asks once per run, over a page of the menu, whether
// to keep it in a new account. That takes effect at the next start.
Task<> OfferNewAccount() {
    const auto isDue = [] {
        return CloudSync::Get().IsAccountGone() && !LocalSettings::deleteAccountRequestSent.Get() &&
               ScenesService::IsMenuSceneActive() && dynamic_cast<const ICachedWindow*>(WindowsManager::GetTopWindow());
    };
    co_await Until(isDue);
    if (!CloudAccounts::Get().ChosenId().empty()) co_return;
    WindowsManager::OpenWindow<MessageWindow>({.title = Localization::Translate("TXT_ACCOUNT_GONE"),
                                               .text = Localization::Translate("TXT_ACCOUNT_GONE_INFO"),
                                               .onConfirm = [] { CloudAccounts::Get().ChooseNewId(); },
                                               .confirmText = Localization::Translate("TXT_ACCOUNT_GO_ON"),
                                               .closeText = Localization::Translate("TXT_NOT_NOW"),
                                               .isForemost = true},
                                              GetScreenPath());
}

void ShowStartFailure(StartupHooks::Done done) {
    ErrorMessageWindow& message =
        WindowsManager::OpenWindow<ErrorMessageWindow>(AnalyticsContext::Get().currentPlace, std::move(done));
    if (!Folders::Get().AreWritable()) message.SetContent("TXT_NOT_SAVED", "TXT_NO_ROOM_INFO");
}

void ShowSavingError() {
    if (!WindowsManager::IsWindowOpen<ErrorMessageWindow>())
        WindowsManager::OpenWindow<ErrorMessageWindow>("saving").SetContent("TXT_NOT_SAVED", "TXT_NOT_SAVED_INFO");
}

}  // namespace

void ConnectUi() {
    RegisterTextAttributes();
    RegisterAttribute<WindowFollower>("follow");
    RegisterAttribute<SettingSwitch>("setting");
    RegisterWidgetAttributes();
    RegisterLegalAttributes();
    ApplyStoredTheme();
    EventsManager::Get().Subscribe<MenuSceneLoadingEvent>(
        nullptr, [](const MenuSceneLoadingEvent&) { ScreenFader::TryFadeInCurrentScene(); });
    PopUpRegistry::Get().Add<LocalizationPopUpWindowChecker>();

    TesterRows& rows = TesterRows::Get();
    rows.AddSwitch(
        "AUDIO", 4, "SFX_ON", [] { return SoundManager::Get().AreSoundsOn(); },
        [](bool isOn) { SoundManager::Get().SetSoundsOn(isOn); });
    rows.AddSwitch(
        "AUDIO", 5, "Music_ON", [] { return SoundManager::Get().IsMusicOn(); },
        [](bool isOn) { SoundManager::Get().SetMusicOn(isOn); });
    rows.Add({"OPEN WINDOW", 30, "OpenLocalizationTutorial",
              [] { WindowsManager::OpenWindow<LocalizationPopUpWindow>("cheats"); }});
    rows.Add({"OPEN WINDOW", 32, "OpenLoadingWindow",
              [] { WindowsManager::OpenWindow<LoadingWindow>("Cheats").ShowHomeButtonLater(); }});

    StartupHooks& start = StartupHooks::Get();
    start.beforeFirstScreen.push_back(ReportDamagedProgress);
    start.beforeFirstScreen.push_back([]() -> Task<> {
        if (CloudServer::Find()) Spawn(OfferNewAccount());
        co_return;
    });
    start.showFailure = ShowStartFailure;
    start.showUpdateNotice = [] { WindowsManager::OpenWindow<UpdateApplicationWindow>(); };
    CloudTree::Get().SavingFails.Connect(&ShowSavingError);
    ConnectivityService::Get().openNetworkError = [](std::function<void()> retry, std::string source) {
        WindowsManager::OpenWindow<NetworkErrorWindow>(source.empty() ? GetScreenPath() : std::move(source),
                                                       std::move(retry));
    };
}

}  // namespace Quenvel
