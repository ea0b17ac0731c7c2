#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>
#include <thread>

#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/game_manager.h"
#include "core/time/date_time_utils.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/free_choices.h"
#include "economy/memberships/subscription_service.h"
#include "engagement/achievements/achievement_service.h"
#include "engagement/challenges/challenges_service.h"
#include "engagement/checkin/monthly_checkin.h"
#include "engagement/week/seven_days.h"
#include "engagement/wheel/daily_spin.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "engine/text/strings.h"
#include "library/books_service.h"
#include "library/likes_service.h"
#include "platform/cloud_server.h"
#include "platform/remote_values.h"
#include "story/chapter/chapter_rewards.h"
#include "story/chapter/game_controller.h"
#include "tests/cloud/cloud_game.h"
#include "userdata/books/books_save_data.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/sections/book_pass_data.h"
#include "userdata/sections/challenges_data.h"
#include "userdata/sections/chats_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::HasSubstr;

TEST_F(CloudTest, NewDeviceGetsAllDataInOrder) {
    game.Start();
    UserData& data = UserData::Get();
    data.currencyData.ticketsAmount.Set(77);
    for (const char* const book : {"night_train", "a", "rainy_street.2"})
        data.booksSaves.SaveOf(book).changedNamesSavedDatas.Put("who/is.it", "\xC3\x89l\xC3\xA8ne \"\n");
    data.offerData.motivationPoints.Put(EmotionsType::HOT, 7);
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId(), books = Stored("booksSaves");
    EXPECT_THAT(books, HasSubstr("rainy_street.2"));

    Wipe();
    game.Start();
    EXPECT_EQ(CloudAccounts::Get().UserId(), user);
    EXPECT_EQ(*UserData::Get().currencyData.ticketsAmount, 77);
    EXPECT_EQ(Stored("booksSaves"), books);
}

TEST_F(CloudTest, FailedRequestsNeitherLoseNorRepeatChanges) {
    const struct {
        const char* name;
        Fault fault;
        bool isKilled;
        bool hasArrived;  // at the server, before the other device wrote
    } cases[] = {
        {"no connection", Fault::NoConnection, false, false},
        {"request cut off", Fault::RequestCut, false, false},
        {"too many requests", Fault::TooManyRequests, false, false},
        {"response lost", Fault::ResponseLost, false, true},
        {"killed before sending", Fault::NoConnection, true, false},
        {"killed before the response", Fault::ResponseLost, true, true},
    };
    game.Start();
    game.RunFor(10);
    int amount = 100;
    for (const auto& [name, fault, isKilled, hasArrived] : cases) {
        SCOPED_TRACE(name);
        const std::string before = OnServer(diamonds);
        connection.fault = fault;
        UserData::Get().currencyData.diamondsAmount.Set(++amount);
        game.RunFor(4);
        if (isKilled) game.SimulateKill();
        EXPECT_EQ(OnServer(diamonds), hasArrived ? std::to_string(amount) : before);
        const int others = amount;
        WriteFromOtherDevice(tickets, std::to_string(others));
        if (hasArrived) WriteFromOtherDevice(diamonds, std::to_string(++amount));  // spent on the other device
        connection.fault = Fault::None;
        if (isKilled) {
            game.Restart();
            game.Start();
        }
        game.RunFor(70);
        EXPECT_EQ(OnServer(diamonds), std::to_string(amount));
        EXPECT_EQ(*UserData::Get().currencyData.diamondsAmount, amount);
        EXPECT_EQ(*UserData::Get().currencyData.ticketsAmount, others);
    }
}

TEST_F(CloudTest, LateRequestsUndoNothingAndCountOnce) {
    game.Start();
    UserData::Get().currencyData.diamondsAmount.Set(100);
    game.RunFor(10);
    for (const Fault fault : {Fault::LateRequest, Fault::LastMomentRequest}) {
        const int before = UserData::Get().currencyData.diamondsAmount;
        connection.fault = fault;
        UserData::Get().currencyData.diamondsAmount.Add(-10);
        game.RunFor(3.2);
        connection.fault = Fault::None;
        UserData::Get().currencyData.diamondsAmount.Add(-5);
        game.RunFor(70);
        EXPECT_EQ(*UserData::Get().currencyData.diamondsAmount, before - 15);
        EXPECT_EQ(OnServer(diamonds), std::to_string(before - 15));
    }
}

TEST_F(CloudTest, UnsentChangesWinAndOtherChangesAreMerged) {
    game.Start();
    game.RunFor(10);
    connection.fault = Fault::NoConnection;
    const std::string shown = "userdata/booksSaves/saves/night_train/PaidChoicesShown/";
    UserData::Get().booksSaves.SaveOf("night_train").paidChoicesShown.Set(5);
    WriteFromOtherDevice(shown, "6");
    WriteFromOtherDevice("userdata/booksSaves/saves/night_train/CurrentChapterProgress/", "3");
    game.RunFor(40);
    connection.fault = Fault::None;
    game.RunFor(70);
    EXPECT_EQ(*UserData::Get().booksSaves.SaveOf("night_train").paidChoicesShown, 5);
    EXPECT_EQ(OnServer(shown), "5");
    EXPECT_EQ(*UserData::Get().booksSaves.SaveOf("night_train").currentChapterProgress, 3)
        << "also for values without a follower";
}

// Also if the first response was lost and more was spent since.
TEST_F(CloudTest, SumsIncludeChangesOfBothDevices) {
    game.Start();
    UserData::Get().currencyData.diamondsAmount.Set(100);
    game.RunFor(10);
    UserData::Get().dailySpinData.boughtSpins.Add(2);  // for the first time on either device
    UserData::Get().offerData.motivationPoints.Add(EmotionsType::HOT, 4);
    WriteFromOtherDevice("userdata/dailySpinData/BoughtSpins/", "3");
    WriteFromOtherDevice("userdata/offerData/MotivationPoints/HOT/", "5");
    game.RunFor(70);
    EXPECT_EQ(*UserData::Get().dailySpinData.boughtSpins, 5);
    EXPECT_EQ(OnServer("userdata/offerData/MotivationPoints/HOT/"), "9");
    for (const Fault fault : {Fault::NoConnection, Fault::ResponseLost}) {
        const int before = UserData::Get().currencyData.diamondsAmount;
        connection.fault = fault;
        UserData::Get().currencyData.diamondsAmount.Add(-10);
        game.RunFor(3.2);
        UserData::Get().currencyData.diamondsAmount.Add(-5);
        WriteFromOtherDevice(diamonds, std::to_string(std::atoi(OnServer(diamonds).c_str()) - 20));
        connection.fault = Fault::None;
        game.RunFor(70);
        EXPECT_EQ(*UserData::Get().currencyData.diamondsAmount, before - 35);
        EXPECT_EQ(OnServer(diamonds), std::to_string(before - 35));
    }
}

TEST_F(CloudTest, PurchasesAndChallengesIncludeProgressOfBothDevices) {
    game.Start();
    PurchasingData& purchases = UserData::Get().purchasingData;
    auto& daily = UserData::Get().newChallengesData.challengesV2Data.daily.challenges;
    NewChallenge challenge{.Type = ChallengeType::ReadMinutes, .TargetPointsCount = 30, .CurrentPointsCount = 5};
    purchases.totalPurchasesSum.Set(4.5F);
    daily.Set({challenge});
    game.RunFor(10);
    purchases.totalPurchasesSum.Add(0.25F);
    daily.Edit()[0].CurrentPointsCount += 3;
    daily.Save();
    WriteFromOtherDevice("userdata/purchasingData/TotalPurchasesSum/", "14.5");
    challenge.CurrentPointsCount += 10;
    const std::string list = ToJson(std::vector{challenge}),
                      path = "newChallengesData/ChallengesV2Data/Daily/challenges/";
    WriteFromOtherDevice("userdata/" + path, ToJson(json::value(list)));
    game.RunFor(70);
    EXPECT_EQ(*purchases.totalPurchasesSum, 14.75F);
    EXPECT_EQ(daily->at(0).CurrentPointsCount, 18);
    EXPECT_THAT(OnServer("userdata/" + path), HasSubstr("18"));
}

// Progress counts only for the list of the day when it was made.
TEST_F(CloudTest, ChallengesOfDifferentDaysAreNotAddedUp) {
    game.Start();
    auto& daily = UserData::Get().newChallengesData.challengesV2Data.daily;
    const std::string path = "userdata/newChallengesData/ChallengesV2Data/Daily/";
    const DateTime now = GameTimeService::Now();
    const struct {
        const char* name;
        bool isNewDayHere;
        int points;
        bool isTaken;
    } cases[] = {{"the other device has started a new day", false, 2, false}, {"both devices have", true, 2 + 9, true}};
    for (const auto& [name, isNewDayHere, points, isTaken] : cases) {
        SCOPED_TRACE(name);
        NewChallenge challenge{.Type = ChallengeType::ReadMinutes, .TargetPointsCount = 30, .CurrentPointsCount = 5};
        daily.challengesStartedDate.Set(now.PlusSeconds(-3600));
        daily.challenges.Set({challenge});
        game.RunFor(10);
        connection.fault = Fault::NoConnection;
        challenge.CurrentPointsCount = 2;
        WriteFromOtherDevice(path + "challenges/", ToJson(json::value(ToJson(std::vector{challenge}))));
        WriteFromOtherDevice(path + "ChallengesStartedDate/", ToJson(json::value(now.PlusSeconds(-60).ToText())));
        challenge.CurrentPointsCount = 9;
        challenge.RewardReceived = true;
        if (isNewDayHere) daily.challengesStartedDate.Set(now);
        daily.challenges.Set({challenge});
        game.RunFor(10);
        connection.fault = Fault::None;
        game.RunFor(70);
        EXPECT_EQ(daily.challenges->at(0).CurrentPointsCount, points);
        EXPECT_EQ(daily.challenges->at(0).RewardReceived, isTaken);
        EXPECT_THAT(OnServer(path + "challenges/"), HasSubstr(fmt::format("Count\\\":{},", points)));
    }
}

// The player has earned a reward on another device. Here the list is over, and the server's response arrives after the
// start.
TEST_F(CloudTest, EndedChallengesKeepWhatWasEarnedOnAnotherDevice) {
    game.Start();
    ChallengesService::Get().RefreshChallenges();
    const auto saved = []() -> ChallengesV2UserData& { return UserData::Get().newChallengesData.challengesV2Data; };
    const auto startLater = [&](const std::string& kind, std::vector<NewChallenge> list, DateTime begin, DateTime now) {
        EventsManager::Get().Publish(ChallengeActionEvent{ChallengeType::MakeFreeChoice});
        game.RunFor(10);
        connection.fault = Fault::NoResponse;
        list.front().TrySetPoints(99);
        const std::string path = "userdata/newChallengesData/ChallengesV2Data/" + kind;
        WriteFromOtherDevice(path + "/challenges/", ToJson(json::value(ToJson(list))));
        WriteFromOtherDevice(path + "/ChallengesStartedDate/", ToJson(json::value(begin.ToText())));
        game.Restart();
        game->engine.loop.SetNow(now);
        game->Start();
        while (!GameManager::Get().StartupCompleted) Step();
        for (int frames = 0; frames < 30; ++frames) Step();
        connection.fault = Fault::None;
    };

    const DateTime first = DateTimeUtils::TruncateToSeconds(saved().onboarding.challengesStartedDate);
    const int before = UserData::Get().currencyData.diamondsAmount;
    startLater("Onboarding", saved().onboarding.challenges, first, first.PlusDays(4));
    EXPECT_TRUE(game.RunUntil([&] { return UserData::Get().currencyData.diamondsAmount == before + 5; }, 20));

    // The player has already started the next list there.
    const DateTime next = first.PlusDays(6);
    startLater("Daily", saved().daily.challenges, next, next.PlusSeconds(12 * 3600));
    EXPECT_TRUE(game.RunUntil([&] { return saved().daily.challengesStartedDate->ToText() == next.ToText(); }, 20));
    EXPECT_TRUE(saved().daily.challenges->front().CanCollectReward());
}

// The second device is this one after a kill, which takes it back to the time before the rewards were collected.
TEST_F(CloudTest, RewardsCollectedOnTwoDevicesCountOnce) {
    game.Start();
    UserData::Get().readerData.paidChoicesCount.Set(30);
    UserData::Get().dailySpinData.additionalSpin.Set(1);
    game.RunFor(10);
    const auto balance = [] {
        const CurrencyData& has = UserData::Get().currencyData;
        return std::pair(*has.diamondsAmount, *has.ticketsAmount);
    };
    const std::function<void()> rewards[] = {
        [this] {  // in a story
            BooksService& books = BooksService::Get();
            books.SetSelectedBook(books.TryGetBook("night_train"));
            books.LoadBookCurrentChapter(*books.SelectedBook(), "", "");
            game.RunUntil([] { return GameController::Find(); });
            GameController::Get().GiveReward(7, {});
        },
        [] { RewardAfterChapterChecker().Show({}); },
        [] {
            ChallengesService& challenges = ChallengesService::Get();
            const ChallengeRef first{challenges.Running().front()->category};
            challenges.Find(first)->TrySetPoints(99);
            challenges.GiveReward(first, {});
        },
        [] { SevenDays::Collect({}); },
        [] { MonthlyCheckin::ClaimToday(); },
        [] {
            const AchievementService& achievements = AchievementService::Get();
            for (const Achievement& achievement : achievements.GetData()) achievements.GiveReward(achievement);
        },
        [] {  // a spin that the player was given before
            RemoteConfigProvider::Get().Override(
                keys::DailySpinerDrop, R"({"defaultWheelData": [{"itemName": "gems", "count": 9, "chance": 1}]})");
            DailySpin::SpinDefaultWheel({.motion = [](int) -> Task<> { co_return; }});
        },
    };
    const auto collectAll = [&] {
        for (const auto& collect : rewards) {
            const auto before = balance();
            collect();
            EXPECT_NE(balance(), before);
        }
        return balance();
    };

    game.SimulateKill();
    const auto all = collectAll();
    game.RunFor(10);
    connection.fault = Fault::NoConnection;
    game.Restart();
    game.Start();
    EXPECT_EQ(collectAll(), all) << "rewards don't wait for the server";
    UserData::Get().currencyData.diamondsAmount.Add(-3);
    connection.fault = Fault::None;
    game.RunFor(70);
    EXPECT_EQ(balance(), std::pair(all.first - 3, all.second));
    EXPECT_EQ(OnServer(diamonds), std::to_string(all.first - 3));
}

// Each device uses one of three spins that the player was given. Both rewards have the same name.
TEST_F(CloudTest, NoSpinIsLostIfTwoDevicesSpinTheWheel) {
    game.Start();
    DailySpinData& spins = UserData::Get().dailySpinData;
    spins.additionalSpin.Set(3);
    game.RunFor(10);
    const int before = UserData::Get().currencyData.diamondsAmount;
    connection.fault = Fault::NoConnection;
    const std::string today = std::to_string(GameTimeService::Now().DaysSince(DateTime()));
    WriteFromOtherDevice(CloudTree::Encode({"gifts", "spin 3"}), today);
    WriteFromOtherDevice("userdata/dailySpinData/AdditionalSpin/", "2");
    WriteFromOtherDevice(diamonds, std::to_string(before + 9));
    RemoteConfigProvider::Get().Override(keys::DailySpinerDrop,
                                         R"({"defaultWheelData": [{"itemName": "gems", "count": 9, "chance": 1}]})");
    DailySpin::SpinDefaultWheel({.motion = [](int) -> Task<> { co_return; }});
    EXPECT_EQ(*spins.additionalSpin, 2);
    connection.fault = Fault::None;
    game.RunFor(70);
    EXPECT_EQ(UserData::Get().currencyData.diamondsAmount + 9 * spins.additionalSpin, before + 9 * 3);
}

// After two weeks, the device removes the name of a reward. The server still has it until the next sync.
TEST_F(CloudTest, RewardThatIsEarnedAgainLaterIsKept) {
    game.Start();
    const auto readChapter = [] {
        CloudPlatformService::GrantOnce("chapter", [] { UserData::Get().currencyData.AddDiamonds(4); });
    };
    readChapter();
    game.RunFor(10);
    const int before = UserData::Get().currencyData.diamondsAmount;
    connection.fault = Fault::NoConnection;
    WriteFromOtherDevice("userdata/currencyData/TimerWasStart/", "true");
    game->engine.loop.SetNow(GameTimeService::Now().PlusDays(20));
    readChapter();
    connection.fault = Fault::None;
    game.RunFor(70);
    EXPECT_EQ(UserData::Get().currencyData.diamondsAmount, before + 4);
}

// This device has collected yesterday's rewards, and the other one also those of today.
TEST_F(CloudTest, DailyRewardsAreNotDueAgainOnAnotherDevice) {
    game.Start();
    game.RunFor(10);
    connection.fault = Fault::NoConnection;
    const DateTime today = GameTimeService::Now().PlusDays(1);
    UserData& data = UserData::Get();
    data.premiumData.dailyDiamondsRewardReceivedDate.Set(GameTimeService::Now());
    SevenDays::Collect({});
    EXPECT_EQ(*data.sevenDayData.dayCounter, 1);
    WriteFromOtherDevice("userdata/sevenDayData/DayCounter/", "2");
    for (const char* const date : {"sevenDayData/ReceivedDate", "premiumData/DailyDiamondsRewardReceivedDate"})
        WriteFromOtherDevice(fmt::format("userdata/{}/", date), ToJson(json::value(today.ToText())));
    game->engine.loop.SetNow(today);
    game.RunFor(2);
    EXPECT_TRUE(SevenDays::CanCollect());
    connection.fault = Fault::None;
    game.RunFor(70);
    EXPECT_FALSE(SevenDays::CanCollect());
    EXPECT_EQ(*data.sevenDayData.dayCounter, 2);
    EXPECT_TRUE(data.premiumData.dailyDiamondsRewardReceivedDate->IsSameDay(today));
}

// One device has used up yesterday's limits, the other one has begun the new day before it learns of that.
TEST_F(CloudTest, LateChangesOfYesterdayDoNotUseUpTodaysLimits) {
    game.Start();
    Memberships::Get().forced = Memberships::Forced{};
    SubscriptionService& memberships = SubscriptionService::Get();
    const SubscriptionPackageInfo vip = *Await(memberships.LoadPackage("vip_cheap"));
    memberships.PurchasePackage(vip, {.lasting = {.vip2Tiers = Vip2TiersBenefits{.ChoicesPerDay = 3}}}, {}, {});
    game.RunFor(2);
    using enum FreeChoices::Stock;
    const std::string stock = "premiumData/Vip2TiersDataHub/FreeChoicesAmount";
    const auto writeThere = [this](const std::string& value, const auto& content) {
        WriteFromOtherDevice("userdata/" + value + "/", ToJson(content));
    };
    for (const bool wereUsedHere : {true, false}) {
        SCOPED_TRACE(wereUsedHere ? "used here" : "used there");
        if (FreeChoices::IsRefillDue(Vip2Tiers)) FreeChoices::Refill(Vip2Tiers);
        game.RunFor(10);
        connection.fault = Fault::NoConnection;
        const DateTime today = GameTimeService::Now(), tomorrow = today.PlusDays(1);
        if (wereUsedHere) {
            EXPECT_TRUE(FreeChoices::TryUse(Vip2Tiers, "Take his hand"));
            SevenDays::Collect({});
            writeThere("retentionData/LastStartUpTime", tomorrow.ToText());
            writeThere(stock + "LastRefreshDate", tomorrow.ToText());
        } else {
            writeThere(stock, 2);
            writeThere("sevenDayData/ReceivedState", true);
            writeThere("sevenDayData/ReceivedDate", today.ToText());
        }
        game.RunFor(1);
        game.Restart();
        if (wereUsedHere) connection.fault = Fault::None;
        game->engine.loop.SetNow(tomorrow.PlusSeconds(60));
        game.Start();
        if (FreeChoices::IsRefillDue(Vip2Tiers)) FreeChoices::Refill(Vip2Tiers);
        connection.fault = Fault::None;
        game.RunFor(70);
        EXPECT_TRUE(SevenDays::CanCollect());
        EXPECT_EQ(UserData::Get().premiumData.vip2TiersDataHub.freeChoicesAmount, 3);
    }
}

// Both devices continue the same countdown, one for an hour and the other for two.
TEST_F(CloudTest, FreeTicketsOfTwoDevicesCountOnce) {
    game.Start();
    UserData::Get().currencyData.ticketsAmount.Set(0);
    game.RunFor(10);
    game.SimulateKill();
    const DateTime begin = GameTimeService::Now();
    game->engine.loop.SetNow(begin.PlusSeconds(3600));
    game.RunFor(10);
    EXPECT_EQ(*UserData::Get().currencyData.ticketsAmount, 1);
    connection.fault = Fault::NoConnection;
    game.Restart();
    game->engine.loop.SetNow(begin.PlusSeconds(2 * 3600));
    game.Start();
    EXPECT_EQ(*UserData::Get().currencyData.ticketsAmount, 2);
    connection.fault = Fault::None;
    game.RunFor(70);
    EXPECT_EQ(*UserData::Get().currencyData.ticketsAmount, 2);
    EXPECT_EQ(OnServer(tickets), "2");
}

// A suspended device grants three tickets before it learns that they were granted and spent on the other device.
TEST_F(CloudTest, CountdownOfFreeTicketsContinuesOnAnotherDevice) {
    game.Start();
    CurrencyData& owned = UserData::Get().currencyData;
    owned.ticketsAmount.Set(0);
    game.RunFor(10);
    const DateTime start = DateTimeUtils::TruncateToSeconds(owned.freeTicketsTrackerStartTime);
    const DateTime restarted = start.PlusSeconds(3 * 3600);
    const std::string today = std::to_string(start.DaysSince(DateTime()));
    connection.fault = Fault::NoConnection;
    for (int hour = 0; hour < 3; ++hour) {
        const std::string ticket = "free ticket " + start.PlusSeconds(hour * 3600).Format("MM-dd HH:mm:ss");
        WriteFromOtherDevice(CloudTree::Encode({"gifts", ticket}), today);
    }
    WriteFromOtherDevice(tickets, "0");
    WriteFromOtherDevice("userdata/currencyData/FreeTicketsTrackerStartTime/", ToJson(json::value(restarted.ToText())));
    game->engine.loop.SetNow(restarted.PlusSeconds(1800));
    game.RunFor(2);
    EXPECT_EQ(*owned.ticketsAmount, 3);
    connection.fault = Fault::None;
    game.RunFor(70);
    EXPECT_EQ(*owned.ticketsAmount, 0);
    EXPECT_EQ(owned.freeTicketsTrackerStartTime->ToText(), restarted.ToText());
}

// The devices change the same values while they are offline.
TEST_F(CloudTest, ProgressOfBothDevicesIsKept) {
    game.Start();
    game.RunFor(10);
    connection.fault = Fault::NoConnection;
    UserData& data = UserData::Get();
    BookSaveData& book = data.booksSaves.SaveOf("night_train");
    MonthlyCheckin::ClaimToday();
    const int today = MonthlyCheckin::Today(), other = today == 1 ? 2 : today - 1;
    std::vector<MonthlyCheckinDay> days(31);
    days[static_cast<std::size_t>(other - 1)] = {MonthlyCheckinDayState::Activated, GameTimeService::Now()};
    data.achievementsSavesData.completeBooksCollectedMilestones.Set({0});
    BookProgressCounter::RecordPaidChoice(book, 2);
    book.AddPaidChoiceData(0, "showDialog8", PaidChoiceKind::Cloth, "1");
    book.lastPaidChapterIndex.Set(3);
    data.purchasingData.maxPurchaseValue.Set(1.99f);
    data.readerData.newArtStylePopupsShownByBookId.AddIfMissing("night_train");
    data.chatsData.AddMessage("ann", 1, 1, 0, "", "");
    data.chatsData.AddUnblured(data.chatsData.AddMessage("bob", 1, 1, 15, "", "photo"));
    LikesService& likes = LikesService::Get();
    likes.ToggleLike("night_train", "test");
    const DateTime firstDay = GameTimeService::Now().PlusDays(-20);
    data.contentReleaseUserData.contentReleaseStartDay.Set(GameTimeService::Now());
    data.bookPassV8SaveData.ActivateBookPassForBookId("night_train", firstDay);

    const std::string bookPath = "userdata/booksSaves/saves/night_train/";
    std::vector<ChatsSavedData> chats{
        {.Id = "bob", .ChatsMessagesData = {{.Id = 1, .Chapter = 1, .ResourceId = "photo"}, {.Id = 2}}},
        {.Id = "cleo"}};
    const auto asText = [](const auto& value) { return ToJson(json::value(ToJson(value))); };
    WriteFromOtherDevice("userdata/commonData/MonthlyCheckinDays/", asText(days));
    WriteFromOtherDevice("userdata/achievementsSavesData/CompleteBooksCollectedMilestones/", "[1]");
    WriteFromOtherDevice(bookPath + "PaidChoiseData2/",
                         asText(std::map<int, BookSaveData::BoughtAnswers>{{0, {{0, {1}}}}}));
    WriteFromOtherDevice(bookPath + "PaidChoiseDatas/", R"({"0_showDialog5_Hair_3": {"Chapter": 0, "Answer": "3"}})");
    WriteFromOtherDevice(bookPath + "LastPaidChapterIndex/", "5");
    WriteFromOtherDevice("userdata/purchasingData/MaxPurchaseValue/", "9.99");
    WriteFromOtherDevice("userdata/readerData/NewArtStylePopupsShownByBookId/", R"(["last_ferry"])");
    WriteFromOtherDevice("userdata/chatsData/ChatsHistory/", asText(chats));
    WriteFromOtherDevice("userdata/commonData/LikeSaves/",
                         asText(std::vector<LikeSave>{{.id = "last_ferry", .liked = true}, {.id = "night_train"}}));
    WriteFromOtherDevice("userdata/contentReleaseUserData/ContentReleaseStartDay/", ToJson(WriteValue(firstDay)));
    WriteFromOtherDevice("userdata/bookPassV8SaveData/ActivatedBooks/",
                         asText(std::map<std::string, BookExpireDate>{{"last_ferry", {firstDay}}}));
    connection.fault = Fault::None;
    game.RunFor(70);
    for (const int day : {today, other})
        EXPECT_EQ(data.commonData.StateOfCheckinDay(day), MonthlyCheckinDayState::Activated) << day;
    EXPECT_THAT(*data.achievementsSavesData.completeBooksCollectedMilestones, testing::UnorderedElementsAre(0, 1));
    EXPECT_THAT(book.paidChoiseData2->at(0).at(0), testing::UnorderedElementsAre(1, 2));
    for (const char* const look : {"0_showDialog8_Cloth_1", "0_showDialog5_Hair_3"})
        EXPECT_TRUE(book.paidChoiseDatas.Find(look)) << look;
    EXPECT_EQ(*book.lastPaidChapterIndex, 5);
    EXPECT_EQ(data.purchasingData.maxPurchaseValue, 9.99f);
    EXPECT_EQ(data.readerData.newArtStylePopupsShownByBookId->size(), 2);
    EXPECT_THAT(likes.GetLikedBooks(), testing::UnorderedElementsAre("last_ferry", "night_train"));
    EXPECT_EQ(data.contentReleaseUserData.contentReleaseStartDay->ToText(), firstDay.ToText());
    EXPECT_EQ(data.bookPassV8SaveData.activatedBooks->size(), 2);
    for (const auto& [chat, messages] : {std::pair("ann", 1), {"bob", 2}, {"cleo", 0}})
        EXPECT_EQ(data.chatsData.GetChatDataById(chat).ChatsMessagesData.size(), messages) << chat;
    EXPECT_TRUE(data.chatsData.GetChatDataById("bob").ChatsMessagesData.front().Unblured) << "the photo was paid for";
    EXPECT_EQ(data.chatsData.chatsHistory->size(), 3);
    EXPECT_EQ(OnServer(bookPath + "LastPaidChapterIndex/"), "5");
}

// The place in the chapter and the chapter must come from the same device.
TEST_F(CloudTest, StoryReadOnTwoDevicesContinuesWhereItWasReadFurther) {
    game.Start();
    const std::string path = "userdata/booksSaves/saves/night_train/";
    const struct { int here, there; } cases[] = {{1, 3}, {5, 4}};
    for (const auto& [here, there] : cases) {
        BookSaveData& book = UserData::Get().booksSaves.SaveOf("night_train");
        book.currentChapterProgress.Set(here);
        book.SetCurrentProgress("showDialog1", false);
        book.AddRemData("both");
        game.RunFor(10);
        connection.fault = Fault::NoConnection;
        book.SetCurrentProgress("showDialog40", false);
        book.paidChoicesMade.Set(here);
        book.givenToPlayer.Replace({{"showDialog40 Diamonds", 1}});
        WriteFromOtherDevice(path + "GivenToPlayer/", R"({"showDialog7 Diamonds": 1})");
        WriteFromOtherDevice(path + "CurrentChapterProgress/", std::to_string(there));
        WriteFromOtherDevice(path + "CurrentProgress/", "\"showDialog7\"");
        WriteFromOtherDevice(path + "PlayerName/", "\"Ann\"");
        connection.fault = Fault::None;
        game.RunFor(70);
        const bool isOurs = here > there;
        EXPECT_EQ(*book.currentChapterProgress, std::max(here, there));
        EXPECT_EQ(book.CurrentProgress(), isOurs ? "showDialog40" : "showDialog7");
        EXPECT_EQ(*book.playerName == "Ann", !isOurs);
        EXPECT_EQ(book.givenToPlayer.Find("showDialog7 Diamonds") != nullptr, !isOurs);
        EXPECT_EQ(*book.paidChoicesMade, here);
        EXPECT_EQ(OnServer(path + "CurrentProgress/"), isOurs ? "\"showDialog40\"" : "\"showDialog7\"");
        EXPECT_EQ(OnServer(path + "CurrentChapterProgress/"), std::to_string(std::max(here, there)));
        book.playerName.Set("Bea");
    }
}

// Unlimited reading and a login streak have ended here, but the player has renewed them on another device.
TEST_F(CloudTest, OfflineStartDoesNotEndWhatContinuesOnAnotherDevice) {
    game.Start();
    const DateTime now = GameTimeService::Now();
    UserData& data = UserData::Get();
    data.retentionData.currentConsequentlyDaysStreak.Set(2);
    data.retentionData.lastLoginDate.Set(now.PlusDays(-3));
    data.readerData.isTempUnlimitedReader.Set(true);
    data.readerData.tempUnlimitedReaderEndTime.Set(now.PlusDays(-3));
    game.RunFor(10);
    connection.fault = Fault::NoConnection;
    const auto asText = [](DateTime time) { return ToJson(json::value(time.ToText())); };
    WriteFromOtherDevice("userdata/retentionData/CurrentConsequentlyDaysStreak/", R"("4")");
    WriteFromOtherDevice("userdata/retentionData/LastLoginDate/", asText(now.PlusDays(-1)));
    WriteFromOtherDevice("userdata/readerData/TempUnlimitedReaderEndTime/", asText(now.PlusDays(2)));
    game.Restart();
    game.Start();
    EXPECT_FALSE(UserData::Get().readerData.IsAnyUnlimitedReader());
    connection.fault = Fault::None;
    game.RunFor(70);
    EXPECT_TRUE(UserData::Get().readerData.IsAnyUnlimitedReader());
    EXPECT_EQ(UserData::Get().retentionData.currentConsequentlyDaysStreak, 5);
}

// Both responses take long: the one about the account and the one with its data.
TEST_F(CloudTest, WipedDeviceHasOneTimeoutForAccountAndData) {
    game.Start();
    game.RunFor(10);
    Wipe();
    connection.fault = Fault::NoResponse;
    game->Start();
    const double begin = FrameLoop::Get().RealTime();
    const auto hasPassed = [begin](double seconds) { return FrameLoop::Get().RealTime() - begin > seconds; };
    const auto isSignedIn = [] { return CloudServer::Get().IsSignedIn(CloudAccounts::Get().UserId()); };
    while (!hasPassed(8)) Step();
    const int asked = connection.requests;
    connection.fault = Fault::None;
    while (connection.requests == asked) std::this_thread::yield();
    connection.fault = Fault::NoResponse;
    // The game's clock stands still while the server responds, which may take long on a busy machine.
    for (int steps = 0; !isSignedIn() && steps < 10'000; ++steps) Step(0);
    while (!UserData::Find() && !hasPassed(60)) Step();
    EXPECT_FALSE(hasPassed(15));
    EXPECT_TRUE(isSignedIn());
    connection.fault = Fault::None;
}

TEST_F(CloudTest, PlayerCreatedOfflineIsSentLater) {
    connection.fault = Fault::NoConnection;
    game.Start();
    UserData::Get().currencyData.ticketsAmount.Set(78);
    game.RunFor(10);
    connection.fault = Fault::None;
    game.RunFor(70);
    EXPECT_EQ(OnServer(tickets), "78");
}

// Makes random changes on two devices with random faults. Once the connection is stable, both devices must have the
// same data, values that only one device changes must have its last value, and sums must include the changes of both.
TEST_F(CloudTest, BothDevicesEndUpWithTheSameData) {
    game.Start();
    int left = 10'000;
    UserData::Get().currencyData.diamondsAmount.Set(left);
    game.RunFor(10);
    std::mt19937 random(static_cast<unsigned>(testing::UnitTest::GetInstance()->random_seed()));
    const std::string books = "userdata/booksSaves/saves/";
    std::map<std::string, int> own, others;
    for (int round = 0; round < 60; ++round) {
        const std::string book = fmt::format("book{}", random() % 5);
        constexpr Fault faults[] = {Fault::None,         Fault::None,        Fault::NoConnection,     Fault::RequestCut,
                                    Fault::ResponseLost, Fault::LateRequest, Fault::LastMomentRequest};
        connection.fault = faults[random() % std::size(faults)];
        if (random() % 2) {
            UserData::Get().booksSaves.SaveOf(book).paidChoicesShown.Set(round);
            UserData::Get().booksSaves.SaveOf("both").paidChoicesShown.Set(round);
            UserData::Get().currencyData.diamondsAmount.Add(-round);
            left -= round;
            own[book] = round;
        }
        if (random() % 3 == 0) {
            WriteFromOtherDevice(books + book + "/CurrentChapterProgress/", std::to_string(round));
            WriteFromOtherDevice(books + "both/PaidChoicesShown/", std::to_string(round));
            AddFromOtherDevice(diamonds, -2 * round);
            left -= 2 * round;
            others[book] = round;
        }
        game.RunFor(0.1 * (random() % 80));
        if (random() % 6 == 0) {
            game.RunFor(0.1);  // until the last frame is saved
            game.SimulateKill();
            connection.fault = Fault::NoConnection;  // changes after the kill are discarded
            game.RunFor(0.1 * (random() % 50));
            game.Restart();
            game.Start();
        }
    }
    connection.fault = Fault::None;
    game.RunFor(140);
    EXPECT_EQ(*UserData::Get().currencyData.diamondsAmount, left);
    for (const auto& [book, round] : own) EXPECT_EQ(*UserData::Get().booksSaves.SaveOf(book).paidChoicesShown, round);
    for (const auto& [book, round] : others)
        EXPECT_EQ(*UserData::Get().booksSaves.SaveOf(book).currentChapterProgress, round);
    const json::object player = Ask("GET", PlayerPath(), nullptr, LogIn());
    const std::string start = CloudTree::Encode({"users", CloudAccounts::Get().UserId()});
    json::object here;
    for (const auto& [path, text] :
         CloudTree::ValuesIn(*CloudPlatformService::Player().Read(), {"users", CloudAccounts::Get().UserId()}))
        here[ReplaceAll(path.substr(start.size()), ".", "%2E")] = text;
    EXPECT_EQ(json::value(here), player.at("data"));
}

TEST_F(CloudTest, LostDataIsRestoredFromTheOtherSide) {
    game.Start();
    UserData::Get().currencyData.ticketsAmount.Set(81);
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId();
    game.Restart([this] {
        WriteFile(game.folder / "cloud/tree.db", std::string(5000, 'x'));
        WriteFile(game.folder / "config/device.json", "{");
    });
    game->Start();
    EXPECT_TRUE(game.RunUntil([this] { return game.Find("okayButton"); })) << "the player is informed";
    game.Tap("okayButton");
    game.RunFor(10);
    EXPECT_EQ(CloudAccounts::Get().UserId(), user);
    EXPECT_EQ(*UserData::Get().currencyData.ticketsAmount, 81);
    EXPECT_NE(LogIn(), "") << "the device has a new credential";

    const json::value seen = Ask("GET", "/classes/Player/" + user, nullptr, LogIn()).at("revision");
    const json::value deletion{{"__op", "Delete"}};
    Ask("PUT", "/classes/Player/" + user, {{"data", deletion}, {"revision", 1}, {"seen", seen}}, LogIn());
    game.RunFor(70);
    EXPECT_EQ(OnServer(tickets), "81");
    EXPECT_GT(Ask("GET", "/classes/Player/" + user, nullptr, LogIn()).at("revision").as_int64(), seen.as_int64())
        << "devices with an older revision must fetch it";
}

// The backup is restored while the server is running.
TEST_F(CloudTest, AccountNewerThanRestoredBackupIsCreatedAgain) {
    const auto run = [&](const char* command) {
        const std::string server = fmt::format("-h '{}' -U quenvel", std::getenv("QUENVEL_CLOUD_DATA"));
        const std::string file = (game.folder / "backup").string();
        return std::system(fmt::format(fmt::runtime(command), server, file).c_str());
    };
    ASSERT_EQ(run("pg_dump {} -Fc -f {} quenvel"), 0);
    game.Start();
    UserData::Get().currencyData.ticketsAmount.Set(83);
    game.RunFor(10);
    EXPECT_EQ(OnServer(tickets), "83");
    const std::string user = CloudAccounts::Get().UserId();
    ASSERT_EQ(run("pg_restore {} --clean --if-exists --single-transaction -d quenvel {}"), 0);
    game.RunFor(100);
    EXPECT_EQ(OnServer(tickets), "83");
    EXPECT_EQ(CloudAccounts::Get().UserId(), user);
}

// Sets them while the game and the server are running.
bool SetRemoteValues(const fs::path& folder, const std::string& text) {
    const fs::path file = folder / "it's new.json";
    WriteFile(file, text);
    return std::system(fmt::format("'{}/serve' --data '{}' --values \"{}\" 2> /dev/null",
                                   GameProcess::ResourceFolder().string(), std::getenv("QUENVEL_CLOUD_DATA"),
                                   file.string())
                           .c_str()) == 0;
}

TEST_F(CloudTest, OperatorsReplaceAllRemoteValues) {
    const struct {
        std::string text;
        bool isTaken;
        std::string one, other;
    } cases[] = {
        {R"({"One": "a \"b\" 'c' \\ é", "Other": {"x": [1]}})", true, "a \"b\" 'c' \\ é", R"({"x":[1]})"},
        {R"({"One": "d", )", false, "a \"b\" 'c' \\ é", R"({"x":[1]})"},
        {"[1]", false, "a \"b\" 'c' \\ é", R"({"x":[1]})"},
        {R"({"Other": "2"})", true, "", "2"},
        {R"({"Other": {"romance": 1, "art": 2}})", true, "", R"({"romance":1,"art":2})"},  // keeps the order
        {"{}", true, "", ""},
    };
    for (const auto& [text, isTaken, one, other] : cases) {
        EXPECT_EQ(SetRemoteValues(game.folder, text), isTaken) << text;
        game.Restart();
        game.Start();
        EXPECT_EQ(RemoteValues::Get().GetText("One"), one) << text;
        EXPECT_EQ(RemoteValues::Get().GetText("Other"), other) << text;
    }
}

TEST_F(CloudTest, SlowRemoteValuesApplyFromTheNextStart) {
    enum class Response { Slow, Late, None };
    const struct {
        const char* name;
        bool isFirstStart;
        Response response;
        int onServer, applied;
    } starts[] = {
        {"first start", true, Response::Slow, 41, 41},
        {"late", false, Response::Late, 42, 41},
        {"offline after late values", false, Response::None, 43, 42},
        {"first start, late", true, Response::Late, 44, 30},
        {"offline after a late first start", false, Response::None, 45, 44},
    };
    for (const auto& [name, isFirstStart, response, onServer, applied] : starts) {
        ASSERT_TRUE(SetRemoteValues(game.folder, fmt::format(R"({{"StartingDiamonds": {}}})", onServer)));
        isFirstStart ? Wipe() : game.Restart();
        connection.fault = response == Response::None ? Fault::NoConnection : Fault::NoResponse;
        game->Start();
        // The player's data is loaded after the remote values.
        const double maxWait = response != Response::Late ? 5 : isFirstStart ? 15 : 8;
        while (!UserData::Find() && FrameLoop::Get().RealTime() < maxWait) Step();
        EXPECT_EQ(UserData::Find() != nullptr, response != Response::Slow) << name;
        if (response != Response::None) connection.fault = Fault::None;
        EXPECT_TRUE(game.RunUntil([] { return GameManager::Get().StartupCompleted; }));
        game.RunFor(10);
        EXPECT_EQ(RemoteConfigProvider::Get<int>(keys::StartingDiamonds), applied) << name;
        connection.fault = Fault::None;
    }
    SetRemoteValues(game.folder, "{}");
}

TEST_F(CloudTest, RefusedValuesStayOnTheDeviceAndBlockNoOthers) {
    game.Start();
    game.RunFor(10);
    const CloudNode data = CloudPlatformService::Player().Child("userdata");
    data.Child("long").Write(json::string(1'000'000, 'x'));
    UserData::Get().currencyData.ticketsAmount.Set(80);
    game.RunFor(10);
    EXPECT_EQ(OnServer("userdata/long/"), "none");
    EXPECT_EQ(OnServer(tickets), "80");

    for (int i = 0; i < 25; ++i) {  // more than the server accepts for a player
        std::string noise(190'000, ' ');
        for (char& letter : noise) letter = static_cast<char>('0' + std::rand() % 75);
        data.Child(fmt::format("noise{}", i)).Write(json::string(noise));
    }
    game.RunFor(1);
    UserData::Get().currencyData.ticketsAmount.Set(81);
    game.RunFor(900);
    EXPECT_EQ(OnServer(tickets), "81");
    EXPECT_NE(OnServer("userdata/noise0/"), "none");
    WriteFromOtherDevice(diamonds, "7");
    game.RunFor(70);
    EXPECT_EQ(*UserData::Get().currencyData.diamondsAmount, 7);
    EXPECT_TRUE(data.Child("long").Read());
    EXPECT_TRUE(data.Child("noise24").Read());
    const std::string token = LogIn();
    Ask("PUT", PlayerPath(), {{"order", {{"__op", "Delete"}}}}, token);  // a missing column must not disable the limit
    Ask("PUT", PlayerPath(), {{"data.x/", json::string(1'000'000, 'x')}}, token);
    EXPECT_GE(lastStatus, 400);
}

// All chats are one value.
TEST_F(CloudTest, HistoryOfManyChatsReachesTheServer) {
    game.Start();
    game.RunFor(10);
    ChatsData& chats = UserData::Get().chatsData;
    for (int id = 1; id <= 3000; ++id)
        chats.GetChatDataById("noah").ChatsMessagesData.push_back({.Id = 100 * id, .Chapter = 10});
    chats.chatsHistory.Save();
    game.RunFor(10);
    EXPECT_THAT(OnServer("userdata/chatsData/ChatsHistory/"), HasSubstr("300000"));
}

// As when its disk is full, or when a standby has not been promoted yet.
TEST_F(CloudTest, ChangesWaitWhileTheDatabaseIsReadOnly) {
    game.Start();
    game.RunFor(10);
    const auto alterDatabase = [](const std::string& change) {
        const std::string command = fmt::format(
            "PGOPTIONS='-c default_transaction_read_only=off' psql -h '{}' -U quenvel -qAt "
            "-c 'ALTER DATABASE quenvel {}' -c 'SELECT pg_terminate_backend(pid) FROM pg_stat_activity "
            "WHERE client_port <> 0 AND pid <> pg_backend_pid()' > /dev/null",
            std::getenv("QUENVEL_CLOUD_DATA"), change);
        ASSERT_EQ(std::system(command.c_str()), 0);
    };
    alterDatabase("SET default_transaction_read_only = on");
    UserData::Get().currencyData.ticketsAmount.Set(84);
    game.RunFor(1200);
    alterDatabase("RESET default_transaction_read_only");
    game.RunFor(70);
    EXPECT_EQ(OnServer(tickets), "84");
}

TEST_F(CloudTest, LeaderboardShowsRealPlayersWithoutNames) {
    game.Start();
    UserData::Get().offerData.motivationPoints.Put(EmotionsType::WEALTHY, 1'000'000);
    UserData::Get().customUserName.Set("Zanzibar");
    game.RunFor(10);
    struct Looker : Owner {
        json::object top;
    } looker;
    CloudPlatformService::Leaderboard().OnTop(&looker, "WEALTHY", 50,
                                              [&](const json::object& top) { looker.top = top; });
    game.RunFor(70);
    EXPECT_TRUE(looker.top.contains(CloudAccounts::Get().UserId()));
    EXPECT_THAT(ToJson(looker.top), testing::Not(HasSubstr("Mira")));
    EXPECT_THAT(ToJson(looker.top), testing::Not(HasSubstr("Zanzibar")));
}

}  // namespace
}  // namespace Quenvel
