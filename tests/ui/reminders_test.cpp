#include "ui/reminders/reminders.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "core/game_core.h"
#include "tests/support/test_game.h"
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

TEST(ReminderDelay, KeepsOutOfTheNightAndFindsTheHour) {
    constexpr int hour = 3600;
    const auto at = [](int h, int m, int s) { return DateTime(2026, 3, 1, h, m, s); };
    const struct {
        LocalNotificationRecord record;
        DateTime now;
        int orNot, moved;  // seconds, with the next day and without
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
    for (const auto& [record, now, orNot, moved] : cases) {
        LocalNotificationRecord asked = record;
        EXPECT_EQ(DelaySeconds(asked, now), orNot) << now.ToText() << " " << record.MinutesToTrigger;
        asked.TransferToNextDay = true;
        EXPECT_EQ(DelaySeconds(asked, now), moved) << now.ToText() << " " << record.MinutesToTrigger;
    }
}

class RemindersTest : public testing::Test {
  protected:
    TestGame game{0.1f};

    PhoneNotifications& Phone() { return game->platform.notifications; }
    std::size_t Planned() { return Phone().All().size(); }
};

TEST_F(RemindersTest, ComeWhenThePlayerLeavesAndGoWithTheReturn) {
    game.Start();
    const std::size_t first = Planned();  // those of the first start
    EXPECT_EQ(first, 4u);
    FrameLoop& loop = game->engine.loop;
    loop.FocusChanged.Raise(false);
    EXPECT_EQ(Planned(), first + 1);  // the day's present
    loop.FocusChanged.Raise(false);
    EXPECT_EQ(Planned(), first + 1);
    loop.FocusChanged.Raise(true);
    EXPECT_EQ(Planned(), first);

    LocalSettings::ThisRun().storySceneWasOpened = true;
    UserData::Get().sevenDayData.receivedState.Set(true);
    game.Restart();  // planned at the end, and gone with the next start
    EXPECT_EQ(Planned(), first + 10);
    game.Start();
    EXPECT_EQ(Planned(), first);
    EXPECT_TRUE(UserData::Get().commonData.pushNotificationOnStartShown);
}

TEST_F(RemindersTest, OneNameIsOneNotification) {
    game.Start();
    const std::size_t before = Planned();
    PushNotificationData data{.ID = "a", .SecondsForTrigger = 60, .Body = "Text", .Title = "Title"};
    Reminders::Send(data);
    const int id = Phone().All().rbegin()->first;
    data.Body = "Another text";
    Reminders::Send(data);
    EXPECT_EQ(Planned(), before + 1);
    EXPECT_EQ(Phone().All().at(id).text, "Another text");
    game.RunFor(70);  // it is shown, and then comes anew under its number
    Reminders::Send(data);
    EXPECT_EQ(Phone().StatusOf(id), PhoneNotifications::Status::Scheduled);
    // The phone may not tell what became of it: then it is left alone.
    Phone().forced = PhoneNotifications::Status::Unavailable;
    data.Body = "Text";
    Reminders::Send(data);
    EXPECT_EQ(Phone().All().at(id).text, "Another text");
    Phone().forced.reset();

    Reminders::Cancel("a");
    Reminders::Cancel("a");
    EXPECT_EQ(Planned(), before);
    data.SecondsForTrigger = -1;
    Reminders::Send(data);
    data = {.ID = "b", .SecondsForTrigger = 60, .Title = "No text"};
    Reminders::Send(data);
    EXPECT_EQ(Planned(), before);
}

TEST_F(RemindersTest, TellWhichOfThemOpenedTheGame) {
    game.Start();
    Reminders::Send({.ID = "a", .SecondsForTrigger = 60, .Body = "Text", .Title = "Title"});
    const int id = Phone().All().rbegin()->first;
    const int last = 0;  // planned as the game was left
    for (const auto& [opened, name] :
         {std::pair{id, std::string("a")}, {77, std::string("77")}, {last, std::string("d7_reminder_new")}}) {
        game.Restart();
        Phone().openedFrom = {
            .id = opened == last ? Phone().All().rbegin()->first : opened, .title = "Title", .text = "Text"};
        game.Start();
        game.RunFor(12);  // reports of the start go first, one with each frame
        std::string told;
        for (const boost::json::object& event : game.Events())
            if (event.at("event") == "responded_notification") told = event.at("parameters").at("name").as_string();
        EXPECT_EQ(told, name);
    }
}

TEST_F(RemindersTest, WhoAsksHearsADayBeforeTheTrialEnds) {
    game.Start();
    const std::size_t before = Planned();
    const DateTime end = FrameLoop::Get().Now().PlusDays(3);
    GameServices::Get<NotificationsService>().ScheduleTrialEndReminder(end);
    ASSERT_EQ(Planned(), before + 1);
    EXPECT_NEAR(Phone().All().rbegin()->second.fireTime.SecondsSince(end.PlusDays(-1)), 0, 2);
}

// A phone ends the games that lie in the background, without another frame.
TEST_F(RemindersTest, RingOnceHoweverOftenThePhoneEndsTheGame) {
    game.Start();
    const std::size_t usual = Planned();
    for (int evening = 0; evening < 3; ++evening) {
        LocalSettings::ThisRun().storySceneWasOpened = true;
        game->engine.loop.SetFocused(false);
        game.KillHere();
        game.Restart();
        game.Start();
    }
    EXPECT_EQ(Planned(), usual);
}

}  // namespace
}  // namespace Quenvel
