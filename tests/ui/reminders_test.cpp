#include "ui/reminders/reminders.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "core/time/game_time_service.h"
#include "tests/helpers/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "ui/reminders/enable_notification_window.h"
#include "ui/reminders/notifications_service.h"
#include "userdata/local_settings.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

const EveryWindow request{"EnableNotificationWindow", [] { WindowsManager::OpenWindow<EnableNotificationWindow>(); }};

TEST(ReminderDelay, AvoidsTheNightAndMeetsTheConfiguredHour) {
    constexpr int hour = 3600;
    const auto at = [](int h, int m, int s) { return DateTime(2026, 3, 1, h, m, s); };
    const struct {
        LocalNotificationRecord record;
        DateTime now;
        int delay, delayIfMoved;  // seconds, without and with `TransferToNextDay`
    } cases[] = {
        {{.MinutesToTrigger = 1}, at(12, 0, 0), 59, 59},
        {{.MinutesToTrigger = 60, .StrictHourOfTrigger = 20}, at(12, 0, 0), 3599, 3599},
        {{.MinutesToTrigger = 60, .ConsiderConvenientTime = true}, at(1, 0, 0), 3599, 3599},
        {{.MinutesToTrigger = 60, .ConsiderConvenientTime = true}, at(1, 0, 1), -1, 46799},
        {{.MinutesToTrigger = 60, .ConsiderConvenientTime = true}, at(5, 0, 1), -1, 46799},
        {{.MinutesToTrigger = 60, .ConsiderConvenientTime = true}, at(5, 0, 2), 3599, 3599},
        {{.StrictHourOfTrigger = 20}, at(19, 59, 59), 1, 1},
        {{.StrictHourOfTrigger = 20}, at(20, 0, 0), -1, 24 * hour},
        {{.StrictHourOfTrigger = 20}, at(20, 30, 0), -1, 24 * hour - 1800},
        {{.StrictHourOfTrigger = 25}, at(0, 30, 0), 1800, 1800},
        {{}, at(12, 0, 0), -1, -1},
    };
    for (const auto& [record, now, delay, delayIfMoved] : cases) {
        LocalNotificationRecord asked = record;
        EXPECT_EQ(DelaySeconds(asked, now), delay) << now.ToText() << " " << record.MinutesToTrigger;
        asked.TransferToNextDay = true;
        EXPECT_EQ(DelaySeconds(asked, now), delayIfMoved) << now.ToText() << " " << record.MinutesToTrigger;
    }
}

class RemindersTest : public testing::Test {
  protected:
    TestGame game{0.1f};

    DeviceNotifications& Device() { return game->platform.notifications; }
    std::size_t Scheduled() { return Device().All().size(); }
};

TEST_F(RemindersTest, RemindersAreScheduledOnLeavingAndCancelledOnReturn) {
    game.Start();
    const std::size_t first = Scheduled();  // scheduled at the first start
    EXPECT_EQ(first, 4u);
    FrameLoop& loop = game->engine.loop;
    loop.FocusChanged.Raise(false);
    EXPECT_EQ(Scheduled(), first + 1);  // for the daily reward
    loop.FocusChanged.Raise(false);
    EXPECT_EQ(Scheduled(), first + 1);
    loop.FocusChanged.Raise(true);
    EXPECT_EQ(Scheduled(), first);

    LocalSettings::ThisRun().storySceneWasOpened = true;
    UserData::Get().sevenDayData.receivedState.Set(true);
    game.Restart();  // scheduled when the game closes, cancelled at the next start
    EXPECT_EQ(Scheduled(), first + 10);
    game.Start();
    EXPECT_EQ(Scheduled(), first);
    EXPECT_TRUE(UserData::Get().commonData.pushNotificationOnStartShown);
}

TEST_F(RemindersTest, ShownRemindersDisappearWhenThePlayerComesBack) {
    game.Start();
    FrameLoop& loop = game->engine.loop;
    loop.FocusChanged.Raise(false);
    loop.SetNow(loop.Now().PlusDays(20));
    loop.FocusChanged.Raise(true);
    EXPECT_EQ(Scheduled(), 0u);
}

TEST_F(RemindersTest, NoPresentIsAnnouncedAfterTheLastOne) {
    game.Start();
    const std::size_t before = Scheduled();
    RemoteConfigProvider::Get().Override(keys::D7RewardData, R"([{"diamondsCount": 5}, {"ticketsCount": 1}])");
    for (const int collected : {1, 2}) {
        UserData::Get().sevenDayData.dayCounter.Set(collected);
        game->engine.loop.FocusChanged.Raise(false);
        EXPECT_EQ(Scheduled(), before + (collected == 1 ? 1 : 0));
        game->engine.loop.FocusChanged.Raise(true);
    }
}

TEST_F(RemindersTest, FirstRemindersDoNotAppearAtNight) {
    game->engine.loop.SetNow(DateTime(2026, 3, 1, 23, 30));
    game.Start();
    for (const auto& [id, notification] : Device().All()) {
        const double hour = notification.fireTime.SecondsSince(notification.fireTime.Midnight()) / 3600;
        EXPECT_TRUE(hour < 2 || hour > 6) << notification.fireTime.ToText();
    }
}

TEST_F(RemindersTest, SameNameReplacesTheNotification) {
    game.Start();
    const std::size_t before = Scheduled();
    PushNotificationData data{.ID = "a", .SecondsForTrigger = 60, .Body = "Text", .Title = "Title"};
    Reminders::Send(data);
    const int id = Device().All().rbegin()->first;
    data.Body = "Another text";
    Reminders::Send(data);
    EXPECT_EQ(Scheduled(), before + 1);
    EXPECT_EQ(Device().All().at(id).text, "Another text");
    game.RunFor(70);  // the notification is shown; sending it again reuses its ID
    Reminders::Send(data);
    EXPECT_EQ(Device().StatusOf(id), DeviceNotifications::Status::Scheduled);
    // If the device can't tell the status of a notification, it isn't changed.
    Device().forced = DeviceNotifications::Status::Unavailable;
    data.Body = "Text";
    Reminders::Send(data);
    EXPECT_EQ(Device().All().at(id).text, "Another text");
    Device().forced.reset();

    Reminders::Cancel("a");
    Reminders::Cancel("a");
    EXPECT_EQ(Scheduled(), before);
    data.SecondsForTrigger = -1;
    Reminders::Send(data);
    data = {.ID = "b", .SecondsForTrigger = 60, .Title = "No text"};
    Reminders::Send(data);
    EXPECT_EQ(Scheduled(), before);
}

TEST_F(RemindersTest, ReminderThatOpenedTheGameIsReported) {
    game.Start();
    Reminders::Send({.ID = "a", .SecondsForTrigger = 60, .Body = "Text", .Title = "Title"});
    const int id = Device().All().rbegin()->first;
    const int last = 0;  // stands for the reminder scheduled when the game closed
    for (const auto& [opened, name] :
         {std::pair{id, std::string("a")}, {77, std::string("77")}, {last, std::string("d7_reminder_new")}}) {
        game.Restart();
        Device().tappedNotification = {
            .id = opened == last ? Device().All().rbegin()->first : opened, .title = "Title", .text = "Text"};
        game.Start();
        game.RunFor(12);  // events of the start are sent first, one in each frame
        EXPECT_THAT(game.EventValues("responded_notification", "name"), testing::Contains(name));
    }
}

TEST_F(RemindersTest, TrialReminderComesOneDayBeforeTheEnd) {
    game.Start();
    const std::size_t before = Scheduled();
    const DateTime end = FrameLoop::Get().Now().PlusDays(3);
    NotificationsService::Get().ScheduleTrialEndReminder(end);
    ASSERT_EQ(Scheduled(), before + 1);
    EXPECT_NEAR(Device().All().rbegin()->second.fireTime.SecondsSince(end.PlusDays(-1)), 0, 2);
}

TEST_F(RemindersTest, OfferIsNotAdvertisedAfterItsEnd) {
    game.Start();
    const std::size_t before = Scheduled();
    const auto schedule = [](double secondsLeft) {
        NotificationsService::Get().ScheduleFourBoxesReminders(GameTimeService::Now().PlusSeconds(secondsLeft));
    };
    constexpr double hour = 3600;
    schedule(hour);
    EXPECT_EQ(Scheduled(), before);
    schedule(20 * hour);
    EXPECT_EQ(Scheduled(), before + 1);
    schedule(100 * hour);
    EXPECT_EQ(Scheduled(), before + 2);
}

// A device kills games in the background without letting them run another frame.
TEST_F(RemindersTest, KilledGameLeavesNoDuplicateReminders) {
    game.Start();
    const std::size_t usual = Scheduled();
    for (int evening = 0; evening < 3; ++evening) {
        LocalSettings::ThisRun().storySceneWasOpened = true;
        game->engine.loop.SetFocused(false);
        game.SimulateKill();
        game.Restart();
        game.Start();
    }
    EXPECT_EQ(Scheduled(), usual);
}

}  // namespace
}  // namespace Quenvel
