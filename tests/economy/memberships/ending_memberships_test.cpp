#include "core/time/game_time_service.h"
#include "economy/memberships/clear_premium_access_window.h"
#include "economy/memberships/memberships_window.h"
#include "platform/device_notifications.h"
#include "tests/economy/memberships/membership_test.h"
#include "ui/localization/localization.h"
#include "ui/settings/settings_window.h"
#include "userdata/sections/purchasing_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

class EndingMembershipsTest : public MembershipTest {
  protected:
    template <class Window>
    std::vector<std::string> Read() {
        WindowsManager::OpenWindow<Window>("test");
        game.RunFor(moment);
        return game.Texts();
    }
    static bool IsReminded() {
        return std::ranges::any_of(DeviceNotifications::Get().All(), [](const auto& planned) {
            return planned.second.text == Localization::Translate("TXT_REMIND_TRIAL_END");
        });
    }
    void StartTrialWithReminder() {
        WindowsManager::OpenWindow<ClearPremiumAccessWindow>({.offeringKey = "premium_month_trial"});
        game.RunFor(moment);
        TapAndWait("buyButton");
        TapAndWait("remindMeButton");
        ASSERT_TRUE(IsReminded());
        CloseWindows();
    }
};

TEST_F(EndingMembershipsTest, SettingsLeadToTheCancellationOfEachMembership) {
    for (const char* const key : {"premium_month", "vip_week", "ultimate_box_1"}) {
        SCOPED_TRACE(key);
        Buy(key);
        CloseWindows();
        EXPECT_THAT(Read<SettingsWindow>(), Contains("View or cancel membership"));
        Memberships::Get().End(Data().purchasingData.orders.Find(key)->transaction);
        const DateTime later = GameTimeService::Now().PlusDays(40);
        game.Restart();
        game->engine.loop.SetNow(later);
        Start();
    }
}

TEST_F(EndingMembershipsTest, PlayerWhoJoinsAgainHasNotGivenUpThePass) {
    Buy("vip_week");
    game.RunFor(moment);
    Memberships::Get().End(Data().purchasingData.orders.Find("vip_week")->transaction);
    const DateTime later = GameTimeService::Now().PlusDays(40);
    game.Restart();
    game->engine.loop.SetNow(later);
    Start();
    EXPECT_TRUE(Data().premiumData.unsubscribedVip);
    Buy("vip_week");
    game.RunFor(moment);
    EXPECT_FALSE(Data().premiumData.unsubscribedVip);
}

TEST_F(EndingMembershipsTest, MembershipEndsInAGameThatStaysInTheBackground) {
    Buy("premium_month");
    CloseWindows();
    EXPECT_THAT(Read<MembershipsWindow>(), Contains(HasSubstr("June 2026")));
    const auto comeBackAfter = [this](int days) {
        game->engine.loop.SetFocused(false);
        game->engine.loop.SetNow(GameTimeService::Now().PlusDays(days));
        game->engine.loop.SetFocused(true);
        game.RunFor(2);
    };
    comeBackAfter(40);
    EXPECT_TRUE(IsMember()) << "it was renewed";
    EXPECT_THAT(game.Texts(), Contains(HasSubstr("July 2026")));
    Memberships::Get().End(Data().purchasingData.orders.Find("premium_month")->transaction);
    comeBackAfter(10);
    EXPECT_TRUE(IsMember()) << "this month is paid";
    comeBackAfter(30);
    EXPECT_FALSE(IsMember());
    EXPECT_THAT(game.Texts(), Contains("You are not paying for a membership."));
}

TEST_F(EndingMembershipsTest, OpenListShowsAMembershipThatIsPaidLate) {
    EXPECT_THAT(Read<MembershipsWindow>(), Contains("You are not paying for a membership."));
    Buy();
    game.RunFor(moment);
    EXPECT_THAT(game.Texts(), Contains("Cancel it"));
}

TEST_F(EndingMembershipsTest, FailedRequestDoesNotHideTheMemberships) {
    Buy();
    CloseWindows();
    Http::Get().SetReachable(false);
    EXPECT_THAT(Read<MembershipsWindow>(), Not(Contains("You are not paying for a membership.")));
    Http::Get().SetReachable(true);
    game.Restart();
    Memberships::Get().forced = {.isSilent = true};  // during the login
    game.Start();
    game.RunFor(35);
    Memberships::Get().forced->isSilent = false;
    EXPECT_THAT(Read<MembershipsWindow>(), Contains("Cancel it"));
}

// The reminder would say that the trial can still be cancelled.
TEST_F(EndingMembershipsTest, CancellingATrialRemovesItsReminder) {
    StartTrialWithReminder();
    Read<MembershipsWindow>();
    TapAndWait("endButton");
    TapAndWait("yesButton");
    EXPECT_THAT(game.Texts(), Contains(HasSubstr("Cancelled.")));
    EXPECT_FALSE(IsReminded());
}

TEST_F(EndingMembershipsTest, CancellingATrialOnAnotherDeviceRemovesItsReminderAtTheNextStart) {
    StartTrialWithReminder();
    game.Restart();
    Start();
    EXPECT_TRUE(IsReminded());
    Memberships::Get().End(Data().purchasingData.orders.Find("premium_month_trial")->transaction);
    game.Restart();
    Start();
    EXPECT_FALSE(IsReminded());
}

}  // namespace
}  // namespace Quenvel
