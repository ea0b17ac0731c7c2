#include "engagement/week/seven_days.h"

#include "economy/memberships/subscription_service.h"
#include "economy/offers/subscription_upsell_windows.h"
#include "engagement/week/seven_days_window.h"
#include "tests/engagement/engagement_test.h"
#include "tests/ui/windows/every_window.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/premium_data.h"

namespace Quenvel {
namespace {

// Marks today's reward as collected; otherwise the window would give it instead of closing.
const EveryWindow window{"SevenDaysWindow", [] {
                             UserData::Get().sevenDayData.receivedState.Set(true);
                             WindowsManager::OpenWindow<SevenDaysWindow>("menu");
                         }};

class SevenDaysTest : public EngagementTest {
  protected:
    void Open() {
        WindowsManager::OpenWindow<SevenDaysWindow>("menu", "menu");
        game.RunFor(0.5);
    }
    // Restarts the game on a later day, because the flags of a day are cleared at the start.
    void RestartAfterDays(int days) {
        const DateTime then = GameTimeService::Now().PlusDays(days);
        game.Restart();
        game->engine.loop.SetNow(then);
        Start();
    }
};

TEST_F(SevenDaysTest, EachRewardIsGivenOnceDespiteMissedDays) {
    const std::vector<std::pair<int, int>> rewards{{5, 0}, {0, 1}, {8, 0}, {0, 2}, {12, 0}, {15, 1}, {40, 5}};
    for (const auto& [diamonds, tickets] : rewards) {
        const int before = Diamonds();
        const int beforeTickets = Tickets();
        Open();
        game.Tap("collect");
        EXPECT_EQ(Diamonds(), before + diamonds);
        EXPECT_EQ(Tickets(), beforeTickets + tickets);
        // Must not give the reward again or lose it. The window of the last reward is open already and would close.
        if (SevenDays::IsRunning()) game.Press(Key::Escape);
        CloseRewards();
        EXPECT_FALSE(IsOpen<SevenDaysWindow>());
        EXPECT_EQ(Diamonds(), before + diamonds);
        EXPECT_FALSE(SevenDays::CanCollect());
        Open();
        EXPECT_FALSE(dynamic_cast<Button&>(*game.Find("collect")).IsEnabled());
        RestartAfterDays(diamonds == 8 ? 3 : 1);
    }
    EXPECT_FALSE(SevenDays::IsRunning());
    game.Restart();
    game.AllowDailyRewardPopUp(true);
    Start();
    EXPECT_FALSE(IsOpen<SevenDaysWindow>());
}

TEST_F(SevenDaysTest, TwoOpenWindowsGiveOneReward) {
    game.Restart();
    game.AllowDailyRewardPopUp(true);
    Start();
    ASSERT_TRUE(game.RunUntil([] { return IsOpen<SevenDaysWindow>(); }, 5));
    Open();
    game.Tap("collect");
    CloseRewards();
    EXPECT_EQ(Diamonds(), 5);
    game.Press(Key::Escape);
    game.RunFor(1);
    EXPECT_FALSE(IsOpen<SevenDaysWindow>());
    EXPECT_EQ(Diamonds(), 5);
}

TEST_F(SevenDaysTest, WindowLeftOpenOvernightGivesOneRewardInTheMorning) {
    Open();
    game->engine.loop.SetFocused(false);
    game->engine.loop.SetNow(GameTimeService::Now().PlusDays(1));
    game->engine.loop.SetFocused(true);
    game.Tap("collect");  // before the new day's limits are reset
    EXPECT_EQ(Diamonds(), 5);
    game.RunFor(2);
    EXPECT_FALSE(SevenDays::CanCollect());
}

TEST_F(SevenDaysTest, WindowLeftOpenOvernightShowsTheNextReward) {
    SevenDays::Collect({});
    Open();
    Later(24);
    EXPECT_THAT(game.Texts(), testing::Contains("Claim 1 ticket"));
}

TEST_F(SevenDaysTest, MembersGetTwiceTheDiamondsAndTickets) {
    UserData::Get().premiumData.isSubscriber.Set(true);
    UserData::Get().sevenDayData.dayCounter.Set(5);
    Open();
    EXPECT_THAT(game.Texts(), testing::Contains("+30"));
    game.Tap("collect");
    EXPECT_EQ(Diamonds(), 30);
    EXPECT_EQ(Tickets(), 2);
}

TEST_F(SevenDaysTest, OpenWindowPromisesNoMoreWhenTheMembershipEnds) {
    UserData::Get().premiumData.isSubscriber.Set(true);
    Open();
    ASSERT_THAT(game.Texts(), testing::Contains("Claim 10 diamonds"));
    UserData::Get().premiumData.isSubscriber.Set(false);
    SubscriptionService::Get().AccessChanged.Raise(AccessKind::PremiumAccess, false);
    EXPECT_THAT(game.Texts(), testing::Contains("Claim 5 diamonds"));
}

TEST_F(SevenDaysTest, SceneChangeDoesNotCollectTheReward) {
    Open();
    WindowsManager::CloseAllWindows();
    game.RunFor(1);
    EXPECT_FALSE(IsOpen<SevenDaysWindow>());
    EXPECT_TRUE(SevenDays::CanCollect());
    EXPECT_EQ(Diamonds(), 0);
}

TEST_F(SevenDaysTest, ThereAreAsManyDaysAsConfigured) {
    Configure(keys::D7RewardData, R"([{"diamondsCount": 1}, {"ticketsCount": 1}])");
    Open();
    UserData::Get().sevenDayData.dayCounter.Set(1);
    EXPECT_TRUE(SevenDays::CanCollect());
    UserData::Get().sevenDayData.dayCounter.Set(2);
    EXPECT_FALSE(SevenDays::CanCollect());
    Configure(keys::D7RewardData, "[]");
    UserData::Get().sevenDayData.dayCounter.Set(0);
    EXPECT_FALSE(SevenDays::IsRunning());
}

TEST_F(SevenDaysTest, InvalidStoredDayDoesNotBlockThePlayer) {
    UserData::Get().sevenDayData.dayCounter.Set(-1);
    Open();
    game.Tap("collect");
    game.RunFor(5);
    EXPECT_EQ(UserData::Get().sevenDayData.dayCounter, 0);
}

// The window for the reward must not wait until the offer below it is answered.
TEST_F(SevenDaysTest, RewardAboveAnOpenOfferIsShownAndTheOfferStaysOpen) {
    RewardService& rewards = RewardService::Get();
    rewards.ShowOutcome({.joined = AccessKind::PremiumAccess});
    ASSERT_TRUE(game.RunUntil([] { return IsOpen<VipUpsellWindow>(); }, 5));
    Open();
    game.Tap("collect");
    EXPECT_EQ(Diamonds(), 5);
    CloseRewards();
    EXPECT_FALSE(IsOpen<SevenDaysWindow>());
    EXPECT_EQ(WindowsManager::GetTopWindow(), WindowsManager::GetOpenWindow<VipUpsellWindow>());
    EXPECT_TRUE(rewards.IsShowing());
    WindowsManager::GetTopWindow()->Close();
    game.RunFor(1);
    EXPECT_FALSE(rewards.IsShowing());
}

}  // namespace
}  // namespace Quenvel
