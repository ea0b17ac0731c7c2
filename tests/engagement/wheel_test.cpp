#include "economy/rewards/pack_reward_window.h"
#include "engagement/offers_window.h"
#include "engagement/wheel/daily_spin.h"
#include "engagement/wheel/daily_spin_wheel_window.h"
#include "engagement/wheel/spin_rewards_collector.h"
#include "engine/view/pic.h"
#include "platform/store_client.h"
#include "tests/engagement/engagement_test.h"
#include "tests/ui/windows/every_window.h"
#include "userdata/sections/engagement_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::HasSubstr;

const EveryWindow window = EveryWindow::Of<DailySpinWheelWindow>("menu");

TEST(WheelSectorsTest, SectorsComeUpAccordingToTheirChances) {
    const auto sectors = [](const std::vector<int>& chances) {
        std::vector<SpinRewardData> all;
        for (const int chance : chances) all.push_back({"gems", 5, chance});
        return all;
    };
    struct Case {
        std::vector<SpinRewardData> sectors;
        int sum;
        std::vector<int> winners;  // the sectors for the first, the middle and the last number
    };
    std::vector<SpinRewardData> withBlanks = sectors({10, 10, 10});
    withBlanks[0].itemName = "coins";
    withBlanks[1].itemName = "a surprise";
    for (const auto& [list, sum, winners] :
         {Case{sectors({10, 0, 30, 60}), 100, {0, 3, 3}}, Case{sectors({0, 0, 5, 0, 0, 0, 0, 0}), 5, {2, 2, 2}},
          Case{sectors({-50, 20, 20}), 40, {1, 2, 2}}, Case{withBlanks, 10, {2, 2, 2}},
          Case{sectors({0, 0}), 0, {0, 0, 0}}}) {
        EXPECT_EQ(SpinRewardsCollector::SumOfChances(list), sum);
        const std::vector<int> numbers{0, sum / 2, std::max(0, sum - 1)};
        for (std::size_t i = 0; i < numbers.size(); ++i)
            EXPECT_EQ(SpinRewardsCollector::PickSectorIndex(list, numbers[i]), winners[i]) << sum << " " << numbers[i];
    }
}

class WheelTest : public EngagementTest {
  protected:
    static DailySpinData& Data() { return UserData::Get().dailySpinData; }
    void Open() {
        WindowsManager::OpenWindow<DailySpinWheelWindow>("menu", "menu");
        game.RunFor(0.6);
    }
    // The element that holds the current spin button.
    std::string CurrentHolder() {
        for (const char* const way : {"spinHolder", "adHolder", "timerHolder", "goldenHolder"})
            if (game.Find(way)) return way;
        return "none";
    }
    void ConfigureOnlyReward(const char* item, int count) {
        const std::string sector = fmt::format(R"([{{"itemName": "{}", "count": {}, "chance": 1}}])", item, count);
        Configure(keys::DailySpinerDrop,
                  fmt::format(R"({{"defaultWheelData": {}, "luxuryWheelData": {}}})", sector, sector));
    }
};

TEST_F(WheelTest, SectorsShowHowManyDiamondsThereAre) {
    for (const auto& [count, picture] :
         {std::pair{9, "diamond"}, {10, "diamonds_2"}, {99, "diamonds_2"}, {100, "diamonds_5"}}) {
        ConfigureOnlyReward("gems", count);
        Open();
        EXPECT_EQ(game.Find("0")->FirstOf<Pic>()->Shown(), LoadPicture(fmt::format("interface/{}", picture))) << count;
        WindowsManager::CloseAllWindows();
        game.RunFor(0.5);
    }
}

TEST_F(WheelTest, AnyNumberOfSectorsIsAccepted) {
    for (const int count : {0, 3, 8, 10}) {
        std::string list;
        for (int i = 1; i <= count; ++i)
            list += fmt::format(R"({}{{"itemName": "gems", "count": {}, "chance": 1}})", i > 1 ? "," : "", i);
        Configure(keys::DailySpinerDrop, R"({"defaultWheelData": [)" + list + "]}");
        const std::vector<SpinRewardData> sectors = SpinRewardsCollector::GetWheelData(false);
        ASSERT_EQ(sectors.size(), 8u);
        EXPECT_EQ(SpinRewardsCollector::SumOfChances(sectors), std::min(count, 8));
        EXPECT_EQ(DailySpin::CanWin(false), count > 0);
        EXPECT_FALSE(DailySpin::CanWin(true));
        Open();  // must not crash
        EXPECT_FALSE(game.Find("moveToLuxuryButton"));
        WindowsManager::GetTopWindow()->Close();
    }
}

TEST_F(WheelTest, SpinCostsWhatTheButtonShows) {
    ConfigureOnlyReward("gems", 20);
    const DateTime now = GameTimeService::Now();
    const struct {
        int given;
        double wait;  // hours
        bool watchedAd;
        std::string look;
        int diamonds, givenAfter;
        double waitAfter;
        bool watchedAfter;
    } cases[] = {{2, 1, false, "spinHolder", 20, 1, 1, false},
                 {0, -1, true, "adHolder", 20, 0, 2, false},
                 {0, 1, false, "adHolder", 20, 0, 1, true},
                 {0, 1, true, "goldenHolder", 0, 0, 1, true}};
    UserData::Get().ForceSegment(PaySegment::LowNP);
    for (const auto& test : cases) {
        SCOPED_TRACE(test.look);
        SetNow(now);
        const int before = Diamonds();
        Data().additionalSpin.Set(test.given);
        Data().todaySpined.Set(0);
        Data().nextSpinTimestamp.Set(GameTimeService::Now().PlusSeconds(test.wait * 3600));
        Data().watchedAd.Set(test.watchedAd);
        Open();
        EXPECT_EQ(CurrentHolder(), test.look);
        if (test.diamonds) {
            game.Tap(*game.Find(test.look)->FindNode<Button>("spin"));
            game.Tap(*game.Find(test.look)->FindNode<Button>("spin"));  // must have no effect
            EXPECT_EQ(Diamonds(), before + test.diamonds);
            CloseRewards();
            EXPECT_EQ(CurrentHolder(), "goldenHolder");
        }
        EXPECT_EQ(Diamonds(), before + test.diamonds);
        EXPECT_EQ(Data().additionalSpin, test.givenAfter);
        EXPECT_NEAR(Data().SecondsUntilNextSpin(), test.waitAfter * 3600, 60);
        EXPECT_EQ(Data().watchedAd, test.watchedAfter);
        WindowsManager::GetTopWindow()->Close();
        game.RunFor(0.5);
    }
}

TEST_F(WheelTest, RewardIsKeptIfTheGameIsKilledDuringTheSpin) {
    ConfigureOnlyReward("gems", 20);
    Open();
    game.Tap(*game.Find("adHolder")->FindNode<Button>("spin"));
    game.RunFor(1);
    EXPECT_GT(game.Find("defaultWheel")->FindNode("wheel")->GetPose().turn, 45);
    game.SimulateKill();
    game.Restart();
    Start();
    EXPECT_EQ(Diamonds(), 20);
    EXPECT_GT(Data().SecondsUntilNextSpin(), 3600);
}

TEST_F(WheelTest, AdThatNeverEndsDoesNotBlockTheWheel) {
    ConfigureOnlyReward("gems", 20);
    AdsClient::Get().forced = AdsClient::Forced::NeverResponds;
    Open();
    game.Tap(*game.Find("adHolder")->FindNode<Button>("spin"));
    game.RunFor(20);
    EXPECT_EQ(Diamonds(), 0);
    AdsClient::Get().forced = AdsClient::Forced::Watched;
    while (!IsOpen<DailySpinWheelWindow>() || !dynamic_cast<DailySpinWheelWindow*>(WindowsManager::GetTopWindow())) {
        WindowsManager::GetTopWindow()->Close();
        game.RunFor(0.5);
    }
    game.RunFor(5);
    game.Tap(*game.Find("adHolder")->FindNode<Button>("spin"));
    game.RunFor(1);
    EXPECT_EQ(Diamonds(), 20);
}

TEST_F(WheelTest, WheelStopsAtTheWinningSector) {
    Configure(keys::DailySpinerDrop,
              R"({"defaultWheelData": [{}, {}, {}, {"itemName": "ticket", "count": 1, "chance": 1}]})");
    Open();
    game.Tap(*game.Find("adHolder")->FindNode<Button>("spin"));
    ASSERT_TRUE(game.RunUntil([] { return IsOpen<PackRewardWindow>(); }, 10));
    EXPECT_NEAR(std::fmod(game.Find("defaultWheel")->FindNode("wheel")->GetPose().turn, 360.f), 360 - 3 * 45, 0.01);
}

// The payment arrives after the window or the game was closed.
TEST_F(WheelTest, BoughtSpinIsKeptUntilItIsUsed) {
    const auto answerLater = [] { StoreClient::Get().forced = StoreClient::Forced{.isSilent = true}; };
    answerLater();
    Open();
    game.Tap("moveToLuxuryButton");
    game.RunFor(0.6);
    EXPECT_TRUE(game.RunUntil([this] { return std::ranges::count(game.EventNames(), "offer_shown") == 1; }, 20));
    game.Tap(*game.Find("goldenHolder")->FindNode<Button>("spin"));
    game.RunFor(1);
    game.Restart();
    Start();
    CloseRewards();
    EXPECT_EQ(Data().boughtSpins, 1);
    ConfigureOnlyReward("gems", 200);
    Open();
    ASSERT_EQ(CurrentHolder(), "goldenHolder");
    EXPECT_THAT(game.Texts(), Contains("Yours"));
    game.Tap(*game.Find("goldenHolder")->FindNode<Button>("spin"));
    EXPECT_EQ(Diamonds(), 200);
    EXPECT_EQ(Data().boughtSpins, 0);
    CloseRewards();
    EXPECT_THAT(game.Texts(), testing::Not(Contains("Yours")));
}

TEST_F(WheelTest, OnlyRewardsOfTheDefaultWheelAreReportedAsFree) {
    ConfigureOnlyReward("gems", 200);
    Data().boughtSpins.Set(1);
    for (const char* const holder : {"goldenHolder", "adHolder"}) {
        Open();
        if (CurrentHolder() != holder) game.Tap("moveToDefaultButton");
        game.RunFor(0.6);
        game.Tap(*game.Find(holder)->FindNode<Button>("spin"));
        CloseRewards();
        WindowsManager::GetTopWindow()->Close();
        game.RunFor(10);
    }
    EXPECT_THAT(game.EventValues("reward_claimed_2", "source"), testing::ElementsAre("purchase", "daily_spin"));
    EXPECT_THAT(game.EventValues("reward_claimed_2", "is_free"), testing::ElementsAre("False", "True"));
    EXPECT_THAT(game.EventValues("ads_shown_2", "screen"), testing::ElementsAre("DailySpinWindow"));
}

TEST_F(WheelTest, PurchaseOfASpinIsReportedWithTheScreenThatOpenedTheWheel) {
    StoreClient::Get().forced = StoreClient::Forced{};
    Open();
    game.Tap("moveToLuxuryButton");
    game.RunFor(0.6);
    game.Tap(*game.Find("goldenHolder")->FindNode<Button>("spin"));
    game.RunFor(20);
    EXPECT_THAT(game.EventValues("iap_purchase_made", "place"), testing::ElementsAre("menu"));
}

TEST_F(WheelTest, SpinAfterANightInTheOpenWheelIsTheFirstOfItsDay) {
    for (int i = 0; i < 9; ++i) Data().RegisterSpin();
    Data().nextSpinTimestamp.Set(GameTimeService::Now());
    Open();
    Later(25);
    game.Tap(*game.Find("adHolder")->FindNode<Button>("spin"));
    EXPECT_EQ(Data().todaySpined, 1);
}

TEST_F(WheelTest, ClockSetBackDelaysTheNextSpinByADayAtMost) {
    Data().nextSpinTimestamp.Set(GameTimeService::Now().PlusDays(40));
    Data().firstSpinToday.Set(GameTimeService::Now().PlusDays(40));
    Data().todaySpined.Set(9);
    EXPECT_FALSE(Data().TryMakeSpinAvailable());
    Later(24.1);
    EXPECT_TRUE(Data().TryMakeSpinAvailable());
    Later(24.1);
    EXPECT_TRUE(Data().TryMakeSpinAvailable());
    EXPECT_EQ(Data().todaySpined, 0) << "the limit of the day ends, too";
}

TEST_F(WheelTest, GoldenWheelShowsTheRealOdds) {
    const struct {
        const char* rewards;
        const char* note;
    } cases[] = {{R"({"itemName": "gems", "count": 500, "chance": 5}, {"itemName": "gems", "count": 5, "chance": 95})",
                  "500 diamonds come up 5 times in 100."},
                 {R"({"itemName": "gems", "count": 500, "chance": 1}, {"itemName": "gems", "count": 5, "chance": 999})",
                  "500 diamonds come up 10 times in 10000."},
                 {R"({"itemName": "ticket", "count": 5, "chance": 1})", ""}};
    for (const auto& [rewards, note] : cases) {
        Configure(keys::DailySpinerDrop, fmt::format(R"({{"luxuryWheelData": [{}]}})", rewards));
        Open();
        game.Tap("moveToLuxuryButton");
        game.RunFor(0.6);
        EXPECT_EQ(game.Find("goldenHolder")->FindNode<Text>("note")->GetText(), note);
        WindowsManager::GetTopWindow()->Close();
        game.RunFor(0.6);
    }
}

TEST_F(WheelTest, EndOfTheCountdownBringsBackTheDefaultWheelOrClosesIt) {
    for (const double fraction : {0., 0.3, 0.6, 0.9})
        for (const bool isGolden : {true, false}) {
            SCOPED_TRACE(fmt::format("{} {}", fraction, isGolden ? "golden" : "default"));
            Data().watchedAd.Set(true);
            Data().nextSpinTimestamp.Set(GameTimeService::Now().PlusSeconds(4 + fraction));
            Open();
            if (!isGolden) game.Tap("moveToDefaultButton");
            game.RunFor(2);
            EXPECT_EQ(CurrentHolder(), isGolden ? "goldenHolder" : "timerHolder");
            game.RunFor(5);
            EXPECT_EQ(CurrentHolder(), isGolden ? "adHolder" : "none");
            WindowsManager::CloseAllWindows();
            game.RunFor(0.5);
        }
}

TEST_F(WheelTest, EndOfTheCountdownDoesNotTakeABonusSpinAway) {
    for (const char* const holder : {"adHolder", "goldenHolder"}) {
        Data().nextSpinTimestamp.Set(GameTimeService::Now().PlusSeconds(4));
        Open();
        if (CurrentHolder() != holder) game.Tap("moveToLuxuryButton");
        game.RunFor(7);
        EXPECT_EQ(CurrentHolder(), holder);
        WindowsManager::CloseAllWindows();
        game.RunFor(0.5);
    }
}

TEST_F(WheelTest, WheelStaysOpenBelowAnOffer) {
    Data().watchedAd.Set(true);
    Data().nextSpinTimestamp.Set(GameTimeService::Now().PlusSeconds(4));
    Open();
    game.Tap("moveToDefaultButton");
    WindowsManager::OpenWindow<OffersWindow>("test");
    game.RunFor(7);
    EXPECT_TRUE(IsOpen<DailySpinWheelWindow>());
}

// The countdown to the next spin ends during the ad for a bonus spin.
TEST_F(WheelTest, WheelStaysOpenDuringItsAd) {
    AdsClient::Get().forced.reset();
    ConfigureOnlyReward("gems", 20);
    Data().nextSpinTimestamp.Set(GameTimeService::Now().PlusSeconds(4));
    Open();
    game.Tap(*game.Find("adHolder")->FindNode<Button>("spin"));
    EXPECT_TRUE(game.RunUntil([] { return Diamonds() > 0; }, 20));
    EXPECT_TRUE(IsOpen<DailySpinWheelWindow>());
}

}  // namespace
}  // namespace Quenvel
