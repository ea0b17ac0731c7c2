#include "economy/ads/ad_rewards.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/time/game_time_service.h"
#include "economy/ads/ad_button.h"
#include "economy/ads/ads_all_in_window.h"
#include "economy/ads/ads_service.h"
#include "economy/ads/survey_offerwall_service.h"
#include "economy/ads/survey_wall_window.h"
#include "economy/rewards/reward_service.h"
#include "economy/shop/composed_shop_window.h"
#include "platform/local_platform.h"
#include "tests/helpers/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "ui/windows/messages/message_windows.h"
#include "userdata/events.h"
#include "userdata/sections/ads_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::ElementsAre;

const EveryWindow windows[] = {EveryWindow::Of<AdsAllInWindow>(), EveryWindow::Of<SurveyWallWindow>()};

class AdRewardsTest : public testing::Test {
  protected:
    TestGame game{0.25f};
    UserData* data;

    AdRewardsTest() {
        game.Start();
        data = &UserData::Get();
        AdsClient::Get().forced = AdsClient::Forced::Watched;
    }
    void Pay(const AdReward& reward) {
        reward.pay({});
        CloseRewards();
    }
    void CloseRewards() {
        if (!RewardService::Get().IsShowing()) return;
        game.RunFor(2.5);
        game.Tap("collect");
        game.RunFor(0.5);
    }
    static void SetClock(double secondsLater) {
        GameTimeService::Get().SetTesterTime(GameTimeService::Now().PlusSeconds(secondsLater));
    }
    static int Minutes(const AdReward& reward) { return static_cast<int>(std::round(reward.SecondsLeft() / 60)); }
};

TEST_F(AdRewardsTest, CooldownStartsAfterEachReward) {
    const int diamonds = data->currencyData.diamondsAmount, tickets = data->currencyData.ticketsAmount;
    EXPECT_EQ(Minutes(AdRewards::shopDiamonds), 0);
    Pay(AdRewards::shopDiamonds);
    Pay(AdRewards::shopTicket);
    EXPECT_GT(data->currencyData.diamondsAmount, diamonds);
    EXPECT_EQ(data->currencyData.ticketsAmount, tickets + 1);
    EXPECT_EQ(data->adsData.currentAdsCooldownCount, 1);
    EXPECT_EQ(Minutes(AdRewards::shopDiamonds), 20);
    EXPECT_EQ(Minutes(AdRewards::shopTicket), 300);

    SetClock(-3 * 24 * 3600);  // the wait never exceeds one cooldown
    EXPECT_EQ(Minutes(AdRewards::shopDiamonds), 20);
    EXPECT_EQ(Minutes(AdRewards::shopTicket), 300);
}

TEST_F(AdRewardsTest, CarouselRepeatsAndPausesAfterThreeAds) {
    const auto next = [] {
        std::vector<int> amounts;
        for (const Reward& reward : AdRewards::NextCarouselRewards()) amounts.push_back(reward.amount);
        return amounts;
    };
    EXPECT_THAT(next(), ElementsAre(3, 1, 5));
    Pay(AdRewards::carousel);
    Pay(AdRewards::carousel);
    EXPECT_EQ(Minutes(AdRewards::carousel), 0);
    Pay(AdRewards::carousel);
    EXPECT_EQ(Minutes(AdRewards::carousel), 60);
    EXPECT_THAT(next(), ElementsAre(1, 3, 1));
}

TEST_F(AdRewardsTest, DailyBankPaysOnceADay) {
    const int before = data->currencyData.diamondsAmount;
    for (int i = 0; i < 5; ++i) {
        EXPECT_EQ(data->currencyData.diamondsAmount, before);
        Pay(AdRewards::dailyBank);
        EXPECT_GT(AdRewards::dailyBank.SecondsLeft(), i % 2 == 1 ? 0 : -1);
    }
    EXPECT_EQ(data->currencyData.diamondsAmount, before + 20);
    const double left = AdRewards::dailyBank.SecondsLeft();
    EXPECT_GT(left, 0);
    SetClock(left + 1);
    EXPECT_EQ(AdRewards::dailyBank.SecondsLeft(), 0);
    EXPECT_EQ(data->adsData.adTVSecondBlockCount, 0);
}

TEST_F(AdRewardsTest, TelevisionPaysForAds) {
    WindowsManager::OpenWindow<AdsAllInWindow>("test");
    game.RunFor(1);
    const int before = data->currencyData.diamondsAmount;
    for (const char* const block : {"singleAdRewardsBlock", "bigAdRewardBlock"}) {
        game.Tap(*game.Find(block)->FindNode("adButton"));
        game.RunFor(1);
        CloseRewards();
    }
    EXPECT_EQ(data->currencyData.diamondsAmount, before + 3);
    EXPECT_EQ(data->adsData.adTVSecondBlockCount, 1);
}

TEST_F(AdRewardsTest, ShopLooksForAnotherAd) {
    WindowsManager::OpenWindow<ComposedShopWindow>("test");
    game.RunFor(1);
    Node& panel = *game.Find("adDiamondsPanel");
    const auto state = [&] { return panel.FindNode<Text>("priceLabel")->GetText(); };
    EXPECT_EQ(state(), "Watch an ad");
    AdsClient::Get().forced = AdsClient::Forced::LeftEarly;
    game.Tap(*panel.FindNode("buyButton"));
    game.RunFor(0.2);
    EXPECT_EQ(state(), "Looking for one…");
    game.RunFor(2);
    EXPECT_EQ(state(), "Watch an ad");
    AdsClient::Get().forced = AdsClient::Forced::Watched;
    const int before = data->currencyData.diamondsAmount;
    game.Tap(*panel.FindNode("buyButton"));
    game.RunFor(1.5);
    EXPECT_GT(data->currencyData.diamondsAmount, before);
    EXPECT_NE(state(), "Watch an ad");
}

TEST_F(AdRewardsTest, ShopRewardsALateAd) {
    WindowsManager::OpenWindow<ComposedShopWindow>("test");
    game.RunFor(1);
    AdsClient::Get().forced = AdsClient::Forced::AppearsLate;
    const int before = data->currencyData.diamondsAmount;
    Node& panel = *game.Find("adDiamondsPanel");
    game.Tap(*panel.FindNode("buyButton"));
    game.RunFor(10.5);
    EXPECT_EQ(panel.FindNode<Text>("priceLabel")->GetText(), "Looking for one…");
    game.RunFor(3);
    EXPECT_EQ(data->currencyData.diamondsAmount, before + AdsService::GetRewardedAdReward());
    EXPECT_EQ(Minutes(AdRewards::shopDiamonds), 20);
    EXPECT_THAT(panel.FindNode<Text>("priceLabel")->GetText(), testing::MatchesRegex("(20:00|19:[0-9]+)"));
}

TEST_F(AdRewardsTest, ClosedShopDoesNotReportMissingAds) {
    ComposedShopWindow& shop = WindowsManager::OpenWindow<ComposedShopWindow>("test");
    game.RunFor(1);
    AdsClient::Get().forced = AdsClient::Forced::DoesNotLoad;
    AdsService::Get().CreateAdUnit(AdType::Rewarded, "other");
    game.Tap(*game.Find("adDiamondsPanel")->FindNode("buyButton"));
    game.RunFor(1.5);
    EventsManager::Get().Publish(PlayerDataMergedEvent());  // rebuilds the shop
    EXPECT_EQ(game.Find("adDiamondsPanel")->FindNode<Text>("priceLabel")->GetText(), "Looking for one…");
    shop.Close();
    game.RunFor(8);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<ErrorMessageWindow>());
}

TEST_F(AdRewardsTest, SurveyPaysOnceADay) {
    const auto surveys = [] { return SurveyOfferwallService::Find(); };
    const int before = data->currencyData.diamondsAmount;
    game.RunFor(1);
    ASSERT_TRUE(surveys()->OfferwallReady());
    surveys()->ShowOfferwall("Shop");
    game.RunFor(1);
    game.Tap("answer");
    game.RunFor(0.1);
    EXPECT_EQ(data->currencyData.diamondsAmount, before + 10);
    EXPECT_FALSE(surveys()->OfferwallReady());
    data->SetCurrentSegment(PaySegment::Payer);
    EXPECT_TRUE(SurveyOfferwallService::FeatureEnabled()) << "paying players can answer surveys, too";
    game.SimulateKill();
    game.Restart();
    game.Start();
    game.RunFor(1);
    EXPECT_FALSE(surveys()->OfferwallReady());
    EXPECT_EQ(UserData::Get().currencyData.diamondsAmount, before + 10);

    // Setting the clock forward and back neither repeats a survey nor blocks the next one forever.
    const DateTime today = GameTimeService::Now();
    const auto isReadyAfter = [&](int days) {
        game.Restart();
        game->engine.loop.SetNow(today.PlusDays(days));
        game.Start();
        game.RunFor(1);
        return surveys()->OfferwallReady();
    };
    ASSERT_TRUE(isReadyAfter(300));
    surveys()->ShowOfferwall("Shop");
    game.RunFor(1);
    game.Tap("answer");
    game.RunFor(0.1);
    EXPECT_FALSE(isReadyAfter(0));
    EXPECT_TRUE(isReadyAfter(1));
}

TEST_F(AdRewardsTest, ShopStopsLookingWhenAnAdIsReady) {
    AdsClient::Get().forced = AdsClient::Forced::DoesNotLoad;
    AdsService::Get().CreateAdUnit(AdType::Rewarded, "other");
    WindowsManager::OpenWindow<ComposedShopWindow>("test");
    game.RunFor(1);
    Node& panel = *game.Find("adDiamondsPanel");
    game.Tap(*panel.FindNode("buyButton"));
    game.RunFor(6);
    game.Tap("okayButton");
    AdsClient::Get().forced = AdsClient::Forced::Watched;
    game.RunFor(60);
    ASSERT_TRUE(AdsService::Get().IsRewardedAdReady());
    EXPECT_EQ(panel.FindNode<Text>("priceLabel")->GetText(), "Watch an ad");
}

}  // namespace
}  // namespace Quenvel
