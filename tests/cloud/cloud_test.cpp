#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>
#include <thread>

#include "cloud/line.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/shop_service.h"
#include "engagement/achievements/achievement_service.h"
#include "engagement/challenges/challenges_service.h"
#include "engagement/checkin/monthly_checkin.h"
#include "engagement/week/seven_days.h"
#include "engine/net/http.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "engine/text/strings.h"
#include "library/likes_service.h"
#include "platform/cloud_server.h"
#include "platform/cloud_sync.h"
#include "platform/random_id.h"
#include "platform/remote_values.h"
#include "platform/store_client.h"
#include "support/test_game.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"
#include "userdata/books/books_save_data.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/local_settings.h"
#include "userdata/sections/challenges_data.h"
#include "userdata/sections/chats_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

// The real game with the real server, whose address stands in QUENVEL_CLOUD. ./test --cloud starts one.
namespace Quenvel {
namespace {

namespace fs = std::filesystem;
using testing::HasSubstr;

const std::string diamonds = "userdata/currencyData/DiamondsAmount/";
const std::string tickets = "userdata/currencyData/TicketsAmount/";

class CloudTest : public testing::Test {
  public:
    ~CloudTest() override { TestGame::cloud.reset(); }

    // A phone without the game, or another one. The store and the memberships' service know what was paid.
    void Wipe() {
        game.Restart([this] {
            fs::remove_all(game.folder / "device");
            for (const fs::directory_entry& file : fs::directory_iterator(game.folder / "cloud"))
                if (file.path().filename() != "store.json" && file.path().filename() != "memberships.json")
                    fs::remove_all(file);
            fs::remove(game.folder / "config/session.json");
        });
    }

    // Speaks to the server as another phone of the same player does.
    json::object Ask(const std::string& method, const std::string& path, json::value body = nullptr,
                     const std::string& token = "") {
        HttpRequest request{.url = ServerAddress() + path, .method = method};
        request.headers = {{"X-Parse-Application-Id", "quenvel"}, {"Content-Type", "application/json"}};
        if (!token.empty()) request.headers.emplace_back("X-Parse-Session-Token", token);
        if (!body.is_null()) request.body = ToJson(body);
        Task<HttpAnswer> asking = Http::Get().Send(std::move(request));
        while (!asking.IsDone()) game.RunFor(0.03);
        const HttpAnswer answer = asking.Take();
        lastStatus = answer.status;
        const json::value read = answer.body.starts_with('{') ? ParseJson(answer.body) : json::object();
        return read.as_object();
    }
    std::string LogIn() {
        const CloudAccounts::Credential device = CloudAccounts::Get().DeviceCredential();
        const json::object reply = Ask("POST", "/login", {{"username", device.name}, {"password", device.secret}});
        return reply.contains("sessionToken") ? std::string(reply.at("sessionToken").as_string()) : LogIn(device);
    }
    std::string LogIn(const CloudAccounts::Credential& linked) {
        const json::object reply = Ask("POST", "/functions/signIn", {{"name", linked.name}, {"secret", linked.secret}});
        return reply.contains("result") ? FromJson<std::string>(reply.at("result").at("sessionToken")) : "";
    }
    template <class T>
    T Await(Task<T> task) {
        while (!task.IsDone()) game.RunFor(0.03);
        return task.Take();
    }
    std::string OnServer(const std::string& value) {
        const json::object player = Ask("GET", "/classes/Player/" + CloudAccounts::Get().UserId(), nullptr, LogIn());
        const json::value* const data = player.if_contains("data");
        const json::value* const found = data ? data->as_object().if_contains(value) : nullptr;
        return found ? std::string(found->as_string()) : "none";
    }
    void WriteElsewhere(const std::string& value, const std::string& text) {
        const std::string place = "/classes/Player/" + CloudAccounts::Get().UserId(), token = LogIn();
        const json::value seen = Ask("GET", place, nullptr, token).at("revision");
        const json::value more{{"__op", "Increment"}, {"amount", 1}};
        Ask("PUT", place, {{"data." + value, text}, {"revision", more}, {"seen", seen}}, token);
        EXPECT_EQ(lastStatus, 200);
    }
    void AddElsewhere(const std::string& value, int amount) {
        const std::string place = "/classes/Player/" + CloudAccounts::Get().UserId(), token = LogIn();
        do {  // until this phone is the faster one
            const json::object player = Ask("GET", place, nullptr, token);
            const int sum = std::atoi(FromJson<std::string>(player.at("data").at(value)).c_str()) + amount;
            const json::value more{{"__op", "Increment"}, {"amount", 1}};
            Ask("PUT", place,
                {{"data." + value, std::to_string(sum)}, {"revision", more}, {"seen", player.at("revision")}}, token);
        } while (lastStatus != 200);
    }
    static std::string Stored(const char* section) {
        const auto found = CloudPlatformService::Player().Child("userdata").Child(section).Read().Take();
        return found ? ToJson(*found) : "none";
    }

    Line line{ServerAddress()};
    const std::string address = TestGame::cloud.emplace(line.Address());
    TestGame game{0.2f};
    int lastStatus = 0;
};

TEST_F(CloudTest, ANewPhoneFindsEverythingInItsOrder) {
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

TEST_F(CloudTest, WhateverFailsWhileSendingNothingIsLostOrDoneTwice) {
    const struct {
        const char* name;
        Line::Fault fault;
        bool isKilled;
        bool hasArrived;  // the server had it before the other phone wrote
    } cases[] = {
        {"no connection", Line::Fault::NoConnection, false, false},
        {"cut off in the midst", Line::Fault::RequestCut, false, false},
        {"the answer is lost", Line::Fault::AnswerLost, false, true},
        {"killed before sending", Line::Fault::NoConnection, true, false},
        {"killed before the answer", Line::Fault::AnswerLost, true, true},
    };
    game.Start();
    game.RunFor(10);
    int amount = 100;
    for (const auto& [name, fault, isKilled, hasArrived] : cases) {
        SCOPED_TRACE(name);
        const std::string before = OnServer(diamonds);
        line.fault = fault;
        UserData::Get().currencyData.diamondsAmount.Set(++amount);
        game.RunFor(4);
        if (isKilled) game.KillHere();
        EXPECT_EQ(OnServer(diamonds), hasArrived ? std::to_string(amount) : before);
        const int others = amount;
        WriteElsewhere(tickets, std::to_string(others));
        if (hasArrived) WriteElsewhere(diamonds, std::to_string(++amount));  // spent there since
        line.fault = Line::Fault::None;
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

TEST_F(CloudTest, WhatArrivesLateUndoesNothingAndCountsOnce) {
    game.Start();
    UserData::Get().currencyData.diamondsAmount.Set(100);
    game.RunFor(10);
    for (const Line::Fault fault : {Line::Fault::Late, Line::Fault::JustInTime}) {
        const int before = UserData::Get().currencyData.diamondsAmount;
        line.fault = fault;
        UserData::Get().currencyData.diamondsAmount.Add(-10);
        game.RunFor(3.2);
        line.fault = Line::Fault::None;
        UserData::Get().currencyData.diamondsAmount.Add(-5);
        game.RunFor(70);
        EXPECT_EQ(*UserData::Get().currencyData.diamondsAmount, before - 15);
        EXPECT_EQ(OnServer(diamonds), std::to_string(before - 15));
    }
}

TEST_F(CloudTest, WhatIsNotSentYetWinsAndTheRestComesIn) {
    game.Start();
    game.RunFor(10);
    line.fault = Line::Fault::NoConnection;
    const std::string shown = "userdata/booksSaves/saves/night_train/PaidChoicesShown/";
    UserData::Get().booksSaves.SaveOf("night_train").paidChoicesShown.Set(5);
    WriteElsewhere(shown, "6");
    WriteElsewhere("userdata/booksSaves/saves/night_train/CurrentChapterProgress/", "3");
    game.RunFor(40);
    line.fault = Line::Fault::None;
    game.RunFor(70);
    EXPECT_EQ(*UserData::Get().booksSaves.SaveOf("night_train").paidChoicesShown, 5);
    EXPECT_EQ(OnServer(shown), "5");
    EXPECT_EQ(*UserData::Get().booksSaves.SaveOf("night_train").currentChapterProgress, 3) << "not followed, yet read";
}

// Also when the first answer was lost and more was spent meanwhile.
TEST_F(CloudTest, AllCountsThatTwoPhonesChangeAtTheSameTime) {
    game.Start();
    UserData::Get().currencyData.diamondsAmount.Set(100);
    game.RunFor(10);
    UserData::Get().dailySpinData.boughtSpins.Add(2);  // the first ones on either
    UserData::Get().offerData.motivationPoints.Add(EmotionsType::HOT, 4);
    WriteElsewhere("userdata/dailySpinData/BoughtSpins/", "3");
    WriteElsewhere("userdata/offerData/MotivationPoints/HOT/", "5");
    game.RunFor(70);
    EXPECT_EQ(*UserData::Get().dailySpinData.boughtSpins, 5);
    EXPECT_EQ(OnServer("userdata/offerData/MotivationPoints/HOT/"), "9");
    for (const Line::Fault fault : {Line::Fault::NoConnection, Line::Fault::AnswerLost}) {
        const int before = UserData::Get().currencyData.diamondsAmount;
        line.fault = fault;
        UserData::Get().currencyData.diamondsAmount.Add(-10);
        game.RunFor(3.2);
        UserData::Get().currencyData.diamondsAmount.Add(-5);
        WriteElsewhere(diamonds, std::to_string(std::atoi(OnServer(diamonds).c_str()) - 20));
        line.fault = Line::Fault::None;
        game.RunFor(70);
        EXPECT_EQ(*UserData::Get().currencyData.diamondsAmount, before - 35);
        EXPECT_EQ(OnServer(diamonds), std::to_string(before - 35));
    }
}

TEST_F(CloudTest, SumsOfMoneyAndChallengesCountWhatEitherPhoneAdds) {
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
    WriteElsewhere("userdata/purchasingData/TotalPurchasesSum/", "14.5");
    challenge.CurrentPointsCount += 10;
    const std::string list = ToJson(std::vector{challenge}),
                      path = "newChallengesData/ChallengesV2Data/Daily/challenges/";
    WriteElsewhere("userdata/" + path, ToJson(json::value(list)));
    game.RunFor(70);
    EXPECT_EQ(*purchases.totalPurchasesSum, 14.75F);
    EXPECT_EQ(daily->at(0).CurrentPointsCount, 18);
    EXPECT_THAT(OnServer("userdata/" + path), HasSubstr("18"));
}

// What was done for yesterday's list counts there.
TEST_F(CloudTest, ChallengesOfTwoDaysAreNotAddedUp) {
    game.Start();
    auto& daily = UserData::Get().newChallengesData.challengesV2Data.daily;
    const std::string path = "userdata/newChallengesData/ChallengesV2Data/Daily/";
    const DateTime now = GameTimeService::Now();
    const struct {
        const char* name;
        bool hasBegunHere;
        int points;
        bool isTaken;
    } cases[] = {{"the other phone has begun anew", false, 2, false}, {"both have", true, 2 + 9, true}};
    for (const auto& [name, hasBegunHere, points, isTaken] : cases) {
        SCOPED_TRACE(name);
        NewChallenge challenge{.Type = ChallengeType::ReadMinutes, .TargetPointsCount = 30, .CurrentPointsCount = 5};
        daily.challengesStartedDate.Set(now.PlusSeconds(-3600));
        daily.challenges.Set({challenge});
        game.RunFor(10);
        line.fault = Line::Fault::NoConnection;
        challenge.CurrentPointsCount = 2;
        WriteElsewhere(path + "challenges/", ToJson(json::value(ToJson(std::vector{challenge}))));
        WriteElsewhere(path + "ChallengesStartedDate/", ToJson(json::value(now.PlusSeconds(-60).ToText())));
        challenge.CurrentPointsCount = 9;
        challenge.RewardReceived = true;
        if (hasBegunHere) daily.challengesStartedDate.Set(now);
        daily.challenges.Set({challenge});
        game.RunFor(10);
        line.fault = Line::Fault::None;
        game.RunFor(70);
        EXPECT_EQ(daily.challenges->at(0).CurrentPointsCount, points);
        EXPECT_EQ(daily.challenges->at(0).RewardReceived, isTaken);
        EXPECT_THAT(OnServer(path + "challenges/"), HasSubstr(fmt::format("Count\\\":{},", points)));
    }
}

// Another phone is this one as it was before it took them.
TEST_F(CloudTest, WhatTwoPhonesTakeThatComesOnceIsGivenOnce) {
    game.Start();
    UserData::Get().readerData.paidChoicesCount.Set(30);
    game.RunFor(10);
    const auto balance = [] {
        const CurrencyData& has = UserData::Get().currencyData;
        return std::pair(*has.diamondsAmount, *has.ticketsAmount);
    };
    const std::function<void()> presents[] = {
        [] {
            ChallengesService& challenges = GameServices::Get<ChallengesService>();
            const ChallengePlace first{challenges.Running().front()->category};
            challenges.Find(first)->TrySetPoints(99);
            challenges.GiveReward(first, {});
        },
        [] { SevenDays::Collect({}); },
        [] { MonthlyCheckin::ClaimToday(); },
        [] {
            const AchievementService& achievements = GameServices::Get<AchievementService>();
            for (const Achievement& achievement : achievements.GetData()) achievements.GiveReward(achievement);
        },
    };
    const auto takeAll = [&] {
        for (const auto& take : presents) {
            const auto before = balance();
            take();
            EXPECT_NE(balance(), before);
        }
        return balance();
    };

    game.KillHere();
    const auto all = takeAll();
    game.RunFor(10);
    line.fault = Line::Fault::NoConnection;
    game.Restart();
    game.Start();
    EXPECT_EQ(takeAll(), all) << "nobody waits for the server";
    UserData::Get().currencyData.diamondsAmount.Add(-3);
    line.fault = Line::Fault::None;
    game.RunFor(70);
    EXPECT_EQ(balance(), std::pair(all.first - 3, all.second));
    EXPECT_EQ(OnServer(diamonds), std::to_string(all.first - 3));
}

// Neither phone knew of the other.
TEST_F(CloudTest, WhatEitherPhoneHasReachedStaysReached) {
    game.Start();
    game.RunFor(10);
    line.fault = Line::Fault::NoConnection;
    UserData& data = UserData::Get();
    BookSaveData& book = data.booksSaves.SaveOf("night_train");
    MonthlyCheckin::ClaimToday();
    const int today = MonthlyCheckin::Today(), other = today == 1 ? 2 : today - 1;
    std::vector<MonthlyCheckinDay> days(31);
    days[static_cast<std::size_t>(other - 1)] = {MonthlyCheckinDayState::Activated, GameTimeService::Now()};
    data.achievementsSavesData.completeBooksCollectedMilestones.Set({0});
    BookProgressCounter::RecordPaidChoice(book, 2);
    book.lastPaidChapterIndex.Set(3);
    data.chatsData.AddMessage("ann", 1, 1, 0, "", "");
    data.chatsData.AddUnblured(data.chatsData.AddMessage("bob", 1, 1, 15, "", "photo"));
    LikesService& likes = GameServices::Get<LikesService>();
    likes.ToggleLike("night_train", "test");
    const DateTime firstDay = GameTimeService::Now().PlusDays(-20);
    data.contentReleaseUserData.contentReleaseStartDay.Set(GameTimeService::Now());

    const std::string bookPath = "userdata/booksSaves/saves/night_train/";
    std::vector<ChatsSavedData> chats{{.Id = "bob", .ChatsMessagesData = {{.Id = 1, .ResourceId = "photo"}, {.Id = 2}}},
                                      {.Id = "cleo"}};
    const auto asText = [](const auto& value) { return ToJson(json::value(ToJson(value))); };
    WriteElsewhere("userdata/commonData/MonthlyCheckinDays/", asText(days));
    WriteElsewhere("userdata/achievementsSavesData/CompleteBooksCollectedMilestones/", "[1]");
    WriteElsewhere(bookPath + "PaidChoiseData2/", asText(std::map<int, BookSaveData::BoughtAnswers>{{0, {{0, {1}}}}}));
    WriteElsewhere(bookPath + "LastPaidChapterIndex/", "5");
    WriteElsewhere("userdata/chatsData/ChatsHistory/", asText(chats));
    WriteElsewhere("userdata/commonData/LikeSaves/",
                   asText(std::vector<LikeSave>{{.id = "last_ferry", .liked = true}, {.id = "night_train"}}));
    WriteElsewhere("userdata/contentReleaseUserData/ContentReleaseStartDay/", ToJson(WriteValue(firstDay)));
    line.fault = Line::Fault::None;
    game.RunFor(70);
    for (const int day : {today, other})
        EXPECT_EQ(data.commonData.StateOfCheckinDay(day), MonthlyCheckinDayState::Activated) << day;
    EXPECT_THAT(*data.achievementsSavesData.completeBooksCollectedMilestones, testing::UnorderedElementsAre(0, 1));
    EXPECT_THAT(book.paidChoiseData2->at(0).at(0), testing::UnorderedElementsAre(1, 2));
    EXPECT_EQ(*book.lastPaidChapterIndex, 5);
    EXPECT_THAT(likes.GetLikedBooks(), testing::UnorderedElementsAre("last_ferry", "night_train"));
    EXPECT_EQ(data.contentReleaseUserData.contentReleaseStartDay->ToText(), firstDay.ToText());
    for (const auto& [chat, messages] : {std::pair("ann", 1), {"bob", 2}, {"cleo", 0}})
        EXPECT_EQ(data.chatsData.GetChatDataById(chat).ChatsMessagesData.size(), messages) << chat;
    EXPECT_TRUE(data.chatsData.GetChatDataById("bob").ChatsMessagesData.front().Unblured) << "it was paid for";
    EXPECT_EQ(data.chatsData.chatsHistory->size(), 3);
    EXPECT_EQ(OnServer(bookPath + "LastPaidChapterIndex/"), "5");
}

// A place means something only in its chapter.
TEST_F(CloudTest, AStoryThatTwoPhonesReadGoesOnWhereOneOfThemStands) {
    game.Start();
    const std::string path = "userdata/booksSaves/saves/night_train/";
    const struct { int here, there; } cases[] = {{1, 3}, {5, 4}};
    for (const auto& [here, there] : cases) {
        BookSaveData& book = UserData::Get().booksSaves.SaveOf("night_train");
        book.currentChapterProgress.Set(here);
        book.SetCurrentProgress("showDialog1", false);
        book.AddRemData("both");
        game.RunFor(10);
        line.fault = Line::Fault::NoConnection;
        book.SetCurrentProgress("showDialog40", false);
        book.paidChoicesMade.Set(here);
        WriteElsewhere(path + "CurrentChapterProgress/", std::to_string(there));
        WriteElsewhere(path + "CurrentProgress/", "\"showDialog7\"");
        WriteElsewhere(path + "PlayerName/", "\"Ann\"");
        line.fault = Line::Fault::None;
        game.RunFor(70);
        const bool isOurs = here > there;
        EXPECT_EQ(*book.currentChapterProgress, std::max(here, there));
        EXPECT_EQ(book.CurrentProgress(), isOurs ? "showDialog40" : "showDialog7");
        EXPECT_EQ(*book.playerName == "Ann", !isOurs);
        EXPECT_EQ(*book.paidChoicesMade, here);
        EXPECT_EQ(OnServer(path + "CurrentProgress/"), isOurs ? "\"showDialog40\"" : "\"showDialog7\"");
        EXPECT_EQ(OnServer(path + "CurrentChapterProgress/"), std::to_string(std::max(here, there)));
        book.playerName.Set("Bea");
    }
}

class PaymentTest : public CloudTest {
  public:
    static constexpr const char* pack = "quenvel.hearts.10d";

    // As the store tells each of the player's phones.
    void Hear(const std::string& payment) {
        StoreClient::Get().Answered.Raise({.product = pack, .transaction = payment});
    }
    void Buy() {
        StoreClient::Get().forced = StoreClient::Forced{};
        const GameProduct product = GameProduct::CreateCurrencyPack("", pack, 320, 0);
        GameServices::Get<ShopService>().Purchase({.product = product});
        game.RunFor(2);
    }
    json::value OnServerOf(const std::string& payment) {
        const json::object player = Ask("GET", Place(), nullptr, LogIn());
        const json::value* const phone = player.at("payments").as_object().if_contains(payment + "/");
        return phone ? *phone : nullptr;
    }
    void Join() {
        Memberships::Get().forced = Memberships::Forced{};
        SubscriptionService& service = GameServices::Get<SubscriptionService>();
        const SubscriptionPackageInfo month = *Await(service.LoadPackage("premium_month"));
        service.PurchasePackage(month, {.rewards = {{RewardType::Diamond, "", 30}}, .lasting = {.diamondsPerDay = 10}},
                                {}, {});
        game.RunFor(10);
        EXPECT_TRUE(IsMember());
    }
    static bool IsMember() { return GameServices::Get<SubscriptionService>().HasAccess(AccessKind::PremiumAccess); }
    static std::string Place() { return "/classes/Player/" + CloudAccounts::Get().UserId(); }
    static int Diamonds() { return UserData::Get().currencyData.diamondsAmount; }
};

TEST_F(PaymentTest, WhatAnotherPhoneTakesIsDeliveredHereOnlyIfThatOneNeverDoesIt) {
    game.Start();
    game.RunFor(10);
    const int before = Diamonds();
    Ask("PUT", Place(), {{"leases.lost/", "another phone"}, {"leases.delivered/", "another phone"}}, LogIn());
    EXPECT_EQ(lastStatus, 200);
    Hear("lost");
    Hear("delivered");
    game.RunFor(12);
    EXPECT_EQ(Diamonds(), before) << "the other one has its time";

    Ask("PUT", Place(), {{"payments.delivered/", "another phone"}}, LogIn());
    const json::value past{{"phone", "another phone"}, {"until", "2020-01-01"}};
    Ask("PUT", Place(), {{"leases.lost/", past}}, LogIn());
    game.RunFor(20);
    const int after = Diamonds();
    EXPECT_GT(after, before);
    EXPECT_EQ(OnServerOf("lost"), json::value(InstallationId()));
    Ask("PUT", Place(), {{"payments.lost/", "another phone"}}, LogIn());
    EXPECT_GE(lastStatus, 400) << "who comes late";
    Ask("PUT", Place(), {{"leases.lost/", "another phone"}}, LogIn());
    EXPECT_GE(lastStatus, 400);
    Hear("lost");
    Hear("delivered");
    game.RunFor(70);
    EXPECT_EQ(Diamonds(), after);
}

// Who has paid doesn't wait for the server. Whatever was spent meanwhile, the payment counts once.
TEST_F(PaymentTest, APhoneWithoutAConnectionDeliversAtOnceAndTakesBackWhatAnotherHasDelivered) {
    game.Start();
    UserData::Get().currencyData.diamondsAmount.Set(100);
    game.RunFor(10);
    for (const bool isKilled : {false, true}) {
        const int before = Diamonds();
        const std::string payment = isKilled ? "second" : "first";
        line.fault = Line::Fault::NoConnection;
        Hear(payment);
        game.RunFor(7);
        const int given = Diamonds() - before;
        EXPECT_GT(given, 0);
        UserData::Get().currencyData.diamondsAmount.Add(-20);
        if (isKilled) game.RunFor(1);
        if (isKilled) game.KillHere();
        Ask("PUT", Place(), {{"payments." + payment + "/", "another phone"}}, LogIn());
        WriteElsewhere(diamonds, std::to_string(before + given));
        line.fault = Line::Fault::None;
        if (isKilled) {
            game.Restart();
            game.Start();
        }
        game.RunFor(70);
        EXPECT_EQ(Diamonds(), before + given - 20);
        EXPECT_EQ(OnServer(diamonds), std::to_string(before + given - 20));
    }
}

// One product is sold with several amounts.
TEST_F(PaymentTest, WhatAnotherPhoneHasOrderedBringsWhatWasPromisedThere) {
    game.Start();
    game.RunFor(10);
    Buy();
    game.RunFor(10);
    const int before = Diamonds();
    const Order order{.rewards = {{RewardType::Diamond, "", 1234}}, .number = "there"};
    WriteElsewhere(std::string("userdata/purchasingData/Orders/") + ReplaceAll(pack, ".", "%2E") + "/",
                   ToJson(json::value(ToJson(order))));
    line.fault = Line::Fault::NoConnection;
    StoreClient::Get().Answered.Raise({.product = pack, .order = order.number, .transaction = "of both"});
    game.RunFor(10);
    line.fault = Line::Fault::None;
    game.RunFor(70);
    EXPECT_EQ(Diamonds(), before + 1234);
}

// The store tells of it until the server has what it brought, or the same is bought again.
TEST_F(PaymentTest, WhatAPhoneDeliversBeforeItIsLostComesToTheNextOne) {
    game.Start();
    game.RunFor(10);
    const int before = Diamonds();
    Buy();
    line.fault = Line::Fault::RequestCut;
    Buy();
    EXPECT_EQ(Diamonds(), before + 2 * 320);
    Wipe();
    line.fault = Line::Fault::None;
    for (int start = 0; start < 2; ++start) {
        game.Start();
        game.RunFor(70);
        EXPECT_EQ(Diamonds(), before + 2 * 320);
        game.Restart();
    }
}

TEST_F(PaymentTest, AWipedPhoneWithoutANetworkStartsAndFindsItsAccountLater) {
    game.Start();
    UserData::Get().currencyData.ticketsAmount.Set(77);
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId();
    const int before = Diamonds();

    Wipe();
    line.fault = Line::Fault::NoConnection;
    game.Start();
    EXPECT_NE(CloudAccounts::Get().UserId(), user);
    UserData::Get().booksSaves.SaveOf("two_letters").currentChapterProgress.Set(2);
    for (int count = 0; count < 3; ++count) Buy();  // the store sells the same again
    game.RunFor(10);
    line.fault = Line::Fault::None;
    game.RunFor(70);
    for (int start = 0; start < 2; ++start) {
        game.Restart();
        game.Start();
        game.RunFor(10);
        EXPECT_EQ(Diamonds(), before + 3 * 320) << "what was paid comes once";
    }
    EXPECT_EQ(OnServer(diamonds), std::to_string(before + 3 * 320));
    EXPECT_EQ(CloudAccounts::Get().UserId(), user);
    EXPECT_EQ(*UserData::Get().currencyData.ticketsAmount, 77) << "what the account has holds";
    EXPECT_EQ(*UserData::Get().booksSaves.SaveOf("two_letters").currentChapterProgress, 2) << "the rest is added";
}

// One for the account and another for its data.
TEST_F(CloudTest, AWipedPhoneIsPatientOnceWithTwoSlowAnswers) {
    game.Start();
    game.RunFor(10);
    Wipe();
    line.fault = Line::Fault::Silent;
    game->Start();
    const double begin = FrameLoop::Get().RealTime();
    const auto hasPassed = [begin](double seconds) { return FrameLoop::Get().RealTime() - begin > seconds; };
    const auto step = [this] {  // waits for no answer
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        game->engine.loop.Step(1.0 / 30);
    };
    while (!hasPassed(8)) step();
    const int asked = line.requests;
    line.fault = Line::Fault::None;
    while (line.requests == asked) std::this_thread::yield();
    line.fault = Line::Fault::Silent;
    while (!UserData::Find() && !hasPassed(60)) step();
    EXPECT_FALSE(hasPassed(15));
    EXPECT_TRUE(CloudServer::Get().IsSignedIn(CloudAccounts::Get().UserId()));
    line.fault = Line::Fault::None;
}

// Its service knows the player by the id of those days. It joins the two as soon as it can be asked.
TEST_F(PaymentTest, AMembershipThatWasBoughtBeforeTheAccountWasFoundStaysThePlayers) {
    game.Start();
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId();
    const int before = Diamonds();
    Wipe();
    line.fault = Line::Fault::NoConnection;
    game.Start();
    Join();
    line.fault = Line::Fault::None;
    game.RunFor(70);
    for (const bool isSilent : {true, false, false}) {
        game.Restart();
        Memberships::Get().forced = {.isSilent = isSilent};
        game.Start();
        game.RunFor(isSilent ? 5 : 70);
        EXPECT_EQ(CloudAccounts::Get().UserId(), user);
        EXPECT_EQ(UserData::Get().purchasingData.formerCustomers->empty(), !isSilent);
        if (isSilent) game.KillHere();
    }
    EXPECT_TRUE(IsMember());
    EXPECT_EQ(SubscriptionService::CustomerId(), user);
    EXPECT_EQ(Diamonds(), before + 30);
    EXPECT_EQ(OnServer("userdata/purchasingData/FormerCustomers/"), "none");
}

// Its data say that the player is no member, and by which id the service knows the player.
TEST_F(PaymentTest, AnAccountWhoseDataComeLateEndsNoMembership) {
    game.Start();
    game.RunFor(10);
    const int before = Diamonds();
    UserData::Get().subscriptionServiceUserId.Set("former");
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId();
    const struct {
        Line::Fault fault;
        bool isKilled;  // before the data are there
    } cases[] = {{Line::Fault::NoData, true}, {Line::Fault::NoData, false}, {Line::Fault::NoConnection, false}};
    for (const auto& [fault, isKilled] : cases) {
        SCOPED_TRACE(isKilled);
        Wipe();
        line.fault = fault;
        game.Start();
        Join();
        if (isKilled) game.KillHere();
        line.fault = Line::Fault::None;
        if (isKilled) {
            game.Restart();
            game.Start();
        }
        game.RunFor(70);
        for (int start = 0; start < 2; ++start) {
            game.Restart();
            line.fault = Line::Fault::NoData;
            game.Start();
            game.RunFor(5);
            line.fault = Line::Fault::None;
            game.RunFor(70);
            EXPECT_EQ(CloudAccounts::Get().UserId(), user);
            EXPECT_EQ(SubscriptionService::CustomerId(), "former");
            EXPECT_TRUE(IsMember());
        }
    }
    EXPECT_EQ(Diamonds(), before + 3 * 30);
}

TEST_F(CloudTest, ANewPlayerWithoutANetworkIsSentLater) {
    line.fault = Line::Fault::NoConnection;
    game.Start();
    UserData::Get().currencyData.ticketsAmount.Set(78);
    game.RunFor(10);
    line.fault = Line::Fault::None;
    game.RunFor(70);
    EXPECT_EQ(OnServer(tickets), "78");
}

// Whatever two phones do and whatever fails: once the line holds, both have the same, what only one of them writes is
// as it wrote it last, and what both spend is spent once.
TEST_F(CloudTest, InTheEndBothPhonesHaveTheSame) {
    game.Start();
    int left = 10'000;
    UserData::Get().currencyData.diamondsAmount.Set(left);
    game.RunFor(10);
    std::mt19937 random(static_cast<unsigned>(testing::UnitTest::GetInstance()->random_seed()));
    const std::string place = "userdata/booksSaves/saves/";
    std::map<std::string, int> own, others;
    for (int round = 0; round < 60; ++round) {
        const std::string book = fmt::format("book{}", random() % 5);
        constexpr Line::Fault faults[] = {Line::Fault::None,       Line::Fault::None,       Line::Fault::NoConnection,
                                          Line::Fault::RequestCut, Line::Fault::AnswerLost, Line::Fault::Late,
                                          Line::Fault::JustInTime};
        line.fault = faults[random() % std::size(faults)];
        if (random() % 2) {
            UserData::Get().booksSaves.SaveOf(book).paidChoicesShown.Set(round);
            UserData::Get().booksSaves.SaveOf("both").paidChoicesShown.Set(round);
            UserData::Get().currencyData.diamondsAmount.Add(-round);
            left -= round;
            own[book] = round;
        }
        if (random() % 3 == 0) {
            WriteElsewhere(place + book + "/CurrentChapterProgress/", std::to_string(round));
            WriteElsewhere(place + "both/PaidChoicesShown/", std::to_string(round));
            AddElsewhere(diamonds, -2 * round);
            left -= 2 * round;
            others[book] = round;
        }
        game.RunFor(0.1 * (random() % 80));
        if (random() % 6 == 0) {
            game.RunFor(0.1);  // what a frame wrote is on the disk a frame or two later
            game.KillHere();
            line.fault = Line::Fault::NoConnection;  // what it did from here on never was
            game.RunFor(0.1 * (random() % 50));
            game.Restart();
            game.Start();
        }
    }
    line.fault = Line::Fault::None;
    game.RunFor(140);
    EXPECT_EQ(*UserData::Get().currencyData.diamondsAmount, left);
    for (const auto& [book, round] : own) EXPECT_EQ(*UserData::Get().booksSaves.SaveOf(book).paidChoicesShown, round);
    for (const auto& [book, round] : others)
        EXPECT_EQ(*UserData::Get().booksSaves.SaveOf(book).currentChapterProgress, round);
    const json::object player = Ask("GET", "/classes/Player/" + CloudAccounts::Get().UserId(), nullptr, LogIn());
    const std::string start = CloudTree::Encode({"users", CloudAccounts::Get().UserId()});
    json::object here;
    for (const auto& [path, text] :
         CloudTree::ValuesIn(*CloudPlatformService::Player().Read().Take(), {"users", CloudAccounts::Get().UserId()}))
        here[ReplaceAll(path.substr(start.size()), ".", "%2E")] = text;
    EXPECT_EQ(json::value(here), player.at("data"));
}

TEST_F(CloudTest, WhatOneSideLosesTheOtherHas) {
    game.Start();
    UserData::Get().currencyData.ticketsAmount.Set(81);
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId();
    game.Restart([this] {
        WriteFile(game.folder / "cloud/tree.db", std::string(5000, 'x'));
        WriteFile(game.folder / "config/device.json", "{");
    });
    game->Start();
    EXPECT_TRUE(game.RunUntil([this] { return game.Find("okayButton"); })) << "the player is told";
    game.Tap("okayButton");
    game.RunFor(10);
    EXPECT_EQ(CloudAccounts::Get().UserId(), user);
    EXPECT_EQ(*UserData::Get().currencyData.ticketsAmount, 81);
    EXPECT_NE(LogIn(), "") << "the device has a new secret";

    const json::value seen = Ask("GET", "/classes/Player/" + user, nullptr, LogIn()).at("revision");
    Ask("PUT", "/classes/Player/" + user, {{"data", json::object()}, {"revision", 1}, {"seen", seen}}, LogIn());
    game.RunFor(70);
    EXPECT_EQ(OnServer(tickets), "81");
    EXPECT_GT(Ask("GET", "/classes/Player/" + user, nullptr, LogIn()).at("revision").as_int64(), seen.as_int64())
        << "a phone that knew less takes it over";
}

// While the server runs.
TEST_F(CloudTest, AnAccountThatIsYoungerThanARestoredBackupComesBack) {
    const auto run = [&](const char* command) {
        const std::string place = fmt::format("-h '{}' -U quenvel", std::getenv("QUENVEL_CLOUD_DATA"));
        const std::string file = (game.folder / "backup").string();
        return std::system(fmt::format(fmt::runtime(command), place, file).c_str());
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

class DeletionTest : public CloudTest {
  public:
    // The player is asked once nothing else lies over the menu.
    void FindQuestion() {
        const auto isAsked = [] { return dynamic_cast<const MessageWindow*>(WindowsManager::GetTopWindow()); };
        for (int i = 0; i < 50 && !isAsked(); ++i) {
            const DefaultWindow* const top = WindowsManager::GetTopWindow();
            if (!dynamic_cast<const ICachedWindow*>(top)) game.Press(Key::Escape);
            game.RunFor(2);
        }
        EXPECT_TRUE(isAsked());
    }
};

TEST_F(DeletionTest, ADeletedAccountIsGoneAndStaysGone) {
    game.Start();
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId(), token = LogIn();
    Ask("DELETE", "/users/" + user, nullptr, token);
    EXPECT_EQ(lastStatus, 200);
    UserData::Get().currencyData.ticketsAmount.Set(79);
    FindQuestion();
    WindowsManager::OpenWindow<ErrorMessageWindow>("by itself");
    game.RunFor(1);
    EXPECT_EQ(WindowsManager::GetTopWindow(), WindowsManager::GetOpenWindow<MessageWindow>()) << "it is answered first";
    game.Picture("account_gone");
    game.Tap("noButton");
    game.RunFor(1);
    game.Tap("okayButton");
    EXPECT_EQ(LogIn(), "");
    game.Restart();
    game.Start();
    game.RunFor(10);
    EXPECT_EQ(LogIn(), "") << "this phone doesn't bring it back";
    EXPECT_EQ(CloudAccounts::Get().UserId(), user);

    FindQuestion();
    game.Tap("yesButton");
    game.RunFor(1);
    for (int start = 0; start < 2; ++start) {
        game.KillHere();  // also in the midst of the start
        game.Restart();
        if (start > 0) game.Start();
        game.RunFor(0.1);
    }
    game.RunFor(70);
    EXPECT_NE(CloudAccounts::Get().UserId(), user);
    EXPECT_EQ(*UserData::Get().currencyData.ticketsAmount, 79);
    EXPECT_EQ(OnServer(tickets), "79") << "all that was there goes on as a new player's";
    EXPECT_FALSE(WindowsManager::IsWindowOpen<MessageWindow>());
    Ask("GET", "/classes/Player/" + user, nullptr, LogIn());
    EXPECT_GE(lastStatus, 400);
}

TEST_F(CloudTest, AnAccountHasSeveralCredentialsAndNobodyTakesAnother) {
    using Outcome = CloudAccounts::Outcome;
    game.Start();
    game.RunFor(10);
    CloudAccounts& accounts = CloudAccounts::Get();
    const std::string user = accounts.UserId(), number = user.substr(0, 8);
    const CloudAccounts::Credential letter{number + "@example.com", "Zanzibar"}, device = accounts.DeviceCredential();
    for (int time = 0; time < 2; ++time) EXPECT_EQ(Await(accounts.Link(letter)), Outcome::Done);
    EXPECT_NE(LogIn(letter), "");
    EXPECT_NE(LogIn(), "") << "the device's holds on";
    EXPECT_EQ(LogIn({letter.name, "zanzibar"}), "");
    EXPECT_EQ(Await(accounts.SignIn(letter)), Outcome::Done);
    EXPECT_EQ(accounts.UserId(), user);

    const std::string id = user.substr(1) + (user.back() == '0' ? "1" : "0");
    const json::object joined = Ask("POST", "/users", {{"objectId", id}, {"username", id}, {"password", "x"}});
    const std::string other = FromJson<std::string>(joined.at("sessionToken"));
    for (const std::string& name : {letter.name, device.name}) {
        Ask("POST", "/functions/link", {{"name", name}, {"secret", "mine"}}, other);
        EXPECT_GE(lastStatus, 400);
        Ask("PUT", "/users/" + id, {{"username", name}}, other);
        EXPECT_GE(lastStatus, 400);
        Ask("POST", "/users", {{"objectId", std::string(28, 'b')}, {"username", name}, {"password", "mine"}});
        EXPECT_GE(lastStatus, 400);
    }
    for (const std::string& as : {other, std::string()}) {
        Ask("GET", "/classes/Credential", nullptr, as);
        EXPECT_GE(lastStatus, 400);
        Ask("POST", "/loginAs", {{"userId", user}}, as);
        EXPECT_GE(lastStatus, 400);
    }
    Ask("POST", "/functions/link", {{"name", "a"}, {"secret", "b"}});
    EXPECT_GE(lastStatus, 400) << "for who is signed in alone";
    Ask("POST", "/functions/signIn", {{"name", {{"$ne", "a"}}}, {"secret", "b"}});
    EXPECT_GE(lastStatus, 400);

    EXPECT_EQ(Await(accounts.DeleteAccount()), Outcome::Done);
    EXPECT_EQ(LogIn(letter), "");
}

// By ./serve --delete, which the letter's reader calls.
TEST_F(CloudTest, WhoAskedForTheDeletionBeginsAnew) {
    game.Start();
    UserData::Get().currencyData.ticketsAmount.Set(79);
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId();
    LocalSettings::deleteAccountRequestSent.Set(true);
    const std::string command = fmt::format("{}/serve --data '{}' --delete {}", GameProcess::ResourceFolder().string(),
                                            std::getenv("QUENVEL_CLOUD_DATA"), user);
    EXPECT_EQ(std::system(command.c_str()), 0);
    EXPECT_EQ(LogIn(), "");
    game.RunFor(70);
    game.Restart();
    game.Start();
    game.RunFor(10);
    EXPECT_NE(CloudAccounts::Get().UserId(), user);
    EXPECT_NE(*UserData::Get().currencyData.ticketsAmount, 79);
    EXPECT_FALSE(GameServices::Get<CloudPlatformService>().IsProgressLost());
    EXPECT_NE(LogIn(), "");
}

// With what other services use to check such tokens.
TEST_F(CloudTest, AnybodyCanCheckWhoAPlayerIs) {
    game.Start();
    game.RunFor(10);
    const auto ask = [&] {
        Task<std::string> asking = CloudPlatformService::RefreshIdToken();
        while (!asking.IsDone()) game.RunFor(0.03);
        return asking.Take();
    };
    const auto isGood = [](const std::string& token) {
        const std::string check =
            fmt::format("node {}/tests/cloud/check_token.mjs {} {} {}", GameProcess::ResourceFolder().string(),
                        ServerAddress(), token, CloudAccounts::Get().UserId());
        return std::system(check.c_str()) == 0;
    };
    const std::string token = ask();
    EXPECT_TRUE(isGood(token));
    EXPECT_FALSE(isGood(token.substr(0, token.size() - 4) + "AAAA"));
    Ask("POST", "/functions/token", json::object());
    EXPECT_GE(lastStatus, 400) << "nobody gets one without an account";
}

// ./serve --values, while the game and the server run.
TEST_F(CloudTest, WhatIsTunedFromOutsideHoldsFromTheNextStart) {
    const auto set = [&](const std::string& text) {
        const std::filesystem::path file = game.folder / "it's new.json";
        WriteFile(file, text);
        return std::system(fmt::format("{}/serve --data '{}' --values \"{}\" 2> /dev/null",
                                       GameProcess::ResourceFolder().string(), std::getenv("QUENVEL_CLOUD_DATA"),
                                       file.string())
                               .c_str()) == 0;
    };
    const struct {
        std::string text;
        bool isTaken;
        std::string one, other;
    } cases[] = {
        {R"({"One": "a \"b\" 'c' \\ é", "Other": {"x": [1]}})", true, "a \"b\" 'c' \\ é", R"({"x":[1]})"},
        {R"({"One": "d", )", false, "a \"b\" 'c' \\ é", R"({"x":[1]})"},
        {"[1]", false, "a \"b\" 'c' \\ é", R"({"x":[1]})"},
        {R"({"Other": "2"})", true, "", "2"},
        {"{}", true, "", ""},
    };
    for (const auto& [text, isTaken, one, other] : cases) {
        EXPECT_EQ(set(text), isTaken) << text;
        game.Restart();
        game.Start();
        EXPECT_EQ(RemoteValues::Get().GetText("One"), one) << text;
        EXPECT_EQ(RemoteValues::Get().GetText("Other"), other) << text;
    }
}

TEST_F(CloudTest, NobodyGetsAtAnotherPlayerOrHoldsUpTheServer) {
    game.Start();
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId();
    const std::string other(28, 'a'), name = fmt::format("{}@device.invalid", user);
    const std::string id = user.substr(1) + "0";
    const json::object joined = Ask("POST", "/users", {{"objectId", id}, {"username", name}, {"password", "Zanzibar"}});
    const std::string token(joined.at("sessionToken").as_string());
    const json::object own{{"username", name}, {"password", "Zanzibar"}};
    json::object longLogin = own, removals, leases;
    longLogin["more"] = json::string(1'000'000, 'x');
    for (int i = 0; i < 2000; ++i) {
        removals[fmt::format("data.{:x}", i + 0xa000)] = {{"__op", "Delete"}};
        leases[fmt::format("payment{}", i)] = "phone";
    }
    const struct {
        const char* method;
        std::string path;
        json::value body;
    } attempts[] = {
        {"GET", "/classes/Player/" + user, nullptr},
        {"PUT", "/classes/Player/" + user, {{"data." + diamonds, "1"}}},
        {"DELETE", "/classes/Player/" + user, nullptr},
        {"GET", "/classes/Player", nullptr},
        {"POST", "/classes/Player", {{"objectId", other}}},
        {"GET", "/users", nullptr},
        {"GET", "/users/" + user, nullptr},
        {"PUT", "/users/" + user, {{"password", "x"}}},
        {"DELETE", "/users/" + user, nullptr},
        {"POST", "/classes/Anything", {{"a", 1}}},
        {"PUT", "/classes/Player/" + id, {{"anything", 1}}},
        {"PUT", "/config", {{"params", {{"EnableChats", "1"}}}}},
        {"GET", "/schemas", nullptr},
        {"GET", "/classes/token_keys", nullptr},
        {"POST", "/users", {{"objectId", "role:admin"}, {"username", "x" + id}, {"password", "x"}}},
        {"POST", "/files/a.txt", {{"a", 1}}},
        {"PUT", "/classes/Player/" + id, {{"objectId", other}}},
        {"PUT", "/classes/Player/" + id, {{"leases", leases}}},
        {"PUT", "/classes/Player/" + id, removals},
        {"POST", "/roles", {{"name", id}, {"ACL", {{"*", {{"read", true}}}}}}},
        {"GET", "/roles?where=%7B%22name%22%3A%7B%22%24regex%22%3A%22a%22%7D%7D", nullptr},
        {"POST", "/installations", {{"deviceType", "ios"}, {"installationId", id}, {"new" + id, "x"}}},
        {"GET", "/sessions", nullptr},
        {"POST", "/login", longLogin},
        // The limits on sign-ins know one address.
        {"POST", "/batch", {{"requests", {{{"method", "POST"}, {"path", "/parse/login"}, {"body", own}}}}}},
        {"POST", "/login?x", own},
        {"GET", "/login?username=" + name + "&password=Zanzibar", nullptr},
        {"GET", "/verifyPassword?username=" + name + "&password=Zanzibar", nullptr},
        {"POST", "/functions/%74oken", json::object()},
    };
    for (const auto& [method, path, body] : attempts)
        for (const std::string& as : {token, std::string()}) {
            Ask(method, path, body, as);
            EXPECT_GE(lastStatus, 400) << method << " " << path << (as.empty() ? " as nobody" : " as another");
        }
    Ask("GET", "/classes/Player/" + id, nullptr, token);
    EXPECT_EQ(lastStatus, 200) << "one's own";
    HttpRequest named{.url = ServerAddress() + "/classes/Player/" + id, .method = "PUT"};
    named.headers = {{"Content-Type", "application/json"}};
    named.body = ToJson(json::object{{"_ApplicationId", "quenvel"}, {"_SessionToken", token}});
    EXPECT_GE(Await(Http::Get().Send(std::move(named))).status, 400) << "who asks has a short name, in a header";
}

TEST_F(CloudTest, WhatTheServerNeverTakesStaysOnThePhoneAndHoldsNothingUp) {
    game.Start();
    game.RunFor(10);
    const CloudNode data = CloudPlatformService::Player().Child("userdata");
    data.Child("long").Write(json::string(1'000'000, 'x'));
    UserData::Get().currencyData.ticketsAmount.Set(80);
    game.RunFor(10);
    EXPECT_EQ(OnServer("userdata/long/"), "none");
    EXPECT_EQ(OnServer(tickets), "80");

    for (int i = 0; i < 25; ++i) {  // more than a player may have there
        std::string noise(190'000, ' ');
        for (char& letter : noise) letter = static_cast<char>('0' + std::rand() % 75);
        data.Child(fmt::format("noise{}", i)).Write(json::string(noise));
    }
    game.RunFor(1);
    UserData::Get().currencyData.ticketsAmount.Set(81);
    game.RunFor(900);
    EXPECT_EQ(OnServer(tickets), "81");
    EXPECT_NE(OnServer("userdata/noise0/"), "none");
    WriteElsewhere(diamonds, "7");
    game.RunFor(70);
    EXPECT_EQ(*UserData::Get().currencyData.diamondsAmount, 7);
    EXPECT_TRUE(data.Child("long").Read().Take());
    EXPECT_TRUE(data.Child("noise24").Read().Take());
    const std::string place = "/classes/Player/" + CloudAccounts::Get().UserId(), token = LogIn();
    Ask("PUT", place, {{"order", {{"__op", "Delete"}}}}, token);  // what is missing takes no room
    Ask("PUT", place, {{"data.x/", json::string(1'000'000, 'x')}}, token);
    EXPECT_GE(lastStatus, 400);
}

TEST_F(CloudTest, TheLeaderboardHoldsRealPlayersWithoutTheirNames) {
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
