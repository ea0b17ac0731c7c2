#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "core/events/events_manager.h"
#include "economy/memberships/subscription_service.h"
#include "tests/helpers/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "userdata/events.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

// Something that can change while a window is open. `isOn` alternates from window to window.
struct Change {
    const char* name;
    void (*make)(FrameLoop& loop, UserData& data, bool isOn);
};
const Change changes[] = {
    {"NewDay", [](FrameLoop& loop, UserData&, bool) { loop.SetNow(loop.Now().PlusDays(1)); }},
    {"Payment",
     [](FrameLoop&, UserData& data, bool isOn) {
         data.purchasingData.RegisterPurchase(4.99f);
         data.ForceSegment(isOn ? PaySegment::Payer : PaySegment::HighNP);
     }},
    {"Membership",
     [](FrameLoop&, UserData& data, bool isOn) {
         data.premiumData.isSubscriber.Set(isOn);
         SubscriptionService::Get().AccessChanged.Raise(AccessKind::PremiumAccess, isOn);
     }},
    {"OtherDevice",
     [](FrameLoop&, UserData& data, bool isOn) {
         const json::object premium{{"IsSubscriber", isOn}};
         data.LoadChanges({}, {{"userdata", {{"premiumData", premium}}}});
         EventsManager::Get().Publish(PlayerDataMergedEvent());
     }},
};

const std::set<std::string> exceptions{
    "NameInputWindowV2",     // suggests a random name
    "ReportBugWindow",       // stays open when all others close
    "ContentReleaseWindow",  // keeps the chosen weekday
    "SevenDaysWindow",       // its row marks the present of the day as taken
    "TimeSetupWindow",       // shows when it was opened
};

class OpenWindowsTest : public testing::TestWithParam<Change> {};

TEST_P(OpenWindowsTest, ShowTheSameAsNewOnesAfterAChange) {
    TestGame game{0.1f};
    game.SetRemoteValue("EnablePremiumSubscription", "1");
    game.Start();
    const auto open = [&game](const EveryWindow& row) {
        for (int i = 0; i < 3; ++i) {  // some windows open another one when they close
            WindowsManager::CloseAllWindows();
            game.RunFor(0.4);
        }
        row.open();
        game.RunFor(0.7);
    };
    const auto read = [&game] {
        game.RunFor(1.5);
        static const std::regex time(R"(\d+:\d+(:\d+)?|\d+[dhms])");
        std::vector<std::string> texts = game.Texts();
        for (std::string& text : texts) text = std::regex_replace(text, time, "#");
        return texts;
    };
    bool isOn = false;
    for (const EveryWindow& row : EveryWindow::Rows()) {
        if (exceptions.contains(row.name)) continue;
        open(row);
        const Ref<DefaultWindow> window(WindowsManager::GetTopWindow());
        GetParam().make(game->engine.loop, UserData::Get(), isOn = !isOn);
        const std::vector<std::string> texts = read();
        if (!window) continue;  // the offer has ended
        open(row);
        EXPECT_EQ(texts, read()) << row.name;
    }
}

INSTANTIATE_TEST_SUITE_P(All, OpenWindowsTest, testing::ValuesIn(changes),
                         [](const auto& tested) { return tested.param.name; });

}  // namespace
}  // namespace Quenvel
