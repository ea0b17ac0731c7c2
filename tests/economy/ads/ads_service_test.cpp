#include "economy/ads/ads_service.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "core/network/connectivity_service.h"
#include "economy/ads/advertisement_window.h"
#include "engine/net/http.h"
#include "platform/product_analytics.h"
#include "tests/helpers/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "ui/legal/consent_windows.h"
#include "ui/windows/messages/message_windows.h"
#include "userdata/local_settings.h"
#include "userdata/sections/ads_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Forced = AdsClient::Forced;

const EveryWindow adWindow = EveryWindow::Of<AdvertisementWindow>(AdType::Rewarded);

class AdsServiceTest : public testing::Test {
  protected:
    TestGame game{0.25f};
    std::vector<bool> results;

    AdsServiceTest() { game.Start(); }
    static AdsService& Ads() { return AdsService::Get(); }
    static AdsClient& Client() { return AdsClient::Get(); }
    void Watch() {
        Ads().ShowRewardedAd([this](bool isWatched) { results.push_back(isWatched); }, "Books", "crystals_shop",
                             AdPlacement::Shop);
        game.RunFor(1);
    }
};

TEST_F(AdsServiceTest, AdCanBeClosedAtAnyTime) {
    Watch();
    EXPECT_TRUE(WindowsManager::IsWindowOpen<AdvertisementWindow>());
    EXPECT_THAT(results, IsEmpty());
    game.Tap("closeButton");
    game.RunFor(1);
    EXPECT_THAT(results, ElementsAre(false));

    Watch();
    game.RunFor(6);
    EXPECT_THAT(results, ElementsAre(false, true));
    EXPECT_FALSE(WindowsManager::IsWindowOpen<AdvertisementWindow>());
    EXPECT_TRUE(Ads().IsRewardedAdReady()) << "the next one is loaded";
}

TEST_F(AdsServiceTest, CallbackIsCalledOnceWhateverTheOutcome) {
    struct Case {
        Forced forced;
        bool isWatched;
    };
    for (const Case& test : {Case{Forced::Watched, true}, Case{Forced::LeftEarly, false},
                             Case{Forced::DoesNotAppear, false}, Case{Forced::NeverResponds, false}}) {
        SCOPED_TRACE(static_cast<int>(test.forced));
        Client().forced = test.forced;
        results.clear();
        Watch();
        game.RunFor(12);
        EXPECT_THAT(results, ElementsAre(test.isWatched));
        EXPECT_TRUE(Ads().IsRewardedAdReady());
    }
}

// The player sees a message that there is no ad, and then it appears after all.
TEST_F(AdsServiceTest, LateAdCountsIfWatched) {
    struct Case {
        const char* place;
        bool closesMessage;
        std::vector<bool> before, after;
    };
    for (const Case& test : {Case{"crystals_shop", false, {false}, {false, true}}, Case{"answer", false, {}, {true}},
                             Case{"answer", true, {false}, {false, true}}}) {
        SCOPED_TRACE(test.place);
        Client().forced = Forced::AppearsLate;
        results.clear();
        Ads().ShowRewardedAd([this](bool isWatched) { results.push_back(isWatched); }, "Books", test.place,
                             AdPlacement::Choice);
        game.RunFor(11);
        if (test.closesMessage) game.Tap("okayButton");
        game.RunFor(0.5);
        EXPECT_EQ(results, test.before);
        game.RunFor(3);
        EXPECT_EQ(results, test.after);
        EXPECT_FALSE(WindowsManager::IsWindowOpen<ErrorMessageWindow>());
    }
}

TEST_F(AdsServiceTest, FailedLoadsAreRetriedWithIncreasingDelays) {
    Client().forced = Forced::DoesNotLoad;
    Ads().CreateAdUnit(AdType::Rewarded, "other");
    game.RunFor(5);  // attempts after 0 and 2 s
    Watch();
    EXPECT_THAT(results, ElementsAre(false));
    game.RunFor(2);  // and after 6 s
    Client().forced = Forced::Watched;
    game.RunFor(5);
    EXPECT_FALSE(Ads().IsRewardedAdReady());
    game.RunFor(3);
    EXPECT_TRUE(Ads().IsRewardedAdReady());
}

TEST_F(AdsServiceTest, MissingAdShowsAMessage) {
    Client().forced = Forced::DoesNotLoad;
    Ads().CreateAdUnit(AdType::Rewarded, "other");
    game.RunFor(1);
    Ads().ShowRewardedAd([this](bool isWatched) { results.push_back(isWatched); }, "Books", "answer",
                         AdPlacement::Choice);
    game.RunFor(1);
    EXPECT_THAT(results, IsEmpty());
    game.Tap("okayButton");
    game.RunFor(1);
    EXPECT_THAT(results, ElementsAre(false));
}

TEST_F(AdsServiceTest, EndlessAdDoesNotBlockTheNext) {
    Client().play = [](AdType) -> Task<bool> {
        const Promise<bool> never;
        co_return co_await never;
    };
    Watch();
    EXPECT_THAT(results, IsEmpty());
    Client().forced = Forced::Watched;
    Watch();
    EXPECT_THAT(results, testing::UnorderedElementsAre(false, true));
}

TEST_F(AdsServiceTest, OfflinePlayerOnlySeesAMessage) {
    Http::Get().SetReachable(false);
    Watch();
    EXPECT_TRUE(WindowsManager::IsWindowOpen<ErrorMessageWindow>());
    EXPECT_THAT(results, IsEmpty());
    EXPECT_EQ(UserData::Get().adsData.totalAdsShown, 0);
}

TEST_F(AdsServiceTest, SomePlayersSeeNoInterstitials) {
    UserData& player = UserData::Get();
    player.SetCurrentSegment(PaySegment::LowNP);
    EXPECT_FALSE(Ads().CanShowInterstitial());
    player.SetCurrentSegment(PaySegment::HighNP);
    EXPECT_TRUE(Ads().CanShowInterstitial());
    player.adsData.isAdsFree.Set(true);
    EXPECT_FALSE(Ads().CanShowInterstitial());
    player.adsData.isAdsFree.Set(false);
    player.premiumData.isSubscriber.Set(true);
    EXPECT_FALSE(Ads().CanShowInterstitial());
}

TEST_F(AdsServiceTest, RevenueIsReportedOnceAcrossARestart) {
    Client().RevenuePaid.Raise("rewarded", 0.25);
    Client().RevenuePaid.Raise("rewarded", 0.5);
    EXPECT_EQ(LocalSettings::rewardAdRevenue.Get(), 0.75);
    game.Restart();
    game.Start();
    EXPECT_EQ(LocalSettings::rewardAdRevenue.Get(), 0);
    EXPECT_EQ(ProductAnalytics::Get().UserProperties().at("ad_revenue"), 0.75);
}

// Where the law requires it, the player is asked for consent before any ad.
TEST(AdsConsent, IsAskedBeforeTheFirstAd) {
    struct Case {
        bool termsOn;
        const char* region;
        bool isAgreed, isRefused;
        std::vector<const char*> taps;
        bool isSaleForbidden;
    };
    const Case cases[] = {
        {false, "Texas", false, false, {}, false},
        {false, "Texas", false, true, {}, true},
        {true, "Texas", false, false, {"continueButton"}, false},
        {true, "Texas", true, false, {}, false},
        {false, "California", false, false, {"continueButton", "continueButton"}, false},
        {false, "California", true, false, {"continueButton"}, false},
        {true, "California", true, true, {}, true},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(fmt::format("{}, terms on: {}, agreed: {}, sale refused: {}", test.region, test.termsOn,
                                 test.isAgreed, test.isRefused));
        TestGame game{0.25f};
        game.Start();
        CommonData& player = UserData::Get().commonData;
        player.policyAgreementAccepted.Set(test.isAgreed);
        player.doNotSellMyDataAccepted.Set(test.isRefused);
        RemoteConfigProvider::Get().Override(keys::EnableStartupTermsOfUseWindow, test.termsOn ? "1" : "0");
        ConnectivityService::Get().testerAddress = [&] { return IpResponseJson{.region = test.region}; };
        AdsService& ads = AdsService::Get();
        ads.End();
        Task<bool> start = ads.EnsureStarted();
        for (const char* const button : test.taps) {
            game.RunFor(1);
            EXPECT_FALSE(start.IsDone());
            game.Tap(button);
        }
        game.RunFor(1);
        EXPECT_TRUE(ads.HasStarted());
        EXPECT_EQ(AdsClient::Get().IsDataSaleForbidden(), test.isSaleForbidden);
        player.doNotSellMyDataAccepted.Set(true);
        EXPECT_TRUE(AdsClient::Get().IsDataSaleForbidden());
    }
}

// The story waits for the interstitial to end.
TEST_F(AdsServiceTest, EndlessInterstitialTimesOut) {
    UserData::Get().SetCurrentSegment(PaySegment::HighNP);
    Client().play = [](AdType) -> Task<bool> {
        const Promise<bool> never;
        co_return co_await never;
    };
    bool isOver = false;
    Ads().ShowInterstitial([&isOver] { isOver = true; }, "book", "story", AdPlacement::None);
    game.RunFor(60);
    EXPECT_FALSE(isOver);
    game.RunFor(90);
    EXPECT_TRUE(isOver);
}

}  // namespace
}  // namespace Quenvel
