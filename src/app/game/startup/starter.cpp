#include "app/game/startup/starter.h"

#include "analytics/analytics_context.h"
#include "analytics/bus_reports.h"
#include "analytics/player_audience.h"
#include "app/game/startup/first_screen.h"
#include "app/game/startup/session_steps.h"
#include "app/game/startup/startup_hooks.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/game_config.h"
#include "core/logging/load_timing.h"
#include "core/network/connectivity_service.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/subscription_service.h"
#include "library/books_service.h"
#include "onboarding/attribution/attribution.h"
#include "onboarding/links/deep_links.h"
#include "testing/cheat_window.h"
#include "ui/loading/splash_window.h"
#include "ui/windows/windows_manager.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/local_settings.h"
#include "userdata/user_data_service.h"

namespace Quenvel {

namespace {

using WindowOpener = std::function<void(StartupHooks::Done)>;

// Opens a window and waits until the player closes it.
Task<> Show(WindowOpener open) {
    Promise<bool> closed;
    open([closed] { closed.Set(true); });
    co_await closed;
}

Task<> ShowNetworkError() {
    return Show([](StartupHooks::Done retry) { ConnectivityService::ShowNetworkErrorWindow(std::move(retry)); });
}

template <class... Services>
bool HaveStarted() {
    return (... && (Services::Find() && Services::Find()->HasStarted()));
}

void ApplyPlatformSettings() {
    FrameLoop::Get().frameRate = Config<StartConfig>().TargetFrameRate;
    Logger::SetLogsEnabled(Config<StartConfig>().ShowDebugConsole);
}

// Lets testers see and change the location that the address lookup has found.
void LetTestersChangeLocation() {
    ConnectivityService& network = ConnectivityService::Get();
    network.AddressFound.Connect(
        [](const IpResponseJson& found) { LocalSettings::ThisRun().testerSysData = ToJson(found); });
    network.testerAddress = []() -> std::optional<IpResponseJson> {
        const LocalSettings::RunValues& run = LocalSettings::ThisRun();
        if (!run.isTester || run.testerSysData.empty()) return std::nullopt;
        return TryFromJson<IpResponseJson>(run.testerSysData, "a tester's place");
    };
}

// Sets the clock to the time that the tester entered last.
void SetTesterClock() {
    const auto entered = TryFromJson<DateTime>(LocalSettings::lastInputLocalTime.Get(), "a tester's time");
    const LocalSettings::RunValues& run = LocalSettings::ThisRun();
    if (run.isTester && run.useLocalTime && entered && *entered != DateTime())
        GameTimeService::Get().SetTesterTime(*entered);
}

}  // namespace

void Starter::Start() {
    StartupStopwatch::Start();
    WindowsManager::OpenWindow<SplashWindow>(AnalyticsContext::Get().currentPlace);
    routine.Run(Run());
}

Task<> Starter::Run() {
    BusReports::Get();  // also reports what is measured before the network is available
    LetTestersChangeLocation();
    co_await WaitForNetwork();

    Attribution::Get().Ask();
    ApplyPlatformSettings();
    DeepLinks::Get().Report();
    // Other services may start much later: ads wait until the player has agreed to the terms. Players who leave the
    // game before that are reported, too.
    AnalyticsContext::Get().isReady =
        HaveStarted<CloudPlatformService, UserDataService, SubscriptionService, BooksService>;
    RemoteConfigProvider::Get().audience = PlayerAudience;
    CheatWindow::EnableTesterMode(TesterKind::Developer);
    if (LocalSettings::ThisRun().isTester) co_await Show(StartupHooks::Get().askTesterForTime);

    co_await CompleteStage(&ServicesInitializer::StartFirstStage);
    SetTesterClock();
    co_await CompleteStage(&ServicesInitializer::StartSecondStage);

    RunSessionSteps();
    co_await NextFrame();
    EventsManager::Get().Publish(StartupProgressEvent());
    StartupStopwatch::Stop("services");
    if (LocalSettings::ThisRun().isTester) co_await Show(StartupHooks::Get().showTesterSetup);
    co_await OpenFirstScreen();
}

// A successful address lookup proves that there is a network, even if the device reports none.
Task<> Starter::WaitForNetwork() {
    for (;;) {
        ConnectivityService::LoadAddressInfo();
        if (ConnectivityService::HasInternet()) co_return;
        co_await ConnectivityService::WaitForAddressLookup();
        if (!ConnectivityService::GetIp().empty()) co_return;
        co_await ShowNetworkError();
    }
}

Task<> Starter::CompleteStage(Task<bool> (ServicesInitializer::*stage)()) {
    for (;;) {
        if (!ConnectivityService::HasInternet()) {
            co_await ShowNetworkError();
        } else if (co_await (initializer.*stage)()) {
            co_return;
        } else {
            co_await Show(StartupHooks::Get().showFailure);
        }
    }
}

}  // namespace Quenvel
