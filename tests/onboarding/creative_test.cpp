#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "content/creative_onboarding.h"
#include "core/config/remote_config_provider.h"
#include "tests/helpers/test_game.h"
#include "userdata/local_settings.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

class CreativeTest : public testing::Test {
  protected:
    TestGame game{0.1f};

    void SetUp() override {
        game.Start();
        RemoteConfigProvider& configuration = RemoteConfigProvider::Get();
        configuration.Override(keys::EnableCreativeSpecificOnboarding, "1");
        configuration.Override(keys::CreativeSpecificOnboardingData,
                               R"({"StartDelaySeconds": 3, "CreativeBasedContent": {
            "rain": {"BookId": "rainy_street", "LibrarianLines": ["TXT_YES", "TXT_GONE"], "LibrarianDefaultName": "Ida"},
            "rain_DIRECT": {"BookId": "rainy_street", "SkipSubscription": true}}})");
        Run().isAttributionInFlight = true;
    }
    static LocalSettings::RunValues& Run() { return LocalSettings::ThisRun(); }
    static CreativeSpecificOnboardingService& Creative() { return CreativeSpecificOnboardingService::Get(); }
    // Returns how many seconds the start of the game waits for the creative.
    double MeasureDelay(double responseAfter, const std::string& creative) {
        Task<> start = Creative().Initialize();
        double waited = 0;
        for (; !start.IsDone() && waited < 10; waited += 0.1) {
            if (waited >= responseAfter && Run().isAttributionInFlight) {
                Run().creativeId = creative;
                Run().isAttributionInFlight = false;
            }
            game.RunFor(0.1);
        }
        return waited;
    }
};

TEST_F(CreativeTest, CreativeThatArrivesInTimeChangesTheLines) {
    EXPECT_NEAR(MeasureDelay(1, "rain"), 1, 0.3);
    EXPECT_TRUE(Creative().FeatureEnabled());
    EXPECT_EQ(Creative().DialogText(0), "Yes");
    EXPECT_EQ(Creative().DialogText(1), "");  // no such text
    EXPECT_EQ(Creative().DialogText(2), "");
    EXPECT_EQ(Creative().LibrarianName(), "Ida");
    EXPECT_FALSE(Creative().SkipOnboarding());
}

TEST_F(CreativeTest, LateCreativeOnlyChoosesTheBook) {
    EXPECT_NEAR(MeasureDelay(5, "rain"), 3, 0.3);
    Run().creativeId = "rain";
    Run().isAttributionInFlight = false;
    EXPECT_FALSE(Creative().FeatureEnabled());
    EXPECT_EQ(Creative().TryGetContentDataForBookSelection()->BookId, "rainy_street");
}

TEST_F(CreativeTest, UnknownCreativeOrReturningPlayerDoesNotDelayTheStart) {
    EXPECT_NEAR(MeasureDelay(0, "another"), 0.1, 0.2);
    EXPECT_FALSE(Creative().FeatureEnabled());
    Run().isAttributionInFlight = true;
    UserData::Get().onboardingData.shown.Set(true);
    EXPECT_EQ(MeasureDelay(5, ""), 0);
}

TEST_F(CreativeTest, CreativeCanSkipTheOnboarding) {
    UserData::Get().onboardingData.disableCreativeSpecific.Set(true);
    Run().creativeId = "rain_DIRECT";
    EXPECT_TRUE(Creative().SkipOnboarding());
    EXPECT_FALSE(Creative().SkipSubscription());
}

}  // namespace
}  // namespace Quenvel
