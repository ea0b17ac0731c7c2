#include "app/connect/connect.h"
#include "app/game/startup/startup_hooks.h"
#include "content/creative_onboarding.h"
#include "core/scenes/scenes_service.h"
#include "core/tester_rows.h"
#include "economy/memberships/clear_premium_access_window.h"
#include "economy/memberships/subscription_service.h"
#include "engine/view/stage.h"
#include "onboarding/attribution/push_api_service.h"
#include "onboarding/links/deep_links.h"
#include "onboarding/links/web_integration.h"
#include "onboarding/onboarding_view.h"
#include "platform/device_notifications.h"
#include "platform/opened_links.h"
#include "ui/reminders/notifications_service.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

// The response may name the campaign or the creative that other functions wait for.
Task<> RequestConversionData() {
    PushAPIConversionDataService::Get().UpdateConversionData();
    co_return;
}

Task<> WaitForCreative() { return CreativeSpecificOnboardingService::Get().Initialize(); }

Task<> ScheduleFirstReminders() {
    NotificationsService::Get().ScheduleStartNotifications();
    co_return;
}

// Waits until players who began a book on our website have seen what was imported from there.
Task<> WaitForWebIntegrationWindow() {
    co_await Until([] { return !WindowsManager::IsWindowOpen<WebIntegrationInfoWindow>(); });
}

void AddTesterRows() {
    TesterRows& rows = TesterRows::Get();
    const std::string& link =
        rows.AddText("COMMON", 8, "TestDeepLink",
                     "quenvel://data?purchase=quenvel.hearts.1d&diamonds=100&tickets=0&campaign=someCampaignID");
    rows.Add({"COMMON", 9, "OpenPurchaseLink", [&link] {
                  OpenedLinks::Get().Opened.Raise(link);
                  DeepLinks::Get().Apply();
              }});
    rows.Add(
        {.group = "Now",
         .name = "Skip the questions",
         .run =
             [] {
                 Stage::Get().Root().ForEachInChildren<OnboardingView>(
                     [](OnboardingView& view) { view.SkipOnboarding(); });
             },
         .isThere = [] { return ScenesService::IsOnboardingSceneActive() && !UserData::Get().onboardingData.passed; }});
    rows.Add({"COMMON", 106, "DelayCreativeOnboardingImagesLoading",
              [] { CreativeSpecificOnboardingService::Get().delayOnboardingImagesLoading = true; }});
    rows.Add({"COMMON", 216, "SendAttributionFromPushApiRequest",
              [] { Spawn(PushAPIConversionDataService::Get().UpdateConversionDataFromCheats("test_attribution_2")); }});
}

}  // namespace

void ConnectOnboarding() {
    AddTesterRows();
    TrialReminder::Get().plan = [] {
        DeviceNotifications::Get().Allow();
        if (const auto end = SubscriptionService::Get().TrialEnd())
            NotificationsService::Get().ScheduleTrialEndReminder(*end);
    };
    StartupHooks& start = StartupHooks::Get();
    // These two come first, because the chats look at the campaign and the creative, too.
    start.beforeFirstScreen.insert(start.beforeFirstScreen.begin(), {RequestConversionData, WaitForCreative});
    for (const auto prepare : {ScheduleFirstReminders, WaitForWebIntegrationWindow})
        start.beforeFirstScreen.push_back(prepare);
    start.startOnboarding = StartOnboarding;
}

}  // namespace Quenvel
