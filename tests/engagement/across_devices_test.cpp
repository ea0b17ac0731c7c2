#include "engagement/challenges/challenges_windows.h"
#include "engagement/checkin/monthly_checkin_window.h"
#include "engagement/week/seven_days.h"
#include "engagement/week/seven_days_window.h"
#include "engagement/wheel/daily_spin_wheel_window.h"
#include "platform/cloud_sync.h"
#include "tests/engagement/engagement_test.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/sections/challenges_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/stored_details.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::Not;

// Open windows show changes that come from another device of the same player.
class EngagementAcrossDevicesTest : public EngagementTest {
  protected:
    CloudSync sync{nullptr};

    // Simulates a change from the server: first the value is stored, then the signal is raised.
    void ReceiveChange(const CloudNode& value, boost::json::value now) {
        const CloudNode player = CloudPlatformService::Player();
        const boost::json::value before = *player.Read();
        value.Write(std::move(now));
        sync.DataMerged.Raise(before, *player.Read());
        game.RunFor(1);
    }
    static CloudNode Data(const char* section) {
        return CloudPlatformService::Player().Child("userdata").Child(section);
    }
    bool IsEnabled(const char* button) { return dynamic_cast<Button&>(*game.Find(button)).IsEnabled(); }
    template <class T>
    void Open() {
        WindowsManager::OpenWindow<T>("menu", "menu");
        game.RunFor(1);
    }
};

TEST_F(EngagementAcrossDevicesTest, WalletIsUpdated) {
    ReceiveChange(Data("currencyData").Child("DiamondsAmount"), 777);
    EXPECT_THAT(game.Texts(), Contains("777"));
}

TEST_F(EngagementAcrossDevicesTest, RewardCollectedElsewhereCannotBeCollectedAgain) {
    Open<SevenDaysWindow>();
    EXPECT_TRUE(IsEnabled("collect"));
    ReceiveChange(Data("sevenDayData"), {{"DayCounter", 1}, {"ReceivedState", true}});
    EXPECT_FALSE(IsEnabled("collect"));
    game.Press(Key::Escape);
    game.RunFor(1);
    EXPECT_FALSE(IsOpen<SevenDaysWindow>());
    EXPECT_EQ(Diamonds(), 0);

    SetNow(GameTimeService::Now().PlusDays(1));
    EXPECT_TRUE(SevenDays::CanCollect());
    SevenDays::Collect({});
    ReceiveChange(Data("sevenDayData").Child("ReceivedState"), false);  // the other device starts this day only now
    EXPECT_FALSE(SevenDays::CanCollect());

    WindowsManager::OpenWindow<MonthlyCheckinWindow>("menu");
    game.RunFor(1);
    EXPECT_TRUE(IsEnabled("claimButton"));
    std::vector<MonthlyCheckinDay> days = UserData::Get().commonData.monthlyCheckinDays;
    days[static_cast<std::size_t>(MonthlyCheckin::Today() - 1)].State = MonthlyCheckinDayState::Activated;
    ReceiveChange(Data("commonData").Child("MonthlyCheckinDays"), AsJsonText::Write(days));
    EXPECT_FALSE(game.Find("claimButton") && IsEnabled("claimButton"));
}

TEST_F(EngagementAcrossDevicesTest, WheelOffersOnlyTheRemainingSpins) {
    UserData::Get().dailySpinData.additionalSpin.Set(2);
    game.RunFor(1);
    Open<DailySpinWheelWindow>();
    EXPECT_TRUE(game.Find("spinHolder"));
    ReceiveChange(Data("dailySpinData").Child("AdditionalSpin"), 0);
    EXPECT_FALSE(game.Find("spinHolder"));
}

TEST_F(EngagementAcrossDevicesTest, OpenChallengesAreUpdated) {
    WindowsManager::OpenWindow<ChallengesV2Window>("menu");
    game.RunFor(1);
    const auto& list = UserData::Get().newChallengesData.challengesV2Data.onboarding.challenges;
    std::vector<NewChallenge> next = *list;
    next.front().TargetPointsCount = 97;
    next.front().CurrentPointsCount = 43;
    const CloudNode onboarding = Data("newChallengesData").Child("ChallengesV2Data").Child("Onboarding");
    const CloudNode stored = onboarding.Child("challenges");
    EXPECT_THAT(game.Texts(), Not(Contains("43 / 97")));
    ReceiveChange(stored, AsJsonText::Write(next));
    EXPECT_THAT(game.Texts(), Contains("43 / 97"));
    next.push_back({.Type = next.front().Type, .TargetPointsCount = 88, .Rewards = next.front().Rewards});
    ReceiveChange(stored, AsJsonText::Write(next));
    EXPECT_THAT(game.Texts(), Contains("0 / 88"));

    const DateTime started = GameTimeService::Now().PlusSeconds(-47.5 * 3600);
    ReceiveChange(onboarding.Child("ChallengesStartedDate"), boost::json::value(started.ToText()));
    EXPECT_THAT(game.Texts(), Contains("1d 0h"));
}

}  // namespace
}  // namespace Quenvel
