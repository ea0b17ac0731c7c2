#include "engagement/offers_window.h"

#include "engagement/week/seven_days.h"
#include "engagement/week/seven_days_window.h"
#include "engagement/wheel/daily_spin_wheel_window.h"
#include "tests/engagement/engagement_test.h"
#include "tests/ui/windows/every_window.h"
#include "userdata/sections/engagement_data.h"

namespace Quenvel {
namespace {

const EveryWindow window = EveryWindow::Of<OffersWindow>();

TEST_F(EngagementTest, RewardsTabOpensTheOffers) {
    game.Tap("rewardsTab");
    game.RunFor(0.5);
    game.Tap(*game.Find("dailySpin")->FindNode<Button>("button"));
    game.RunFor(0.5);
    EXPECT_TRUE(IsOpen<DailySpinWheelWindow>());
    game.Press(Key::Escape);
    game.RunFor(0.5);
    game.Tap(*game.Find("dailyRewards")->FindNode<Button>("button"));
    game.RunFor(0.5);
    ASSERT_TRUE(IsOpen<SevenDaysWindow>());
    game.Tap("collect");
    CloseRewards();
    EXPECT_TRUE(IsOpen<OffersWindow>());
    game.Picture("offers_today_taken");
    EXPECT_THAT(game.Texts(), testing::Not(testing::Contains("Open today’s")));
    game.Tap(*game.Find("dailyRewards")->FindNode<Button>("button"));
    game.RunFor(0.5);
    EXPECT_TRUE(IsOpen<SevenDaysWindow>()) << "the week can be looked at for the whole day";
    UserData::Get().sevenDayData.dayCounter.Set(7);
    game.Press(Key::Escape);
    game.RunFor(0.5);
    EXPECT_TRUE(IsOpen<OffersWindow>());
    EXPECT_FALSE(game.Find("dailyRewards"));
}

TEST_F(EngagementTest, OffersLeftOpenOvernightShowTheNewDailyReward) {
    SevenDays::Collect({});
    game.Tap("rewardsTab");
    game.RunFor(0.5);
    EXPECT_THAT(game.Texts(), testing::Contains("More tomorrow"));
    game->engine.loop.SetFocused(false);
    game->engine.loop.SetNow(GameTimeService::Now().PlusDays(1));
    game->engine.loop.SetFocused(true);
    game.RunFor(2);
    EXPECT_THAT(game.Texts(), testing::Contains("Open today’s"));
}

TEST_F(EngagementTest, OffersHaveTheConfiguredOrder) {
    Configure(keys::OfferListSortingData, R"({"DailySpin": 0})");
    game.Tap("rewardsTab");
    game.RunFor(0.5);
    EXPECT_GT(game.Find("dailySpin")->OnStage().y, game.Find("dailyRewards")->OnStage().y);
}

TEST_F(EngagementTest, OffersPromiseDiamondsForSigningUpOnlyIfTheyAreGiven) {
    const auto text = [this](const char* data) {
        Configure(keys::EmailSubscriptionData, data);
        game.Tap("forYouTab");
        game.RunFor(0.5);
        game.Tap("rewardsTab");
        game.RunFor(0.5);
        return dynamic_cast<Text&>(*game.Find("emailOffer")->FindNode("info")).GetText();
    };
    EXPECT_EQ(text(R"({"DiamondsReward": 50})"), "News of new chapters by email.");
    EXPECT_THAT(text(R"({"DiamondsReward": 50, "GiveReward": true})"), testing::HasSubstr("diamonds"));
}

}  // namespace
}  // namespace Quenvel
