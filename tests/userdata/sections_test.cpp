#include <gmock/gmock.h>

#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/time/game_time_service.h"
#include "platform/cloud_sync.h"
#include "tests/userdata/player_test.h"
#include "userdata/books/books_save_data.h"
#include "userdata/cloud/merge_rules.h"
#include "userdata/events.h"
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
#include "userdata/stored_details.h"

namespace Quenvel {
namespace {

using testing::ElementsAre;

class SectionsTest : public PlayerTest, protected Owner {
  protected:
    SectionsTest() {
        EXPECT_TRUE(Start());
        SetNow(DateTime(2026, 3, 15, 12));
    }
    void SetNow(DateTime now) { process->loop.SetNow(now); }
    template <class Event>
    void Count(int& count) {
        EventsManager::Get().Subscribe<Event>(this, [&count](const Event&) { ++count; });
    }
};

// --- Currency --------------------------------------------------------------------------------------------------------

TEST_F(SectionsTest, SpendingIsAllOrNothing) {
    struct Case {
        const char* what;
        Currency currency;
        int balance, price;
        std::string kind;
        bool isUnlimited;
        bool isPaid;
        int left, total, inReading;
    };
    const Case cases[] = {
        {"exact", Currency::Diamonds, 12, 12, "", false, true, 0, 12, 12},
        {"one short", Currency::Diamonds, 11, 12, "", false, false, 11, 0, 0},
        {"negative", Currency::Diamonds, 5, -1, "", false, false, 5, 0, 0},
        {"chat", Currency::Diamonds, 5, 2, "chat", false, true, 3, 2, 0},
        {"unlimited buys no diamonds", Currency::Diamonds, 0, 1, "", true, false, 0, 0, 0},
        {"exact", Currency::Tickets, 1, 1, "", false, true, 0, 1, 0},
        {"one short", Currency::Tickets, 0, 1, "", false, false, 0, 0, 0},
        {"negative", Currency::Tickets, 5, -1, "", false, false, 5, 0, 0},
        {"unlimited", Currency::Tickets, 0, 1, "", true, true, 0, 0, 0},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(fmt::format("{} {}", test.currency == Currency::Diamonds ? "diamonds" : "tickets", test.what));
        CurrencyData& data = Data().currencyData;
        const bool diamonds = test.currency == Currency::Diamonds;
        Followed<int>& balance = diamonds ? data.diamondsAmount : data.ticketsAmount;
        Stored<int>& total = diamonds ? data.diamondsSpentAmount : data.ticketsSpentCount;
        balance.Set(test.balance);
        total.Set(0);
        Data().progressionData.spentDiamonds.Set(0);
        Data().readerData.isTempUnlimitedReader.Set(test.isUnlimited);
        const SpendingReason reason{.kind = test.kind};
        EXPECT_EQ(diamonds ? data.TrySpendDiamonds(test.price, reason) : data.TrySpendTickets(test.price, reason),
                  test.isPaid);
        Step(2);
        EXPECT_EQ(balance, test.left);
        EXPECT_EQ(total, test.total);
        EXPECT_EQ(Data().progressionData.spentDiamonds, test.inReading);
    }
}

TEST_F(SectionsTest, TwoQuickPaymentsLeaveTheRightBalance) {
    Data().currencyData.AddDiamonds(100);
    std::vector<int> shown;
    Data().currencyData.DiamondsAmountChanged.Connect(this, [&](int amount) { shown.push_back(amount); });
    EXPECT_TRUE(Data().currencyData.TrySpendDiamonds(10, {}));
    EXPECT_TRUE(Data().currencyData.TrySpendDiamonds(10, {}));
    EXPECT_THAT(shown, ElementsAre());
    Step(3);
    EXPECT_EQ(Data().currencyData.diamondsAmount, 80);
    EXPECT_THAT(shown, ElementsAre(80));
}

TEST_F(SectionsTest, OnlyMissingDiamondsPublishAnEvent) {
    int offers = 0;
    Count<DiamondsMissingEvent>(offers);
    EXPECT_FALSE(Data().currencyData.TrySpendDiamonds(1, {}));
    EXPECT_FALSE(Data().currencyData.TrySpendTickets(1, {}));
    EXPECT_EQ(offers, 1);
}

TEST_F(SectionsTest, TicketsThatAFreeReaderReceivesAreCounted) {
    Data().currencyData.AddTickets(2);
    Data().readerData.isFreeUnlimitedReader.Set(true);
    Data().currencyData.AddTickets(3);
    EXPECT_EQ(Data().readerData.freeTicketsEarned, 3);
    EXPECT_EQ(Data().currencyData.ticketsAmount, 5);
}

// Both devices were offline. One has paid for an answer, the other one has read further after the free answer.
TEST_F(SectionsTest, PaidAnswersInAChatAreKeptWhenTwoDevicesAreMerged) {
    using Messages = std::vector<ChatMessageData>;
    CloudSync sync{nullptr};
    SetMergeRules(sync);
    const auto merge = [&](const Messages& local, const Messages& remote) {
        const auto write = [](const Messages& messages) {
            return AsJsonText::Write(std::vector<ChatsSavedData>{{.Id = "mia", .ChatsMessagesData = messages}});
        };
        const json::value merged = sync.rules.functions.at("/ChatsHistory/")(write(local), write(remote));
        return ReadStored<std::vector<ChatsSavedData>>(merged, "chats")->front().ChatsMessagesData;
    };
    const auto ids = [](const Messages& messages) {
        std::string text;
        for (const ChatMessageData& message : messages) text += fmt::format("{}{} ", message.Id, message.ChoiceId);
        return text;
    };
    const ChatMessageData question{1, 1}, paid{2, 1, "a", 15}, thanks{3, 1}, free{2, 1, "b"}, next{4, 1}, last{5, 1};
    const Messages bought{question, paid, thanks}, longer{question, free, next, last};
    const Messages merged = merge(bought, longer);
    EXPECT_EQ(ids(merged), "1 2a 3 2b 4 5 ");
    EXPECT_EQ(ids(merge(longer, bought)), ids(merged));
    EXPECT_EQ(ids(merge(merged, longer)), ids(merged));
    EXPECT_EQ(ids(merge({question, free, next, last, {6, 1}}, merged)), "1 2a 3 2b 4 5 6 ");
    EXPECT_EQ(ids(merge({question, {2, 1, "c"}, thanks}, longer)), ids(longer)) << "nothing was paid for";
    const Messages secondChapter{question, {2, 1, "c"}, {1, 2}};
    EXPECT_EQ(ids(merge(longer, secondChapter)), ids(secondChapter)) << "a later chapter, with fewer messages";
    EXPECT_EQ(ids(merge({question, paid, thanks, next, {6, 1, "a", 15}}, {question, free, next, last, {7, 1}, {8, 1}})),
              "1 2a 3 2b 4 6a 5 7 8 ")
        << "each message follows the one before it";
}

TEST_F(SectionsTest, PaidWakeUpInAChatIsKeptWhenTwoDevicesAreMerged) {
    CloudSync sync{nullptr};
    SetMergeRules(sync);
    const std::string awake = DateTime().ToText(), asleep = DateTime(2026, 3, 15, 13).ToText();
    const auto merge = [&](const std::string& local, const std::string& remote, int messages) {
        const auto write = [](const std::string& sleep, int count) {
            std::vector<ChatMessageData> read(static_cast<std::size_t>(count), {1, 1});
            return AsJsonText::Write(
                std::vector<ChatsSavedData>{{.Id = "mia", .CurrentSleep = sleep, .ChatsMessagesData = read}});
        };
        const json::value merged = sync.rules.functions.at("/ChatsHistory/")(write(local, 2), write(remote, messages));
        return ReadStored<std::vector<ChatsSavedData>>(merged, "chats")->front().CurrentSleep;
    };
    EXPECT_EQ(merge(asleep, awake, 2), awake);
    EXPECT_EQ(merge(awake, asleep, 2), awake);
    EXPECT_EQ(merge(asleep, "", 2), asleep);
    EXPECT_EQ(merge(asleep, awake, 1), asleep) << "an earlier sleep";
}

// A misspelt path would silently merge the value like any other.
TEST_F(SectionsTest, MergeRulesNameStoredValues) {
    CloudSync sync{nullptr};
    SetMergeRules(sync);
    using enum EmotionsType;
    for (const EmotionsType emotion : {NAUGHTY, HOT, ROMANTIC, WEALTHY})
        Data().offerData.AddMotivationPoints(emotion, 1);
    Data().Save();
    const json::value saved = Read(CloudPlatformService::Player());
    std::vector<std::string> paths, unknown;
    for (const auto& [path, sum] : sync.rules.sums) paths.insert(paths.end(), {path, sum.period});
    for (const auto& [path, period] : sync.rules.periods) paths.insert(paths.end(), {path, period});
    for (const std::string& path : paths) {
        boost::system::error_code error;
        if (!path.empty() && !saved.find_pointer("/" + path.substr(0, path.size() - 1), error)) unknown.push_back(path);
    }
    EXPECT_THAT(unknown, testing::IsEmpty());
}

// --- Calendar --------------------------------------------------------------------------------------------------------

TEST_F(SectionsTest, LoginStreakCountsConsecutiveDays) {
    struct Case {
        DateTime login;
        int streak, longest;
    };
    for (const Case& test : {Case{{2026, 2, 28, 23}, 1, 1}, Case{{2026, 3, 1, 1}, 2, 2},
                             Case{{2026, 2, 28, 20}, 2, 2},  // after a flight to the west
                             Case{{2026, 3, 1, 9}, 2, 2}, Case{{2026, 3, 2, 23}, 3, 3}, Case{{2026, 3, 4, 1}, 1, 3},
                             Case{{2026, 3, 20, 1}, 1, 3}, Case{{2026, 3, 5, 1}, 2, 3},  // the clock was ahead
                             Case{{1970, 1, 1, 1}, 1, 3}, Case{{2026, 3, 5, 9}, 2, 3}, Case{{2026, 3, 6, 1}, 3, 3}}) {
        Data().retentionData.UpdateLoginStreak(test.login);
        EXPECT_EQ(Data().retentionData.currentConsequentlyDaysStreak, test.streak) << test.login.ToText();
        EXPECT_EQ(Data().retentionData.maximumConsequentlyDaysStreak, test.longest);
    }
}

TEST_F(SectionsTest, SessionsInDayAreResetOnANewDate) {
    RetentionData& data = Data().retentionData;
    data.SetLastStartUpTime(DateTime(2026, 3, 5));
    data.RegisterNewSession();
    data.SetLastStartUpTime(DateTime(2026, 3, 5, 23));
    EXPECT_EQ(data.sessionsInDay, 1);
    data.SetLastStartUpTime(DateTime(2026, 4, 5));  // the same day of another month
    EXPECT_EQ(data.sessionsInDay, 0);
    EXPECT_EQ(data.sessionCount, 1);
}

TEST_F(SectionsTest, LengthsOfTheFirstSessionsAreRecorded) {
    RetentionData& data = Data().retentionData;
    data.RecordSessionLength(10);  // before the first session was counted
    data.RecordSessionLength(20);
    data.sessionCount.Set(3);
    data.RecordSessionLength(30);
    EXPECT_THAT(*data.sessionLengthInSeconds, ElementsAre(20, 30));
    data.RecordSessionLength(40);
    data.sessionCount.Set(6);
    data.RecordSessionLength(50);
    EXPECT_THAT(*data.sessionLengthInSeconds, ElementsAre(20, 30, 40));
}

TEST_F(SectionsTest, SpinsPerDayDependOnTheSegment) {
    struct Case {
        PaySegment segment;
        std::vector<int> hours;
    };
    for (const Case& test : {Case{PaySegment::LowNP, {2, 2, 24}}, Case{PaySegment::HighNP, {2, 2, 2, 2, 24}},
                             Case{PaySegment::Payer, {24, 24}}}) {
        DailySpinData& spins = Data().dailySpinData;
        Data().ForceSegment(test.segment);
        spins.todaySpined.Set(0);
        for (const int hours : test.hours) {
            spins.RegisterSpin();
            EXPECT_EQ(spins.SecondsUntilNextSpin(), hours * 3600) << GetDescription(test.segment);
            EXPECT_FALSE(spins.TryMakeSpinAvailable());
        }
    }
}

TEST_F(SectionsTest, CheckinCountsOnlyInItsOwnMonth) {
    using enum MonthlyCheckinDayState;
    CommonData& data = Data().commonData;
    const auto state = [&](int day) { return data.StateOfCheckinDay(day); };
    data.RefreshMonthlyCheckin();
    EXPECT_EQ(state(14), Missed);
    EXPECT_EQ(state(15), Active);
    EXPECT_EQ(state(16), Future);
    data.CollectMonthlyCheckinDay(15);
    SetNow(DateTime(2026, 3, 16));
    data.RefreshMonthlyCheckin();
    EXPECT_EQ(state(15), Activated);  // although day 1 was missed
    EXPECT_EQ(data.CountCheckedMonthlyDays(), 1);
    SetNow(DateTime(2026, 4, 15));
    data.RefreshMonthlyCheckin();
    EXPECT_EQ(state(15), Active);  // a new month: it can be collected again
    EXPECT_EQ(data.CountCheckedMonthlyDays(), 0);
    data.CollectMonthlyCheckinDay(14);
    SetNow(DateTime(2026, 3, 14));  // the clock was a month ahead: collected days stay collected
    data.RefreshMonthlyCheckin();
    EXPECT_EQ(state(15), Activated);
    EXPECT_EQ(state(14), Activated);
    for (const DateTime& then : {DateTime(2025, 3, 14), DateTime(2028, 1, 1), DateTime(2026, 3, 14)}) {
        SetNow(then);
        data.RefreshMonthlyCheckin();
    }
    EXPECT_EQ(data.CountCheckedMonthlyDays(), 2);
    SetNow(DateTime(2026, 5, 14));
    data.RefreshMonthlyCheckin();
    EXPECT_EQ(state(14), Active);
    SetNow(DateTime(2027, 4, 16));
    data.CollectMonthlyCheckinDay(15);
    data.CollectMonthlyCheckinDay(32);
    data.RefreshMonthlyCheckin();
    EXPECT_EQ(state(15), Activated);
}

// --- Smaller rules ---------------------------------------------------------------------------------------------------

TEST_F(SectionsTest, EveryThirdChapterEarnsAUnit) {
    ReaderData& data = Data().readerData;
    for (int i = 0; i < 3; ++i) data.IncrementReadChapters(true);
    data.IncrementReadChapters(false);
    EXPECT_EQ(data.numberOfReadChapters, 4);
    EXPECT_EQ(data.countAvailableFR, 1);
    EXPECT_EQ(data.numberOfReadChaptersForNextFR, 0);
    data.WriteReadChaptersCountMinusOne();
    EXPECT_EQ(data.numberOfReadChapters, 4);
    EXPECT_EQ(Read(Node("readerData").Child("NumberOfReadChapters")), json::value(3));
}

TEST_F(SectionsTest, OnlyALargerPurchaseIsReported) {
    int reported = 0;
    Count<LargestPurchaseEvent>(reported);
    Data().purchasingData.RegisterPurchase(4.99f);
    Data().purchasingData.RegisterPurchase(1.99f);
    EXPECT_EQ(reported, 1);
    EXPECT_FLOAT_EQ(Data().purchasingData.totalPurchasesSum, 6.98f);
    EXPECT_EQ(Data().purchasingData.madePurchaseTotalCount, 2);
}

TEST_F(SectionsTest, FirstTrialDateChangesOnlyIfForced) {
    PremiumData& data = Data().premiumData;
    const DateTime first(2026, 3, 1), later(2026, 3, 2);
    data.SetTrialSubscriptionFirstShownDate(first, false);
    data.SetTrialSubscriptionFirstShownDate(later, false);
    EXPECT_EQ(data.trialSubscriptionFirstShownDate, first.PlusSeconds(1));
    data.SetTrialSubscriptionFirstShownDate(later, true);
    EXPECT_EQ(data.trialSubscriptionFirstShownDate, later.PlusSeconds(1));
}

TEST_F(SectionsTest, OnboardingChallengesEndOnce) {
    int announced = 0;
    Count<ChallengesActivatedEvent>(announced);
    Data().newChallengesData.challengesStartedDate.Set(DateTime(2026, 3, 1));
    EXPECT_TRUE(Data().newChallengesData.TryMarkFirstActivation());
    EXPECT_FALSE(Data().newChallengesData.TryMarkFirstActivation());
    EXPECT_EQ(announced, 1);
    EXPECT_EQ(Data().newChallengesData.challengesStartedDate, DateTime());
}

TEST_F(SectionsTest, EachBookGivesAChallengeOnePoint) {
    NewChallenge challenge{.Type = ChallengeType::ReadChapterInBooks, .TargetPointsCount = 2, .TargetChaptersCount = 2};
    std::vector<bool> points;
    for (const char* const book : {"a", "a", "a", "b", "b"}) points.push_back(challenge.TryAddChapter(book));
    EXPECT_THAT(points, ElementsAre(false, true, false, false, true));
    EXPECT_TRUE(challenge.CanCollectReward());
    EXPECT_TRUE(NewChallenge{.TargetPointsCount = 1}.TryAddChapter("a")) << "without a number the first chapter counts";
}

TEST_F(SectionsTest, FirstActivePassOpensTheBook) {
    BookPassSaves& data = Data().bookPassData;
    const DateTime now = GameTimeService::Now();
    data.passes.push_back([=](const std::string& book) { return book == "a" ? now.PlusDays(-1) : DateTime(); });
    data.passes.push_back([=](const std::string& book) { return book == "a" ? now.PlusDays(2) : DateTime(); });
    data.selectedBooks.Edit()["old"] = now.PlusSeconds(-24 * 3600 + 60);
    data.selectedBooks.Edit()["older"] = now.PlusDays(-1);
    EXPECT_EQ(data.GetExpireTime("a"), now.PlusDays(2));
    for (const auto& [book, isOpen] :
         std::map<std::string, bool>{{"a", true}, {"b", false}, {"", false}, {"old", true}, {"older", false}})
        EXPECT_EQ(data.IsBookInPass(book), isOpen) << book;
}

TEST_F(SectionsTest, ChatSleepsUntilItsWakeTimeAndAfterItsEnd) {
    ChatsSavedData& chat = Data().chatsData.GetChatDataById("mia");
    const auto isSleeping = [&] { return Finish(Data().chatsData.IsChatSleeping("mia")); };
    EXPECT_FALSE(isSleeping());
    for (const bool hasEnded : {false, true}) {
        Data().chatsData.hasChatEnded = [=](std::string) -> Task<bool> { co_return hasEnded; };
        for (const auto& [wakeTime, sleeps] :
             std::map<std::string, bool>{{"", hasEnded},
                                         {GameTimeService::Now().PlusSeconds(60).ToText(), true},
                                         {GameTimeService::Now().PlusSeconds(-60).ToText(), hasEnded},
                                         {"tomorrow", hasEnded}}) {
            chat.CurrentSleep = wakeTime;
            EXPECT_EQ(isSleeping(), sleeps) << wakeTime;
        }
    }
}

// --- Books -----------------------------------------------------------------------------------------------------------

TEST_F(SectionsTest, PositionOnTheDeviceReachesTheDatabase) {
    BookSaveData& book = Data().booksSaves.SaveOf("rainy_street");
    EXPECT_FALSE(book.HasProgress());
    EXPECT_EQ(book.CurrentProgress(), "start");
    book.SetCurrentProgress("showDialog12", true);
    book.SetCurrentProgressPercent(0.5f, true);
    EXPECT_TRUE(book.HasProgress());
    EXPECT_TRUE(Read(Node("booksSaves")).is_null());
    Step();
    book.lastPaidChapterIndex.Set(2);
    ASSERT_TRUE(Restart());
    EXPECT_EQ(Data().booksSaves.SaveOf("rainy_street").CurrentProgress(), "showDialog12");
    ASSERT_TRUE(Reinstall());
    EXPECT_EQ(Data().booksSaves.SaveOf("rainy_street").CurrentProgress(), "showDialog12");
    EXPECT_EQ(Data().booksSaves.SaveOf("rainy_street").CurrentProgressPercent(), 0.5f);
}

// The device's settings and the database reach the disk one after the other, so a kill may leave one of them older.
TEST_F(SectionsTest, PositionMatchesThePaymentsAfterAKill) {
    const auto keep = [this](const char* moment) {
        Close();
        for (const char* const part : {"device", "cloud"})
            std::filesystem::copy(folder / part, folder / moment / part, std::filesystem::copy_options::recursive);
        process.emplace(folder);
        EXPECT_TRUE(Start());
    };
    const auto restore = [this](const char* moment, const char* part) {
        std::filesystem::remove_all(folder / part);
        std::filesystem::copy(folder / moment / part, folder / part, std::filesystem::copy_options::recursive);
    };
    const auto book = []() -> BookSaveData& { return Data().booksSaves.SaveOf("rainy_street"); };
    std::filesystem::create_directories(folder / "before");
    std::filesystem::create_directories(folder / "after");
    Data().currencyData.diamondsAmount.Set(20);
    book().SetCurrentProgress("showDialog2", false);
    book().SetCurrentProgress("showDialog8", true);
    keep("before");
    EXPECT_TRUE(Data().currencyData.TrySpendDiamonds(15, {}));
    book().SaveProgress();
    book().SetCurrentProgress("showDialog9", true);
    keep("after");

    struct Case {
        const char *device, *cloud, *position;
        int diamonds;
    };
    for (const Case& test : {Case{"after", "before", "showDialog8", 20}, Case{"before", "after", "showDialog8", 5},
                             Case{"after", "after", "showDialog9", 5}}) {
        Close();
        restore(test.device, "device");
        restore(test.cloud, "cloud");
        ASSERT_TRUE(Restart());
        EXPECT_EQ(book().CurrentProgress(), test.position);
        EXPECT_EQ(Data().currencyData.diamondsAmount, test.diamonds);
    }
}

TEST_F(SectionsTest, PositionIsKeptAfterTheDatabaseWasRestored) {
    const auto book = []() -> BookSaveData& { return Data().booksSaves.SaveOf("rainy_street"); };
    for (int i = 0; i < 9; ++i) book().SaveProgress();
    Node("booksSaves").Child("saves").Child("rainy_street").Child("SavePoints").Write(2);
    ASSERT_TRUE(Restart());
    book().SetCurrentProgress("showDialog40", true);
    ASSERT_TRUE(Restart());
    EXPECT_EQ(book().CurrentProgress(), "showDialog40");
}

TEST_F(SectionsTest, PositionOnTheDeviceBelongsToOneChapterAndPlayer) {
    const auto book = []() -> BookSaveData& { return Data().booksSaves.SaveOf("rainy_street"); };
    book().SetCurrentProgress("showDialog12", true);
    ASSERT_TRUE(Finish(CloudAccounts::Get().SignInAnonymously()) == CloudAccounts::Outcome::Done);
    CloudPlatformService::Player().Child("name").Write("Somebody else");
    ASSERT_TRUE(Restart());
    EXPECT_EQ(book().CurrentProgress(), "start");

    book().SetCurrentProgress("showDialog40", true);
    const std::string kept = folder / "kept";
    Close();
    std::filesystem::copy(folder / "device", kept);
    ASSERT_TRUE(Restart());
    book().SetCurrentProgress("start", false);  // as if another device had continued with the next chapter
    book().currentChapterProgress.Set(1);
    Close();
    std::filesystem::remove_all(folder / "device");
    std::filesystem::copy(kept, folder / "device");
    ASSERT_TRUE(Restart());
    EXPECT_EQ(book().CurrentProgress(), "start");
}

// Both devices have reached the same number of save points in the same chapter, and the other one has read further.
TEST_F(SectionsTest, PositionFromAnotherDeviceIsNotReplacedByTheOneOnThisDevice) {
    const auto book = []() -> BookSaveData& { return Data().booksSaves.SaveOf("rainy_street"); };
    book().SetCurrentProgress("showDialog8", false);
    book().SetCurrentProgress("showDialog9", true);
    Node("booksSaves").Child("saves").Child("rainy_street").Child("CurrentProgress").Write("showDialog40");
    ASSERT_TRUE(Restart());
    EXPECT_EQ(book().CurrentProgress(), "showDialog40");
}

TEST_F(SectionsTest, RestartedChaptersCanBeMarkedAndReset) {
    BookSaveData& book = Data().booksSaves.SaveOf("rainy_street");
    Step();
    book.MarkChapterRestarted(3);
    EXPECT_FALSE(book.WasChapterRestarted(3));  // changes only once the database reports it
    Step();
    EXPECT_TRUE(book.WasChapterRestarted(3));
    EXPECT_TRUE(book.WasChapterRestarted(35));
    book.ResetRestartedChaptersInfo();
    book.MarkChapterRestarted(0);
    Step();
    EXPECT_EQ(book.restartedChaptersInfo, 1);

    book.RegisterPaidChoiceShown(0);
    book.RegisterPaidChoiceShown(1);
    EXPECT_EQ(book.paidChoicesShown, 2);
    EXPECT_THAT(*book.chapterTotalPaidDialods, ElementsAre(std::pair(1, 1)));
}

TEST_F(SectionsTest, LooksCanBeRestoredRepeatedly) {
    BookSaveData& book = Data().booksSaves.SaveOf("rainy_street");
    book.heroSavedDatas.Put("mia", {.ClothesName = "coat"});
    book.SaveHeroesAtChapterStart();
    for (int i = 0; i < 2; ++i) {
        book.heroSavedDatas.Put("mia", {.ClothesName = "dress"});
        book.heroSavedDatas.Put("otto", {});
        book.RestoreHeroesFromChapterStart();
        EXPECT_EQ(book.heroSavedDatas.Find("mia")->ClothesName, "coat");
        EXPECT_EQ(book.heroSavedDatas.Find("otto"), nullptr);
    }
}

TEST_F(SectionsTest, ConsequencesAndLovePointsAreKeptByChapter) {
    std::vector<int> positions;
    EventsManager::Get().Subscribe<RemAddedEvent>(this,
                                                  [&](const RemAddedEvent& e) { positions.push_back(e.position); });
    BookSaveData& book = Data().booksSaves.SaveOf("rainy_street");
    book.AddRemData("letter");
    book.SetCurrentProgress("showDialog12", true);
    book.AddRemData("key");
    book.AddRemData("letter");
    book.currentChapterProgress.Set(1);
    book.AddRemData("letter");
    EXPECT_THAT(positions, ElementsAre(0, 12, 12, 12));
    book.RemoveRemData("letter", 0);
    EXPECT_EQ(book.remDatas->size(), 2u);
    book.RemoveChapterRemDatas(1);
    EXPECT_EQ(book.remDatas->begin()->second.Rem, "key");

    book.AddLovePoints("Mia / May", 0, 2);
    book.AddLovePoints("Mia / May", 0, -3);
    book.AddLovePoints("Mia / May", 1, 5);
    EXPECT_EQ(book.lovePointDatas.Find("Mia / May")->Point, 4);
    EXPECT_EQ(book.lovePointDatas.Find("Mia / May")->Data.size(), 2u);
    EXPECT_EQ((LovePointSaves{"Otto", {{0, 2}, {1, 3}}}.Total()), 5) << "without a stored total";
}

TEST_F(SectionsTest, BoughtAnswersAreFoundAgain) {
    BookSaveData& book = Data().booksSaves.SaveOf("rainy_street");
    book.AddPaidChoiceData(0, "start", PaidChoiceKind::Dialog, "a/1");
    book.AddPaidChoiceData(0, "start", PaidChoiceKind::Dialog, "a/1");
    EXPECT_EQ(book.paidChoiseDatas->begin()->first, "0_showDialog-1_Dialog_a/1");
    EXPECT_EQ(book.paidChoiseDatas->size(), 1u);
    EXPECT_EQ(BookSaveData::PaidChoiceKey(2, 12, std::nullopt, "b"), "2_showDialog12_b");

    book.paidChoiseData2.Set({{0, {{1, {2}}, {3, {0}}}}});  // with gaps, as in older saves
    EXPECT_TRUE(BookProgressCounter::IsPaidChoiceBought(book, 2));
    BookProgressCounter::RecordPaidChoice(book, 4);
    EXPECT_EQ(book.currentPaidChoiceIndex, 1);
    EXPECT_TRUE(BookProgressCounter::IsPaidChoiceBought(book, 0));
    EXPECT_FALSE(BookProgressCounter::IsPaidChoiceBought(book, 4));
    EXPECT_EQ(Read(Node("booksSaves").Child("saves").Child("rainy_street").Child("PaidChoiseData2")),
              json::value(R"({"0":{"0":[2,4],"1":[0]}})"));
}

}  // namespace
}  // namespace Quenvel
