#include "app/game/startup/starter.h"

#include <algorithm>

#include "analytics/analytics_context.h"
#include "analytics/bus_reports.h"
#include "analytics/player_audience.h"
#include "app/game/startup/first_screen.h"
#include "app/game/startup/session_steps.h"
#include "app/game/startup/startup_hooks.h"
#include "core/config/remote_config_provider.h"
#include "core/events/game_events.h"
#include "core/game_config.h"
#include "core/game_core.h"
#include "core/logging/load_timing.h"
#include "core/network/connectivity_service.h"
#include "core/time/game_time_service.h"
#include "engine/view/stage.h"
#include "onboarding/attribution/attribution.h"
#include "onboarding/links/deep_links.h"
#include "testing/cheat_window.h"
#include "ui/loading/splash_window.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"

namespace Quenvel {

namespace {

using WindowOpener = std::function<void(StartupHooks::Done)>;

// Opens a window and waits until the player closes it. Without a window, waits for five seconds instead.
Task<> Show(WindowOpener open) {
    if (!open) {
        co_await RealSeconds(5);
        co_return;
    }
    Promise<bool> closed;
    open([closed] { closed.Set(true); });
    co_await closed;
}

Task<> ShowNetworkError() {
    return Show([](StartupHooks::Done retry) { ConnectivityService::ShowNetworkErrorWindow(std::move(retry)); });
}

bool AllServicesStarted() {
    const std::vector<GameService*> services = GameServices::All();
    return !services.empty() && std::ranges::all_of(services, &GameService::HasStarted);
}

void ApplyPlatformSettings() {
    FrameLoop::Get().frameRate = Config<StartConfig>().TargetFrameRate;
    Logger::SetLogsEnabled(Config<StartConfig>().ShowDebugConsole);
}

// Lets testers see and change the location that the address lookup has found.
void LetTestersChangeLocation() {
    ConnectivityService& network = Game::The<ConnectivityService>();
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
        GameServices::Get<GameTimeService>().SetTesterTime(*entered);
}

}  // namespace

void Starter::Start() {
    StartupStopwatch::Start();
    if (Stage::Find()) WindowsManager::OpenWindow<SplashWindow>();
    routine.Run(Run());
}

Task<> Starter::Run() {
    LetTestersChangeLocation();
    co_await WaitForNetwork();

    Game::The<BusReports>();
    Game::The<Attribution>().Ask();
    ApplyPlatformSettings();
    Game::The<DeepLinks>().Report();
    Game::The<AnalyticsContext>().isReady = AllServicesStarted;
    Game::The<RemoteConfigProvider>().audience = PlayerAudience;
    CheatWindow::EnableTesterMode(TesterKind::Developer);
    if (LocalSettings::ThisRun().isTester && Game::The<StartupHooks>().askTesterForTime) {
        co_await Show(Game::The<StartupHooks>().askTesterForTime);
    }

    co_await CompleteStage(&ServicesInitializer::StartFirstStage);
    SetTesterClock();
    co_await CompleteStage(&ServicesInitializer::StartSecondStage);

    RunSessionSteps();
    co_await NextFrame();
    GameCore::Events().Publish(StartupProgressEvent());
    StartupStopwatch::Stop("services");
    if (LocalSettings::ThisRun().isTester && Game::The<StartupHooks>().showTesterSetup) {
        co_await Show(Game::The<StartupHooks>().showTesterSetup);
    }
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
        Task<> window;
        if (ConnectivityService::HasInternet()) {
            if (co_await (initializer.*stage)()) co_return;
            window = Show(Game::The<StartupHooks>().showFailure);
        } else {
            window = ShowNetworkError();
        }
        co_await window;
    }
}

}  // namespace Quenvel
