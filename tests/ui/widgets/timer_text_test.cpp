#include "ui/widgets/timer_text.h"

#include "core/time/game_time_service.h"
#include "engine/view/text.h"
#include "tests/ui/widgets/widget_test.h"
#include "ui/localization/localization.h"

namespace Quenvel {
namespace {

TEST(TimerFormatTest, FormatsTimesAsConfigured) {
    TestGame game;
    const struct {
        const char* settings;
        int seconds;
        const char* text;
    } cases[] = {
        {R"({"unitTexts": ""})", 90061, "1:1:1:1"},
        {R"({})", 90061, "1d:1:1:1"},
        {R"({"units": "hms", "hoursWithDays": true})", 90061, "25:1:1"},
        {R"({"twoDigits": "dhms"})", 3599, "00:59:59"},
        {R"({"units": "dms"})", 3599, ":59:59"},  // the separator depends on the units, even if days are hidden
        {R"({"alwaysDays": true})", 5, "0d:0:0:5"},
        {R"({"units": "ms", "unitTexts": "ms", "separator": " "})", 125, "2m 5s"},
        {R"({"units": "ms", "twoDigits": "ms"})", 3600, "60:00"},
        {R"({"separators": [" + ", "-", "."], "twoDigits": "h", "upperCase": true})", 90061, "1D + 01-1.1"},
        {R"({"adaptive": true})", 3600, "1h 0m"},
        {R"({"adaptive": true})", 3599, "59m 59s"},
        {R"({"adaptive": true, "upperCase": true})", 86400, "1D 0H"},
    };
    for (const auto& [settings, seconds, text] : cases)
        EXPECT_EQ(TimerFormat(boost::json::parse(settings)).FormatTime(seconds), text) << settings;
}

class TimerTextTest : public WidgetTest {
  protected:
    TimerText& timer =
        *Show("Text { 'timer', countdown = { units = 'ms', twoDigits = 's' } }").FindNode("timer")->Find<TimerText>();
    int ended = 0;
    std::function<void()> count = [this] { ++ended; };
};

TEST_F(TimerTextTest, CallbackCanStartTheNextCountdown) {
    timer.StartCountdown(3, [this] {
        ++ended;
        timer.StartCountdown(60, count);
    });
    EXPECT_EQ(TextOf("timer"), "0:03");
    game.RunFor(1.1);
    EXPECT_NE(TextOf("timer"), "0:03");
    game.RunFor(4);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(TextOf("timer").substr(0, 3), "0:5");
    game.RunFor(60);
    EXPECT_EQ(ended, 2);
    EXPECT_EQ(TextOf("timer"), "0:00");
}

TEST_F(TimerTextTest, NewCountdownReplacesTheRunningOne) {
    timer.StartCountdown(2, [] { FAIL() << "this one was replaced"; });
    timer.StartCountdown(10, count);
    game.RunFor(5);
    EXPECT_EQ(ended, 0);
    game.RunFor(7);
    EXPECT_EQ(ended, 1);

    timer.StartCountdown(2, [] { FAIL() << "this one was stopped"; });
    timer.UpdateTimer(false, 0);
    EXPECT_EQ(TextOf("timer"), "0:00");
    timer.StartCountdown(30, count);
    timer.UpdateTimer(true, 0);  // for example if the player has paid to skip it
    EXPECT_EQ(ended, 2);
    game.RunFor(40);
    EXPECT_EQ(ended, 2);
}

TEST_F(TimerTextTest, EndWhileHiddenIsReportedWhenShownAgain) {
    Node& text = Find("timer");
    text.SetActive(false);
    timer.StartCountdown(5, count);
    game.RunFor(8);
    EXPECT_EQ(ended, 0);
    text.SetActive(true);
    game.RunFor(1.1);
    EXPECT_EQ(ended, 1);
}

TEST_F(TimerTextTest, ClockSetBackDoesNotExtendTheCountdown) {
    timer.StartCountdown(60, count);
    game.RunFor(12);
    game->engine.loop.SetNow(GameTimeService::Now().PlusDays(-400));
    game.RunFor(1.1);
    EXPECT_EQ(TextOf("timer").substr(0, 3), "0:4");
    game.RunFor(53);
    EXPECT_EQ(ended, 1);
}

// Callbacks check what has changed at that moment, and wouldn't check again.
TEST_F(TimerTextTest, CountdownToAMomentDoesNotEndBeforeIt) {
    const DateTime end = GameTimeService::Now().Midnight().PlusDays(1);
    for (const double left : {0.5, 3.1, 3.4, 3.7, 3.95}) {
        game->engine.loop.SetNow(end.PlusSeconds(-left));
        std::optional<DateTime> calledAt;
        timer.StartCountdownTo(end, [&calledAt] { calledAt = GameTimeService::Now(); });
        game.RunFor(5);
        ASSERT_TRUE(calledAt) << left;
        EXPECT_GE(*calledAt, end) << left;
    }
}

TEST_F(TimerTextTest, CountdownWithoutTimeLeftDoesNotStart) {
    const auto never = [] { FAIL() << "this countdown had no time left and never started"; };
    timer.StartCountdown(0, never);
    EXPECT_EQ(TextOf("timer"), "00:00:00");
    timer.StartCountdownTo(GameTimeService::Now().PlusSeconds(-0.5), never);
    game.RunFor(2);
    timer.StartCountdownTo(GameTimeService::Now().PlusSeconds(-5), count);
    EXPECT_EQ(ended, 1);
}

}  // namespace
}  // namespace Quenvel
