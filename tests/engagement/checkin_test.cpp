#include "engagement/checkin/monthly_checkin_window.h"
#include "tests/engagement/engagement_test.h"
#include "tests/ui/windows/every_window.h"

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

TEST_F(CheckinTest, TodayThenYesterdayForDiamonds) {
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
    while (WindowsManager::GetTopWindow()->analyticName != "MonthlyCheckIn") {  // the shop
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

TEST_F(CheckinTest, AStreakComesWithItsDayAlsoWhenTheGameIsKilledBehindTheWindow) {
    SetNow(DateTime(2026, 3, 9, 12));
    UserData::Get().commonData.RefreshMonthlyCheckin();
    for (int day = 1; day <= 6; ++day) UserData::Get().commonData.CollectMonthlyCheckinDay(day);
    Open(DateTime(2026, 3, 9, 12));
    game.Tap("claimButton");
    EXPECT_EQ(Diamonds(), 4);
    EXPECT_EQ(Tickets(), 2);
    game.KillHere();
    game.Restart();
    game->engine.loop.SetNow(DateTime(2026, 3, 9, 12, 30));
    Start();
    EXPECT_EQ(Diamonds(), 4);
    EXPECT_EQ(Tickets(), 2);
    MonthlyCheckin::ClaimToday();
    EXPECT_EQ(Diamonds(), 4);
}

TEST_F(CheckinTest, AClaimAfterMidnightTakesNoOtherDay) {
    Open(DateTime(2026, 3, 3, 23, 59, 30));
    SetNow(DateTime(2026, 3, 4, 0, 0, 30));
    game.Tap("claimButton");
    EXPECT_EQ(Diamonds(), 0);
    EXPECT_EQ(StateOf(4), Active);
    game.RunFor(0.5);
    game.Tap("claimButton");
    EXPECT_EQ(StateOf(4), Activated);
    EXPECT_EQ(StateOf(3), Missed);
}

TEST_F(CheckinTest, MonthsAndClocks) {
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
    Open(DateTime(2027, 2, 1));  // and back
    EXPECT_EQ(StateOf(2), Activated);
    Open(DateTime(2027, 2, 2));
    EXPECT_FALSE(MonthlyCheckin::CanClaimToday());
    EXPECT_EQ(Diamonds(), 6);
    Open(DateTime(2027, 3, 2));
    EXPECT_TRUE(MonthlyCheckin::CanClaimToday());
}

TEST_F(CheckinTest, ADayWithoutAPresentIsNotCalledTaken) {
    Configure(keys::MonthlyCheckinData, R"({"Rewards": [{"type": "Diamond", "amount": 3}]})");
    Open(DateTime(2027, 3, 10, 12));
    EXPECT_THAT(game.Texts(), testing::Not(Contains("Taken. See you tomorrow!")));
}

}  // namespace
}  // namespace Quenvel
