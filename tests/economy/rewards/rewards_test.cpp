#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "economy/ads/ads_service.h"
#include "economy/rewards/offer_report.h"
#include "economy/rewards/products.h"
#include "economy/rewards/reward_service.h"
#include "economy/rewards/web_reader_reward.h"
#include "engine/net/json_lines.h"
#include "platform/ads_client.h"
#include "tests/helpers/test_game.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/ads_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::ElementsAre;

class RewardsTest : public testing::Test {
  protected:
    TestGame game{0.25f};
    RewardsTest() {
        game.Start();
        game.RunFor(0.5);
    }
    static UserData& Data() { return UserData::Get(); }
    static RewardService& Rewards() { return RewardService::Get(); }
    std::string FrontWindow() {
        const DefaultWindow* const window = WindowsManager::GetTopWindow();
        return window ? window->analyticName : "";
    }
};

TEST_F(RewardsTest, EachKindOfRewardHasItsEffect) {
    const DateTime now = GameTimeService::Now();
    const auto hoursLeft = [&](DateTime end) { return std::round(end.SecondsSince(now) / 3600); };
    struct Case {
        Reward reward;
        std::function<double()> value;
        double before, after;
    };
    UserData& data = Data();
    const auto readingHours = [&] { return hoursLeft(data.readerData.tempUnlimitedReaderEndTime); };
    const auto hoursWithoutAds = [&] { return hoursLeft(data.adsData.tempAdsFreeExpiredDate); };
    data.currencyData.diamondsAmount.Set(5);
    data.currencyData.ticketsAmount.Set(1);
    data.readerData.tempUnlimitedReaderEndTime.Set(now.PlusDays(-2));
    data.adsData.tempAdsFreeExpiredDate.Set(now.PlusDays(3));
    const Case cases[] = {
        {RewardFactory::CreateDiamonds(20), [&] { return *data.currencyData.diamondsAmount; }, 5, 25},
        {RewardFactory::CreateTickets(2), [&] { return *data.currencyData.ticketsAmount; }, 1, 3},
        {RewardFactory::CreateSpins(2), [&] { return *data.dailySpinData.additionalSpin; }, 0, 2},
        {RewardFactory::CreatePremiumSpins(1), [&] { return *data.dailySpinData.boughtSpins; }, 0, 1},
        {RewardFactory::CreateUnlimitedReader(5), readingHours, -48, 5},  // the earlier period has ended
        {RewardFactory::CreateUnlimitedReader(2), readingHours, 5, 7},
        {RewardFactory::CreateAdFree(1), hoursWithoutAds, 72, 96},
        {RewardFactory::CreateEndlessUnlimitedReader(), [&] { return *data.readerData.isUnlimitedReader; }, 0, 1},
        {RewardFactory::CreateDress("red"), [&] { return *data.currencyData.diamondsAmount; }, 25, 25},
        {RewardFactory::CreateDiamonds(-5), [&] { return *data.currencyData.diamondsAmount; }, 25, 25},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(ToJson(test.reward));
        EXPECT_EQ(test.value(), test.before);
        bool isDone = false;
        Rewards().GrantRewards({test.reward}, {.done = [&] { isDone = true; }});
        EXPECT_EQ(test.value(), test.after);
        EXPECT_TRUE(isDone);
    }
    EXPECT_TRUE(data.readerData.isTempUnlimitedReader);
}

TEST_F(RewardsTest, OutcomesAreShownOneAfterTheOther) {
    const int before = Data().currencyData.diamondsAmount;
    std::vector<std::string> done;
    const Promise<bool> arrived;
    Rewards().GrantRewards(
        {RewardFactory::CreateDiamonds(4), RewardFactory::CreateTickets(1)},
        {.analytics = {"daily_spin", "Wheel", "wheel"},
         .motion = [arrived]() -> Task<> { return [](Promise<bool> end) -> Task<> { co_await end; }(arrived); },
         .showWindow = true,
         .done = [&] { done.push_back("first"); }});
    Rewards().GrantRewards({RewardFactory::CreateDiamonds(6)}, {.done = [&] { done.push_back("second"); }});
    EXPECT_EQ(Data().currencyData.diamondsAmount, before + 10);
    game.RunFor(1);
    EXPECT_EQ(FrontWindow(), "Books");
    arrived.Set(true);
    game.RunFor(3);
    EXPECT_EQ(FrontWindow(), "PackRewardWindow");
    EXPECT_THAT(game.Texts(), Contains("+4"));
    EXPECT_TRUE(done.empty());
    game.Tap("collect");
    game.RunFor(1);
    EXPECT_THAT(done, ElementsAre("first", "second"));
    EXPECT_FALSE(Rewards().IsShowing());
}

TEST_F(RewardsTest, LibraryDoesNotCoverARewardDuringASceneChange) {
    RemoteConfigProvider::Get().Override(keys::EnableEmailSubscription, "0");  // no pop-up follows
    ScenesService& scenes = ScenesService::Get();
    scenes.LoadOnboardingScene();
    game.RunFor(1);
    scenes.LoadMenuScene();
    Rewards().GrantRewards({RewardFactory::CreateDiamonds(4)}, {.showWindow = true});
    game.RunFor(3);
    EXPECT_EQ(FrontWindow(), "PackRewardWindow");
}

// `StartingTickets` is 0, and the rewards of some pay segments may be.
TEST_F(RewardsTest, EmptyRewardIsReportedButNotShown) {
    bool isDone = false;
    Rewards().GrantRewards({RewardFactory::CreateDiamonds(0), RewardFactory::CreateTickets(0)},
                           {.showWindow = true, .done = [&] { isDone = true; }});
    game.RunFor(1);
    EXPECT_TRUE(isDone);
    EXPECT_EQ(FrontWindow(), "Books");
    game.RunFor(10);  // events are sent one by one
    EXPECT_THAT(game.EventNames(), Contains("reward_claimed_2").Times(2));
}

TEST_F(RewardsTest, WatchedAdDoublesTheReward) {
    const int before = Data().currencyData.diamondsAmount;
    AdsClient::Get().forced = AdsClient::Forced::Watched;
    Rewards().GrantRewards({RewardFactory::CreateDiamonds(3)}, {.showWindow = true, .offersAdBonus = true});
    game.RunFor(3);
    game.Tap("adButton");
    game.RunFor(1);
    EXPECT_EQ(Data().currencyData.diamondsAmount, before + 6);
    EXPECT_NE(FrontWindow(), "PackRewardWindow");
}

TEST_F(RewardsTest, DoubledRewardLeadsToOneMembershipOffer) {
    RemoteConfigProvider::Get().Override(keys::EnablePremiumSubscription, "1");
    AdsClient::Get().forced = AdsClient::Forced::Watched;
    Rewards().GrantRewards({RewardFactory::CreateDiamonds(3)}, {.analytics = {"daily_spin", "Wheel", "spin"},
                                                                .showWindow = true,
                                                                .offersAdBonus = true,
                                                                .checkOnOffer = true});
    game.RunFor(3);
    game.Tap("adButton");
    game.RunFor(1.5);
    ASSERT_EQ(FrontWindow(), "PremiumWindow");
    game.Tap("closeButton");
    game.RunFor(1.5);
    EXPECT_EQ(FrontWindow(), "Books");
}

TEST_F(RewardsTest, ClubIsOfferedOnceAfterAReward) {
    for (const RemoteKey key : {keys::EnablePremiumSubscription, keys::EnablePremiumForCheapUsers})
        RemoteConfigProvider::Get().Override(key, "1");
    Rewards().GrantRewards(
        {RewardFactory::CreateDiamonds(3)},
        {.analytics = {"daily_spin", "Wheel", "spin"}, .source = RewardSource::FreeSpinner, .checkOnOffer = true});
    game.RunFor(1.5);
    ASSERT_EQ(FrontWindow(), "CheapPremiumAccessWindow");
    game.Tap("closeButton");
    game.RunFor(1.5);
    EXPECT_EQ(FrontWindow(), "Books");
}

TEST_F(RewardsTest, OfferReportListsTheProducts) {
    game.RunFor(10);  // startup events are sent first, one per frame
    OfferReport report({.screenId = "Offer", .type = "Upsell", .place = "Books/Offer", .shownType = "Gift"});
    report.Add({.productId = "x", .productName = "320d", .diamondsCount = 320});
    report.Add({.productId = "club", .productName = "base_subscription", .subscriptionID = "premium_month"});
    report.Add({.productId = "z", .productName = "10t", .ticketsCount = 10});
    report.SendShown();
    report.SendClosed();
    EXPECT_EQ(report.AnalyticsForPurchase({.productId = "z", .productName = "10t"}).analyticsProduct.placement, "3");

    std::vector<std::string> sent;  // names and types
    for (const json::value& line : ReadJsonLines(game->folders.cloud / "outbox" / "cloud_analytics.jsonl"))
        if (const std::string event(line.at("event").as_string()); event.starts_with("paid_offer"))
            sent.push_back(event + " " + std::string(line.at_pointer("/parameters/1/1").as_string()));
    EXPECT_THAT(
        sent, ElementsAre("paid_offer_shown_details_2 Gift", "paid_offer_shown_details_2 Gift",
                          "paid_offer_shown_details_2 Gift", "paid_offer_shown_2 Gift", "paid_offer_closed_2 Upsell"));
    const json::object shown = game.Events().back().at("parameters").as_object();
    EXPECT_EQ(shown.at("product_ids"), "x,club,z");
    EXPECT_EQ(shown.at("subscription_ids"), ",premium_month");
}

TEST(Products, PacksAreReorderedByTheLargestPurchase) {
    struct Case {
        int lastBought;
        std::vector<int> order;
    };
    for (const Case& test : {Case{60, {50, 100, 20, 10}}, Case{5, {10, 20, 50, 100}}, Case{15, {10, 20, 50, 100}},
                             Case{1000, {100, 50, 20, 10}}}) {
        std::vector<int> values;
        for (const ShopProduct& line :
             ReorderByMaxPurchase({{"a", 10}, {"b", 20}, {"c", 50}, {"d", 100}}, test.lastBought))
            values.push_back(line.value);
        EXPECT_EQ(values, test.order) << test.lastBought;
    }
}

TEST_F(RewardsTest, WebReadersGetDiamondsEveryWeekEvenAfterAWrongClock) {
    WebIntegrationFeatureRewardChecker checker;
    IPopUp& popUp = checker;
    EXPECT_FALSE(popUp.Check());
    Data().onboardingData.cameFromFunnel.Set(true);
    const DateTime now = GameTimeService::Now();
    const auto isGiven = [&](int daysLater) {
        game->engine.loop.SetNow(now.PlusDays(daysLater));
        if (!popUp.Check()) return false;
        const int before = Data().currencyData.diamondsAmount;
        popUp.Show({});
        EXPECT_EQ(Data().currencyData.diamondsAmount, before + 10);
        return true;
    };
    EXPECT_TRUE(isGiven(0));
    EXPECT_FALSE(isGiven(6));
    EXPECT_TRUE(isGiven(7));
    EXPECT_TRUE(isGiven(400));  // the clock is wrong
    EXPECT_TRUE(isGiven(14));
    EXPECT_FALSE(isGiven(15));
    const int before = Data().currencyData.diamondsAmount;
    popUp.Show([] {});  // as if another device had granted them since `Check`
    EXPECT_EQ(Data().currencyData.diamondsAmount, before);
    RemoteConfigProvider::Get().Override(keys::WebIntegrationData, R"({"diamondsReward": 10})");
    EXPECT_TRUE(isGiven(16));
    EXPECT_FALSE(isGiven(16)) << "once a day without a configured period";
}

TEST_F(RewardsTest, RewardIsOfferedAgainOnlyIfAnAdIsReady) {
    AdsClient::Get().forced = AdsClient::Forced::DoesNotLoad;
    AdsService::Get().CreateAdUnit(AdType::Rewarded, "other");
    Rewards().GrantRewards({RewardFactory::CreateDiamonds(3)},
                           {.analytics = {"daily_spin", "test", "spin"}, .showWindow = true, .offersAdBonus = true});
    game.RunFor(2);
    ASSERT_EQ(FrontWindow(), "PackRewardWindow");
    EXPECT_FALSE(game.Find("adButton"));
    EXPECT_TRUE(game.Find("collect"));
}

}  // namespace
}  // namespace Quenvel
