#include "economy/memberships/subscription_service.h"
#include "engagement/checkin/monthly_checkin_window.h"
#include "tests/engagement/engagement_test.h"
#include "tests/ui/windows/every_window.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/premium_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using enum MonthlyCheckinDayState;

const EveryWindow window = EveryWindow::Of<MonthlyCheckinWindow>();

class CheckinTest : public EngagementTest {
  protected:
    void Open(DateTime now) {
        SetNow(now);
        if (DefaultWindow* const open = WindowsManager::GetOpenWindow<MonthlyCheckinWindow>()) open->Close();
        WindowsManager::OpenWindow<MonthlyCheckinWindow>("menu");
        game.RunFor(0.6);
    }
    static MonthlyCheckinDayState StateOf(int day) { return MonthlyCheckin::StateOf(day); }
};

TEST_F(CheckinTest, YesterdayCanBeRecoveredForDiamondsAfterToday) {
    Open(DateTime(2026, 3, 3, 12));
    game.Tap("claimButton");
    EXPECT_EQ(Diamonds(), 3);
    CloseRewards();
    EXPECT_TRUE(game.Find("recoverContainer"));  // the 2nd was missed
    UserData::Get().currencyData.diamondsAmount.Set(1);
    game.Tap("recoverButton");
    game.RunFor(1);
    EXPECT_EQ(Diamonds(), 1);
    EXPECT_EQ(StateOf(2), Missed);
    while (WindowsManager::GetTopWindow()->analyticName != "MonthlyCheckIn") {  // closes the shop
        WindowsManager::GetTopWindow()->Close();
        game.RunFor(0.6);
    }
    UserData::Get().currencyData.diamondsAmount.Set(10);
    game.Tap("recoverButton");
    EXPECT_EQ(Diamonds(), 11);
    EXPECT_EQ(StateOf(2), Activated);
    CloseRewards();
    EXPECT_FALSE(game.Find("recoverContainer"));
}

TEST_F(CheckinTest, GoalIsGivenWithItsDayAndKeptAfterAKill) {
    SetNow(DateTime(2026, 3, 9, 12));
    UserData::Get().commonData.RefreshMonthlyCheckin();
    for (int day = 1; day <= 6; ++day) UserData::Get().commonData.CollectMonthlyCheckinDay(day);
    Open(DateTime(2026, 3, 9, 12));
    game.Tap("claimButton");
    EXPECT_EQ(Diamonds(), 4);
    EXPECT_EQ(Tickets(), 2);
    game.SimulateKill();
    game.Restart();
    game->engine.loop.SetNow(DateTime(2026, 3, 9, 12, 30));
    Start();
    EXPECT_EQ(Diamonds(), 4);
    EXPECT_EQ(Tickets(), 2);
    MonthlyCheckin::ClaimToday();
    EXPECT_EQ(Diamonds(), 4);
}

TEST_F(CheckinTest, OpenCalendarAndTheLibraryFollowTheDay) {
    game.Restart();
    game->engine.loop.SetNow(DateTime(2027, 1, 31, 23, 59, 30));
    Start();
    EXPECT_THAT(game.Texts(), Contains("A present a day in January"));
    WindowsManager::OpenWindow<MonthlyCheckinWindow>("menu");
    Later(1.0 / 60);
    EXPECT_THAT(game.Texts(), Contains("Day 1 of 28"));
    game.Press(Key::Escape);
    game.RunFor(1);
    EXPECT_THAT(game.Texts(), Contains("A present a day in February"));
}

TEST_F(CheckinTest, EachDayIsGivenOnceAcrossMonthsAndClockChanges) {
    Open(DateTime(2027, 2, 1));
    EXPECT_THAT(game.Texts(), Contains("0/28"));
    EXPECT_THAT(game.Texts(), testing::Not(Contains("29")));
    game.Tap("claimButton");
    EXPECT_EQ(Diamonds(), 3);
    CloseRewards();
    EXPECT_FALSE(game.Find("recoverContainer"));  // there is no day before the first
    Open(DateTime(2027, 2, 2));
    game.Tap("claimButton");
    CloseRewards();
    Open(DateTime(2027, 2, 1));  // sets the clock back
    EXPECT_EQ(StateOf(2), Activated);
    Open(DateTime(2027, 2, 2));
    EXPECT_FALSE(MonthlyCheckin::CanClaimToday());
    EXPECT_EQ(Diamonds(), 6);
    Open(DateTime(2027, 3, 2));
    EXPECT_TRUE(MonthlyCheckin::CanClaimToday());
}

TEST_F(CheckinTest, GoalIsGivenOnceDespiteClockChanges) {
    struct Day {
        int month, day;
        int goals;  // tickets from the 7-day goal so far
    };
    const struct {
        const char* about;
        std::vector<Day> days;
        int before = 0;  // days collected with an earlier version of the game, which didn't store goals
    } cases[] = {
        {"a day in the next month, then back",
         {{3, 1, 0}, {3, 2, 0}, {3, 3, 0}, {3, 4, 0}, {3, 5, 0}, {3, 6, 0}, {4, 7, 0}, {3, 8, 1}, {3, 9, 1}}},
        {"all seven in the next month, then back",
         {{4, 1, 0}, {4, 2, 0}, {4, 3, 0}, {4, 4, 0}, {4, 5, 0}, {4, 6, 0}, {4, 7, 1}, {3, 8, 1}, {4, 9, 1}}},
        {"reached long ago", {{3, 9, 0}, {3, 10, 0}}, 8},
        {"reached now", {{3, 7, 1}, {3, 8, 1}}, 6},
    };
    Configure(keys::MonthlyCheckinData, R"({"Rewards": [{}, {}, {}, {}, {}, {}, {}, {}, {}, {}],
                                            "Thresholds": [{"Days": 7, "Reward": {"type": "Ticket", "amount": 1}}]})");
    CommonData& player = UserData::Get().commonData;
    for (const auto& [about, days, before] : cases) {
        SCOPED_TRACE(about);
        UserData::Get().currencyData.ticketsAmount.Set(0);
        game->engine.loop.SetNow(DateTime(2026, 3, 1));
        std::vector<MonthlyCheckinDay> stored(before > 0 ? 31 : 0);
        for (int day = 1; day <= before; ++day)
            stored[static_cast<std::size_t>(day - 1)] = {Activated, DateTime(2026, 3, static_cast<unsigned>(day))};
        player.monthlyCheckinDays.Set(std::move(stored));
        player.monthlyCheckinGoals.Set({});
        for (const Day& day : days) {
            game->engine.loop.SetNow(DateTime(2026, static_cast<unsigned>(day.month), static_cast<unsigned>(day.day)));
            player.RefreshMonthlyCheckin();
            MonthlyCheckin::ClaimToday();
            EXPECT_EQ(Tickets(), day.goals) << day.month << "/" << day.day;
        }
    }
}

TEST_F(CheckinTest, MembersRecoverYesterdayForFree) {
    UserData::Get().premiumData.isSubscriber.Set(true);
    Open(DateTime(2026, 3, 3, 12));
    game.Tap("claimButton");
    CloseRewards();
    const int before = Diamonds();
    game.Tap("recoverButton");
    EXPECT_EQ(StateOf(2), Activated);
    EXPECT_GT(Diamonds(), before);
}

// The button must not take diamonds for something that it shows as free.
TEST_F(CheckinTest, PriceAppearsWhenTheMembershipEnds) {
    UserData::Get().premiumData.isSubscriber.Set(true);
    Open(DateTime(2026, 3, 3, 12));
    game.Tap("claimButton");
    CloseRewards();
    ASSERT_FALSE(game.Find("recoverButton")->FindNode("stub")->IsActive());
    UserData::Get().premiumData.isSubscriber.Set(false);
    SubscriptionService::Get().AccessChanged.Raise(AccessKind::PremiumAccess, false);
    EXPECT_TRUE(game.Find("recoverButton")->FindNode("stub")->IsActive());
}

TEST_F(CheckinTest, DayWithoutARewardIsNotShownAsTaken) {
    Configure(keys::MonthlyCheckinData, R"({"Rewards": [{"type": "Diamond", "amount": 3}]})");
    Open(DateTime(2027, 3, 10, 12));
    EXPECT_THAT(game.Texts(), testing::Not(Contains("Claimed. See you tomorrow!")));
}

}  // namespace
}  // namespace Quenvel
