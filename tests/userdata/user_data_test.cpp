#include "userdata/user_data.h"

#include <gmock/gmock.h>
#include <sys/wait.h>

#include "engine/storage/database.h"
#include "engine/storage/files.h"
#include "source_folder.h"
#include "tests/userdata/player_test.h"
#include "userdata/books/books_save_data.h"
#include "userdata/local_settings.h"
#include "userdata/sections/ads_data.h"
#include "userdata/sections/book_pass_data.h"
#include "userdata/sections/challenges_data.h"
#include "userdata/sections/chats_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/sections/shop_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/stored_details.h"

namespace Quenvel {
namespace {

using Outcome = CloudAccounts::Outcome;

// Expects every member of `expected` in `actual`, which may have more members.
void ExpectSame(const json::value& expected, const json::value& actual, const std::string& place = "") {
    if (!expected.is_object() || !actual.is_object()) {
        EXPECT_EQ(ToJson(expected), ToJson(actual)) << place;
        return;
    }
    for (const auto& [key, value] : expected.get_object()) {
        const json::value* const other = actual.get_object().if_contains(key);
        ExpectSame(value, other ? *other : "missing", place + "/" + std::string(key));
    }
}

class UserDataTest : public PlayerTest {
  protected:
    // All data in memory, in the form in which it is stored.
    json::value Snapshot() {
        const CloudNode place = CloudTree::Get().Root().Child("snapshot");
        Data().Bind(place);
        Data().Save();
        Data().Bind(CloudPlatformService::Player());
        const json::value snapshot = Read(place);
        place.Remove();
        return snapshot;
    }
};

TEST_F(UserDataTest, NewPlayerHasEmptyData) {
    ASSERT_TRUE(Start());
    EXPECT_EQ(Data().currencyData.diamondsAmount, 0);
    EXPECT_EQ(Data().booksSaves.Find("rainy_street"), nullptr);
    EXPECT_EQ(Read(CloudPlatformService::Player()), (json::value{{"userGuid", *Data().userGuid}}));
    EXPECT_EQ(Data().userGuid->size(), 36u);
}

TEST_F(UserDataTest, DeviceSettingsAreStoredAsText) {
    DeviceSettings& device = DeviceSettings::Get();
    LocalSettings::fastDialogsSkip.Set(true);
    EXPECT_EQ(device.GetText("FastDialogsSkip"), "True");
    LocalSettings::rewardAdRevenue.Set(0.25);
    EXPECT_EQ(device.GetText("reward_ad_revenue"), "0.25");
    EXPECT_EQ(LocalSettings::rewardAdRevenue.Get(), 0.25);

    device.Set("linked_user", 1);  // earlier versions stored numbers
    device.Set("interstitial_ad_revenue", 0.5);
    device.Set("UseModernConfigsWindow", "perhaps");
    EXPECT_TRUE(LocalSettings::linkedUser.Get());
    EXPECT_EQ(LocalSettings::interstitialAdRevenue.Get(), 0.5);
    EXPECT_TRUE(LocalSettings::useModernConfigsWindow.Get());
}

// The file has data in every node that a player can have.
TEST_F(UserDataTest, EveryValueIsReadAndWrittenInItsNode) {
    const json::value all = ParseJson(*ReadFile(QUENVEL_SOURCE_DIR "/tests/userdata/whole_player.json"));
    const CloudNode place = CloudTree::Get().Root().Child("copy");
    UserData data;
    data.Load(all);
    data.Bind(place);
    data.Save();
    ExpectSame(all, Read(place));
}

TEST_F(UserDataTest, ChangesInEverySectionSurviveARestartAndAReinstall) {
    ASSERT_TRUE(Start());
    process->loop.SetNow(DateTime(2026, 3, 5, 14, 7, 9));
    UserData& data = Data();
    data.installationIds.AddIfMissing("device");
    data.ForceSegment(PaySegment::HighNP);
    data.currencyData.AddDiamonds(100);
    EXPECT_TRUE(data.currencyData.TrySpendDiamonds(30, {}));
    data.commonData.RefreshMonthlyCheckin();
    data.commonData.CollectMonthlyCheckinDay(5);
    data.commonData.AddScheduledNotification({.ID = "d7"});
    data.premiumData.SetIsSubscriber(true);
    data.premiumData.vip2TiersDataHub.benefits.Set(Vip2TiersBenefits{.ChoicesPerDay = 5});
    data.purchasingData.SetMadePurchase(true, "ShopWindow");
    data.purchasingData.RegisterPurchase(4.99f);
    data.onboardingData.selectedGenres.Set({"romance"});
    data.readerData.AddFinishedBook("rainy_street");
    data.adsData.totalAdsShown.Add(1);
    data.retentionData.RegisterNewSession();
    data.retentionData.RecordSessionLength(30);
    data.retentionData.UpdateLoginStreak(DateTime(2026, 3, 5));
    data.rateData.SetGaveRate(true);
    data.dailySpinData.RegisterSpin();
    data.progressionData.currentID.Set("rainy_street|1");
    data.offerData.AddMotivationPoints(EmotionsType::ROMANTIC, 7);
    data.offerData.IncrementAnalyticsOfferShown("shop");
    data.sevenDayData.AdvanceDay();
    data.shopData.shopDatas.Put(ShopPackKind::BossyPack, {2});
    data.newChallengesData.challengesV2Data.daily.SetChallenges({{ChallengeType::ReadChapterInBooks, 2}, {}});
    data.configsSaveData.updatableConfigsSaves.Put("chats", {{"savedValue", "1"}});
    data.choicePriceServiceData.requiredChapterStarted.Set(true);
    data.achievementsSavesData.completeBooksCollectedMilestones.AddIfMissing(0);
    data.bookPassV7SaveData.lastBookPassBookId.Set("rainy_street");
    data.bookPassV8SaveData.ActivateBookPassForBookId("rainy_street", DateTime(2026, 4, 1));
    data.bookPassData.lastShownBook.Set("rainy_street");
    data.contentReleaseUserData.contentReleaseStartDay.Set(DateTime(2026, 3, 1));
    data.chatsData.AddMessage("mia", 100, 1, 0, "", "");
    BookSaveData& book = data.booksSaves.SaveOf("rainy_street");
    book.SetCurrentProgress("showDialog12", false);
    book.AddRemData("kept_letter");
    book.AddLovePoints("Mia", 0, 3);
    Node("dailyTaskLootBoxData").Child("DailyTaskLootBox").Child("LootBox").Write(R"({"progress":3,"isCollect":1})");
    Step();

    const json::value before = Snapshot();
    ASSERT_TRUE(Restart());
    ExpectSame(before, Snapshot());
    ASSERT_TRUE(Reinstall());
    ExpectSame(before, Snapshot());

    EXPECT_EQ(Data().currencyData.diamondsAmount, 70);
    EXPECT_EQ(Data().dailyTaskLootBoxData.Progress().progress, 3);
    EXPECT_EQ(Data().newChallengesData.challengesV2Data.daily.CurrentChallenges().size(), 2u);
    EXPECT_EQ(Data().booksSaves.Find("rainy_street")->CurrentProgress(), "showDialog12");
}

TEST_F(UserDataTest, SavedDataSurvivesAKill) {
    ASSERT_TRUE(Start());
    Close();
    int pipeEnds[2];
    ASSERT_EQ(pipe(pipeEnds), 0);
    const pid_t child = fork();
    if (child == 0) {
        process.emplace(folder);
        Start();
        for (int paid = 1;; ++paid) {
            Data().currencyData.AddDiamonds(2);
            Data().currencyData.TrySpendDiamonds(1, {});
            Task<> saved = CloudTree::Get().Saved();
            while (!saved.IsDone()) Step();
            if (write(pipeEnds[1], &paid, sizeof paid) < 0) _exit(1);
        }
    }
    int confirmed = 0;
    while (confirmed < 20) ASSERT_GT(read(pipeEnds[0], &confirmed, sizeof confirmed), 0);
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    close(pipeEnds[1]);
    while (read(pipeEnds[0], &confirmed, sizeof confirmed) > 0) {
    }
    close(pipeEnds[0]);

    ASSERT_TRUE(Restart());
    EXPECT_GE(Data().currencyData.diamondsAmount, confirmed);
    EXPECT_EQ(Data().currencyData.diamondsAmount, Data().currencyData.diamondsSpentAmount);  // both or neither
}

TEST_F(UserDataTest, UnreadableValueDoesNotAffectOthers) {
    ASSERT_TRUE(Start());
    Data().currencyData.AddTickets(4);
    Node("commonData").Child("LikeSaves").Write("[{");
    Node("commonData").Child("SpinShown").Write(true);
    Node("rateData").Write("no section");
    Node("currencyData").Child("TicketsAmount").Write("12");
    ASSERT_TRUE(Restart());
    Step(2);
    EXPECT_TRUE(Data().commonData.likeSaves->empty());
    EXPECT_TRUE(Data().commonData.spinShown);
    EXPECT_EQ(Data().currencyData.ticketsAmount, 12);
    EXPECT_EQ(Read(Node("commonData").Child("LikeSaves")), json::value("[{"));
    Data().commonData.likeSaves.Set({{"rainy_street", 1, true}});
    Data().rateData.SetGaveRate(true);
    ASSERT_TRUE(Restart());
    EXPECT_EQ(Data().commonData.likeSaves->size(), 1u);
    EXPECT_TRUE(Data().rateData.gaveRate);
}

TEST_F(UserDataTest, SectionUnderAnotherSpellingKeepsItsValues) {
    ASSERT_TRUE(Start());
    CloudPlatformService::Player().Child("userdata").Child("CurrencyData").Write({{"DiamondsAmount", 300}});
    ASSERT_TRUE(Restart());
    ASSERT_EQ(Data().currencyData.diamondsAmount, 300);
    Data().currencyData.AddTickets(4);
    ASSERT_TRUE(Restart());
    EXPECT_EQ(Data().currencyData.diamondsAmount, 300);
}

TEST_F(UserDataTest, UnreadableDatabaseDoesNotCreateANewPlayer) {
    ASSERT_TRUE(Start());
    Data().currencyData.AddDiamonds(50);
    Close();
    const std::filesystem::path file = folder / "cloud" / "tree.db";
    std::filesystem::rename(file, folder / "kept");
    std::filesystem::create_directory(file);
    EXPECT_FALSE(Restart());
    EXPECT_EQ(UserData::Find(), nullptr);
    std::filesystem::remove(file);
    std::filesystem::rename(folder / "kept", file);
    EXPECT_TRUE(Start());
    EXPECT_EQ(Data().currencyData.diamondsAmount, 50);
}

TEST_F(UserDataTest, AccountIsFoundAfterAReinstall) {
    process->platform.accounts.forced = Outcome::Unavailable;
    EXPECT_FALSE(Start());
    process->platform.accounts.forced.reset();
    ASSERT_TRUE(Start());
    const std::string id = CloudAccounts::Get().UserId();
    EXPECT_TRUE(CloudPlatformService::Get().IsNewAccount());
    EXPECT_TRUE(LocalSettings::linkedUser.Get());

    ASSERT_TRUE(Reinstall());
    EXPECT_EQ(CloudAccounts::Get().UserId(), id);
    EXPECT_FALSE(CloudPlatformService::Get().IsNewAccount());

    // An account that could not be linked at first is linked by a later start.
    CloudTree::Get().Root().Child("accounts").Remove();
    LocalSettings::linkedUser.Set(false);
    Close();
    process.emplace(folder);
    process->platform.accounts.forced = Outcome::Unavailable;
    ASSERT_TRUE(Start());
    Step(5);
    EXPECT_FALSE(LocalSettings::linkedUser.Get());
    ASSERT_TRUE(Restart());
    Step(5);
    EXPECT_TRUE(LocalSettings::linkedUser.Get());
    ASSERT_TRUE(Reinstall());
    EXPECT_EQ(CloudAccounts::Get().UserId(), id);
}

TEST_F(UserDataTest, AccountIsFoundDespiteADamagedIdentity) {
    ASSERT_TRUE(Start());
    Data().currencyData.AddDiamonds(50);
    const std::string id = CloudAccounts::Get().UserId();
    const auto comesBack = [&] {
        EXPECT_TRUE(Restart());
        Step(5);
        EXPECT_FALSE(CloudPlatformService::Get().IsProgressLost());
        return CloudAccounts::Get().UserId() == id && Data().currencyData.diamondsAmount == 50;
    };
    DeviceSettings::Get().Set("cloud_user_id", "x" + id.substr(1));
    EXPECT_TRUE(comesBack());

    // The device's credential is damaged. A new one is created and linked while the player is still signed in.
    WriteFile(folder / "config" / "device.json", "{}");
    EXPECT_TRUE(comesBack());
    Close();
    std::filesystem::remove_all(folder / "device");
    EXPECT_TRUE(comesBack());

    // The servers' data is lost: the account can't be found, and the game reports that.
    Close();
    std::filesystem::remove(folder / "cloud" / "tree.db");
    ASSERT_TRUE(Restart());
    EXPECT_TRUE(CloudPlatformService::Get().IsProgressLost());
    EXPECT_NE(CloudAccounts::Get().UserId(), id);
}

TEST_F(UserDataTest, FirstStartWorksWhileTheDatabaseRefusesWrites) {
    Close();
    const std::filesystem::path file = folder / "cloud" / "tree.db";
    {
        Database store(file);
        store.Run(
            "CREATE TABLE node (number INTEGER PRIMARY KEY, path TEXT NOT NULL UNIQUE, isNew INTEGER, json TEXT)");
        store.Run("CREATE TRIGGER refusal BEFORE INSERT ON node BEGIN SELECT RAISE(ABORT, 'full'); END");
    }
    ASSERT_TRUE(Restart());
    Data().currencyData.AddDiamonds(50);
    const std::string id = CloudAccounts::Get().UserId();
    Database(file).Run("DROP TRIGGER refusal");
    Step(6000);  // a minute
    ASSERT_TRUE(Restart());
    EXPECT_EQ(CloudAccounts::Get().UserId(), id);
    EXPECT_EQ(Data().currencyData.diamondsAmount, 50);
}

TEST_F(UserDataTest, NegativeChapterNumberIsCorrected) {
    ASSERT_TRUE(Start());
    Node("booksSaves").Child("saves").Child("rainy_street").Child("CurrentChapterProgress").Write(-3);
    ASSERT_TRUE(Restart());
    EXPECT_EQ(Data().booksSaves.SaveOf("rainy_street").currentChapterProgress, 0);
}

TEST_F(UserDataTest, ContentVersionIsASafeFileName) {
    ASSERT_TRUE(Start());
    const std::string usual = CloudPlatformService::ContentVersion();
    EXPECT_FALSE(usual.empty());
    for (const auto& [chosen, used] : std::map<std::string, std::string>{
             {"", usual}, {" v1.2 _b\t\n", "v1.2_b"}, {"../v2", usual}, {"a/b", usual}, {"a..b", usual}}) {
        LocalSettings::bundleVersion.Set(chosen);
        EXPECT_EQ(CloudPlatformService::ContentVersion(), used) << chosen;
    }
}

TEST_F(UserDataTest, DeletedAccountIsNotReportedAsLost) {
    ASSERT_TRUE(Start());
    LocalSettings::deleteAccountRequestSent.Set(true);
    Close();
    std::filesystem::remove(folder / "cloud" / "tree.db");
    ASSERT_TRUE(Restart());
    EXPECT_FALSE(CloudPlatformService::Get().IsProgressLost());
    EXPECT_FALSE(LocalSettings::deleteAccountRequestSent.Get()) << "nobody has asked for this account";
}

TEST_F(UserDataTest, PlayerWhoContinuesAfterADeletionKeepsTheNewData) {
    ASSERT_TRUE(Start());
    CloudPlatformService::Player().Remove();  // on request, while the game is open
    CloudTree::Get().Root().Child("accounts").Remove();
    Step();
    Data().readerData.dialoguesReadCount.Add(1);
    ASSERT_TRUE(Restart());
    Data().currencyData.AddDiamonds(70);
    Step(5);
    ASSERT_TRUE(Reinstall());
    EXPECT_EQ(Data().currencyData.diamondsAmount, 70);
}

}  // namespace
}  // namespace Quenvel
