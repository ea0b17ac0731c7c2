#include <gtest/gtest.h>

#include "analytics/session_trackers.h"
#include "core/time/game_time_service.h"
#include "economy/rewards/reward_service.h"
#include "engine/net/json_lines.h"
#include "library/books_service.h"
#include "tests/helpers/test_game.h"
#include "userdata/local_settings.h"
#include "userdata/sections/ads_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

class SessionTest : public testing::Test {
  protected:
    TestGame game;

    void StartAt(DateTime now) {
        if (UserData::Find()) game.Restart();
        game->engine.loop.SetNow(now);
        game.Start();
    }
    void SetTime(DateTime now) { game->engine.loop.SetNow(now); }
    static UserData& Data() { return UserData::Get(); }
    std::size_t Count(const std::string& event) {
        const std::vector<std::string> names = game.EventNames();
        return static_cast<std::size_t>(std::ranges::count(names, event));
    }
};

TEST_F(SessionTest, NewDayResetsDailyLimits) {
    const DateTime evening(2026, 3, 5, 22, 0, 0);
    StartAt(evening);
    const auto use = [] {
        Data().commonData.spinShown.Set(true);
        Data().commonData.darkRoomOpened.Set(true);
        Data().adsData.currentAdsCooldownCount.Set(3);
    };
    use();
    Data().readerData.isTempUnlimitedReader.Set(true);
    Data().readerData.tempUnlimitedReaderEndTime.Set(evening.PlusDays(1));
    Data().currencyData.ticketsAmount.Set(100);
    Data().readerData.isFreeUnlimitedReader.Set(true);
    Data().readerData.freeTimeEndTimeStamp.Set(evening.PlusSeconds(1800));
    Data().currencyData.AddTickets(4);
    Data().progressionData.currentID.Set("night_train|chapter_1");

    StartAt(evening.PlusSeconds(3600));
    EXPECT_TRUE(Data().commonData.spinShown);
    EXPECT_TRUE(Data().readerData.isTempUnlimitedReader);
    EXPECT_FALSE(Data().readerData.isFreeUnlimitedReader);
    EXPECT_EQ(Data().currencyData.ticketsAmount, 104);
    EXPECT_EQ(Data().adsData.currentAdsCooldownCount, 3);
    EXPECT_TRUE(game.RunUntil([] {  // the book that was open opens again
        const GameBook* const open = BooksService::Get().SelectedBook();
        return open && open->Id() == "night_train";
    }));

    StartAt(evening.PlusDays(2));
    EXPECT_FALSE(Data().commonData.spinShown);
    EXPECT_FALSE(Data().commonData.darkRoomOpened);
    EXPECT_FALSE(Data().readerData.isTempUnlimitedReader);
    EXPECT_EQ(Data().adsData.currentAdsCooldownCount, 0);
    EXPECT_EQ(Data().retentionData.appOpeningsCount, 3);
}

TEST_F(SessionTest, NewDayBeginsOnceEvenIfTheClockIsSetBack) {
    const DateTime monday(2026, 3, 2, 20, 0, 0);
    const auto canTakeAt = [this](DateTime now) {
        StartAt(now);
        const bool isDue = !Data().sevenDayData.receivedState;
        Data().sevenDayData.receivedState.Set(true);
        return isDue;
    };
    EXPECT_TRUE(canTakeAt(monday));
    EXPECT_TRUE(canTakeAt(monday.PlusDays(1)));
    EXPECT_FALSE(canTakeAt(monday)) << "the clock was set back";
    EXPECT_FALSE(canTakeAt(monday.PlusSeconds(600)));
    EXPECT_TRUE(canTakeAt(monday.PlusDays(1))) << "the next day after the clock was set back";
}

TEST_F(SessionTest, NewDayBeginsAtMidnightWhileTheGameIsOpen) {
    const DateTime evening(2026, 3, 5, 22, 0, 0);
    StartAt(evening);
    Data().sevenDayData.receivedState.Set(true);
    game->engine.loop.SetNow(evening.PlusSeconds(3 * 3600));
    game.RunFor(2);
    EXPECT_FALSE(Data().sevenDayData.receivedState);
    EXPECT_EQ(Data().retentionData.currentConsequentlyDaysStreak, 2);
    Data().sevenDayData.receivedState.Set(true);
    StartAt(evening.PlusSeconds(4 * 3600));
    EXPECT_TRUE(Data().sevenDayData.receivedState);
}

TEST_F(SessionTest, FirstReturnOnANewDayIsItsFirstSession) {
    const DateTime evening(2026, 3, 5, 22, 0, 0);
    StartAt(evening);
    game->engine.loop.SetFocused(false);
    SetTime(evening.PlusSeconds(10 * 3600));
    game->engine.loop.SetFocused(true);
    game.RunFor(10);
    EXPECT_EQ(game.EventValues("session_started", "sessions_today"), (std::vector<std::string>{"1", "1"}));
    EXPECT_EQ(Data().retentionData.sessionsInDay, 1);
}

TEST_F(SessionTest, NewDaysBeginInAGameThatStaysOpenAfterTheClockWasWrong) {
    const DateTime noon(2026, 3, 5, 12);
    StartAt(noon);
    for (const auto& [day, isNew] : {std::pair{10, true}, {1, false}, {2, true}, {3, true}}) {
        Data().sevenDayData.receivedState.Set(true);
        SetTime(noon.PlusDays(day));
        game.RunFor(2);
        EXPECT_EQ(!Data().sevenDayData.receivedState, isNew) << day;
    }
    EXPECT_EQ(Data().retentionData.currentConsequentlyDaysStreak, 4);
}

TEST_F(SessionTest, HourOfFreeReadingEndsInAGameThatStaysOpen) {
    const DateTime evening(2026, 3, 5, 20, 0, 0);
    StartAt(evening);
    RewardService::Get().GrantRewards({{RewardType::UnlimitedReader, "", 1}}, {});
    for (const auto& [minutes, isFree] : {std::pair{50, true}, {70, false}}) {
        game->engine.loop.SetFocused(false);
        SetTime(evening.PlusSeconds(60 * minutes));
        game->engine.loop.SetFocused(true);
        EXPECT_EQ(Data().readerData.isTempUnlimitedReader, isFree) << minutes;
    }
}

TEST_F(SessionTest, FreeReadingDoesNotLastLongerIfTheClockIsSetBack) {
    const DateTime noon(2026, 3, 5, 12);
    StartAt(noon.PlusDays(400));
    RewardService::Get().GrantRewards({{RewardType::UnlimitedReader, "", 2}}, {});
    for (const auto& [hours, isFree] : {std::pair{0, true}, {1, true}, {3, false}}) {
        StartAt(noon.PlusSeconds(3600 * hours));
        EXPECT_EQ(Data().readerData.isTempUnlimitedReader, isFree) << hours;
    }
}

TEST_F(SessionTest, TestersKeepTheSegmentThatTheyControl) {
    const DateTime day(2026, 3, 5, 12);
    StartAt(day);
    LocalSettings::controlSegmentation.Set(true);
    Data().ForceSegment(PaySegment::Whale);  // without a purchase
    StartAt(day.PlusDays(1));
    EXPECT_EQ(Data().currentSegment, PaySegment::Whale);
    LocalSettings::controlSegmentation.Set(false);
    StartAt(day.PlusDays(2));
    EXPECT_EQ(Data().currentSegment, PaySegment::MiddleNP);  // of the second session
}

TEST_F(SessionTest, PayersKeepTheirSegmentIfThePayTableIsEmpty) {
    game.SetRemoteValue("PaySegmentsKey", boost::json::object());
    StartAt(DateTime(2026, 3, 5, 12));
    Data().SetCurrentSegment(PaySegment::Payer);
    EXPECT_EQ(Data().currentSegment, PaySegment::Payer);
    Data().ForceSegment(PaySegment::Whale);
    Data().SetCurrentSegment(PaySegment::Payer);
    EXPECT_EQ(Data().currentSegment, PaySegment::Whale);
}

TEST_F(SessionTest, SessionContinuesAfterAShortPause) {
    StartAt(DateTime(2026, 3, 5, 12, 0, 0));
    const DateTime start = GameTimeService::Now();
    const RetentionData& retention = Data().retentionData;
    EXPECT_EQ(retention.sessionCount, 1);
    const auto pause = [&](DateTime from, DateTime to) {
        SetTime(from.PlusSeconds(0.5));
        game->engine.loop.SetFocused(false);
        SetTime(to.PlusSeconds(0.5));
        game->engine.loop.SetFocused(true);
    };
    pause(start.PlusSeconds(100), start.PlusSeconds(100 + 299));
    EXPECT_EQ(retention.sessionCount, 1);
    EXPECT_EQ(retention.sessionLengthInSeconds->back(), 100);
    pause(start.PlusSeconds(1000), start.PlusSeconds(1000 + 300));
    EXPECT_EQ(retention.sessionCount, 2);
    EXPECT_EQ(*retention.sessionLengthInSeconds, std::vector<int>{1000});
    EXPECT_EQ(retention.retentionTimeInSeconds, 100 + 601);
    pause(start, start.PlusSeconds(10));  // the clock was set back
    EXPECT_EQ(retention.retentionTimeInSeconds, 100 + 601);
    EXPECT_EQ(retention.sessionLengthInSeconds->back(), 0);
}

TEST_F(SessionTest, LengthOfEverySessionIsReported) {
    game.Start();
    game.RunFor(10);  // sends the events of the start
    for (const int session : {1, 9}) {
        Data().retentionData.sessionCount.Set(session);
        game->engine.loop.SetFocused(false);
        SetTime(GameTimeService::Now().PlusSeconds(300));
        game->engine.loop.SetFocused(true);
        game.RunFor(20);
    }
    const std::vector<std::string> lengths = game.EventValues("session_completed", "last_length");
    EXPECT_EQ(lengths, (std::vector<std::string>{"0", "10", "20"}));
}

TEST_F(SessionTest, ReturnAfterALongPauseCountsForTheNewSession) {
    game.Start();
    game.RunFor(10);  // sends the events of the start
    game->engine.loop.SetFocused(false);
    SetTime(GameTimeService::Now().PlusSeconds(300));
    game->engine.loop.SetFocused(true);
    game.RunFor(1);
    std::vector<std::string> sessions;
    for (const json::value& line : ReadJsonLines(game->folders.cloud / "outbox/cloud_analytics.jsonl"))
        if (line.at("event") == "pause_event")
            for (const json::value& parameter : line.at("parameters").as_array())
                if (parameter.at(0) == "session_count") sessions.emplace_back(parameter.at(1).as_string());
    EXPECT_EQ(sessions, (std::vector<std::string>{"1", "2"}));
}

TEST_F(SessionTest, ReturningPlayersAreReported) {
    const DateTime first(2026, 3, 5, 12, 0, 0);
    const struct {
        double hours;
        std::size_t nextDay, week, month;
        int uniqueDays;
    } starts[] = {{0, 0, 0, 0, 0},  {23, 0, 0, 0, 0},       {36, 1, 0, 0, 1},           {40, 1, 0, 0, 1},
                  {72, 1, 0, 0, 3}, {24 * 31, 1, 1, 0, 31}, {24 * 31 + 1, 1, 1, 1, 31}, {24 * 32, 1, 1, 1, 32}};
    for (const auto& [hours, nextDay, week, month, days] : starts) {
        StartAt(first.PlusSeconds(hours * 3600));
        game.RunFor(10);  // the remote values are reported first
        EXPECT_EQ(Count("d1_next_day_retention"), nextDay) << hours;
        EXPECT_EQ(Count("retention_d7"), week) << hours;
        EXPECT_EQ(Count("retention_d30"), month) << hours;
        EXPECT_EQ(ProductAnalytics::UserProperties().at("days_after_install").to_number<int>(), days) << hours;
    }
    EXPECT_EQ(ProductAnalytics::UserProperties().at("unique_starts").to_number<int>(), 4);
}

TEST_F(SessionTest, PlayersWhoReturnToAGameInTheBackgroundAreReported) {
    const DateTime noon(2026, 3, 5, 12);
    StartAt(noon);
    for (const int days : {1, 7}) {
        game->engine.loop.SetFocused(false);
        SetTime(noon.PlusDays(days).PlusSeconds(3600));
        game->engine.loop.SetFocused(true);
        game.RunFor(10);
    }
    EXPECT_EQ(Count("d1_next_day_retention"), 1u);
    EXPECT_EQ(Count("retention_d7"), 1u);
    EXPECT_EQ(ProductAnalytics::UserProperties().at("days_after_install").to_number<int>(), 7);
}

TEST_F(SessionTest, ShortVisitIsReported) {
    game.Start();
    game.RunFor(1);
    game->engine.loop.SetFocused(false);  // the device may end the game before the next frame
    EXPECT_EQ(Count("session_started"), 1u);
}

}  // namespace
}  // namespace Quenvel
