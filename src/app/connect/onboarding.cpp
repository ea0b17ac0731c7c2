#include "app/connect/connect.h"
#include "app/game/startup/startup_hooks.h"
#include "content/creative_onboarding.h"
#include "onboarding/links/web_integration.h"
#include "onboarding/onboarding_view.h"
#include "ui/reminders/notifications_service.h"

namespace Quenvel {

namespace {

Task<> WaitForCreative() { return GameServices::Get<CreativeSpecificOnboardingService>()->Initialize(); }

Task<> PlanFirstReminders() {
    GameServices::Get<NotificationsService>()->ScheduleStartNotifications();
    co_return;
}

// Who comes from the web page reads first what has come along.
Task<> WelcomeWebReader() {
    co_await Until([] { return !WindowsManager::IsWindowOpen<WebIntegrationInfoWindow>(); });
}

}  // namespace

void ConnectOnboarding() {
    StartupHooks& start = Game::The<StartupHooks>();
    for (const auto prepare : {WaitForCreative, PlanFirstReminders, WelcomeWebReader})
        start.beforeFirstScreen.push_back(prepare);
    start.startOnboarding = StartOnboarding;
}

}  // namespace Quenvel
