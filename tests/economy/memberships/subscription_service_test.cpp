#include "economy/memberships/subscription_service.h"

#include "core/time/game_time_service.h"
#include "economy/memberships/clear_premium_access_window.h"
#include "engine/storage/files.h"
#include "platform/product_analytics.h"
#include "tests/economy/memberships/membership_test.h"
#include "ui/windows/loading_overlay.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/purchasing_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

// The membership is active in every later run, until it is cancelled and has expired.
TEST_F(MembershipTest, MembershipStaysActiveUntilItEnds) {
    std::vector<std::string> changes;
    Service().AccessChanged.Connect([&changes](AccessKind kind, bool isActive) {
        changes.push_back(fmt::format("{} {}", static_cast<int>(kind), isActive));
    });
    const int before = Diamonds();
    Buy();
    EXPECT_TRUE(LoadingOverlay::IsShown());
    CloseWindows();
    EXPECT_FALSE(LoadingOverlay::IsShown());
    EXPECT_THAT(results, ElementsAre("member"));
    EXPECT_THAT(changes, ElementsAre("0 true"));
    EXPECT_EQ(Diamonds(), before + 30);
    EXPECT_TRUE(Data().premiumData.triedPremium);
    EXPECT_GE(*Data().currentSegment, PaySegment::Payer);
    EXPECT_FLOAT_EQ(Data().purchasingData.totalPurchasesSum, 6.99f);

    const auto passDays = [this](int days) {
        const DateTime later = GameTimeService::Now().PlusDays(days);
        game.Restart();
        game->engine.loop.SetNow(later);
        Start();
    };
    for (int start = 0; start < 2; ++start) {
        passDays(40);  // it has been renewed
        EXPECT_TRUE(IsMember());
        EXPECT_EQ(Data().premiumData.heartPerDay, 10);
        EXPECT_EQ(Diamonds(), before + 30);
    }
    const std::string transaction = Data().purchasingData.orders.Find("premium_month")->transaction;
    Memberships::Get().End(transaction);
    passDays(1);
    EXPECT_TRUE(IsMember());  // the current period is already paid
    passDays(31);
    EXPECT_FALSE(IsMember());
    Data().premiumData.isLifetimeSubscriber.Set(true);
    passDays(1);
    EXPECT_TRUE(IsMember());
}

TEST_F(MembershipTest, MembershipIsDeliveredOnceWheneverTheGameIsKilled) {
    struct KillPoint {
        const char* name;
        std::function<void()> run;
        bool isPaid = true;
    };
    const auto silent = [](const char* error) { Memberships::Get().forced = {.error = error, .isSilent = true}; };
    const KillPoint killPoints[] = {
        {"nothing is on disk yet", [&] { Buy("premium_week"), game.SimulateKill(); }, false},
        {"the store refuses", [&] { silent("declined"), Buy("premium_week"), game.RunFor(1), game.SimulateKill(); },
         false},
        {"paid, and the game doesn't know",
         [&] { silent(""), Buy("premium_week"), game.RunFor(1), game.SimulateKill(); }},
        {"all is done", [&] { Buy("vip_month"), game.RunFor(2), game.SimulateKill(); }},
        {"a second one while the first is active", [&] { Buy("premium_month"), game.RunFor(2), game.SimulateKill(); },
         false},
    };
    for (const KillPoint& one : killPoints) {
        SCOPED_TRACE(one.name);
        const int before = Diamonds();
        one.run();
        for (const bool isNewDevice : {false, true}) {
            isNewDevice ? game.Reinstall() : game.Restart();
            Start();
            EXPECT_EQ(Diamonds() - before, one.isPaid ? 30 : 0);
            EXPECT_EQ(Data().premiumData.heartPerDay, IsMember() ? 10 : 4);
            CloseWindows();
        }
    }
    EXPECT_TRUE(IsMember());
}

TEST_F(MembershipTest, LatePaymentIsReportedAtTheNextStart) {
    Memberships::Get().forced->isSilent = true;
    Buy();
    game.RunFor(1);
    game.Restart();
    Start();
    game.RunFor(10);  // events are sent one per frame
    EXPECT_THAT(game.EventValues("purchase", "diamonds_count"), ElementsAre("30"));
    EXPECT_THAT(game.EventValues("purchase", "type"), ElementsAre("")) << "unknown, but always sent";
    EXPECT_TRUE(Data().purchasingData.madePurchase);
    EXPECT_EQ(*Data().purchasingData.firstPurchaseWindowName, "") << "the window that sold it isn't known any more";
}

TEST_F(MembershipTest, FailedPurchaseShowsTheReason) {
    struct Case {
        const char* error;
        const char* window;
        bool isReported = true;
    };
    for (const Case& one :
         {Case{"cancelled", "Books"}, Case{"declined", "ErrorMessageWindow"}, Case{"already_owned", "RestoreWindow"}}) {
        SCOPED_TRACE(one.error);
        results.clear();
        Memberships::Get().forced = {.error = one.error};
        Buy();
        game.RunFor(moment);
        EXPECT_EQ(FrontWindow(), one.window);
        EXPECT_THAT(results, ElementsAre("no member"));
        CloseWindows();
    }
    EXPECT_FALSE(IsMember());
    EXPECT_THAT(game.EventNames(), Contains("purchase_failed").Times(3));
}

TEST_F(MembershipTest, SecondPurchaseIsIgnoredWhileTheFirstIsPending) {
    Buy();
    Buy("premium_week");
    CloseWindows();
    EXPECT_THAT(results, ElementsAre("member"));
    EXPECT_EQ(Data().purchasingData.orders.Find("premium_week"), nullptr);
}

TEST_F(MembershipTest, NoRewardCoversThePurchaseDialog) {
    Memberships::Get().forced.reset();
    Buy();
    game.RunFor(moment);
    ASSERT_EQ(FrontWindow(), "EditorPurchaserWindow");
    RewardService::Get().GrantRewards({RewardFactory::CreateTickets(1)}, {.showWindow = true});
    game.RunFor(moment);
    EXPECT_EQ(FrontWindow(), "EditorPurchaserWindow");
    TapAndWait("closeButton");
    EXPECT_TRUE(game.RunUntil([] { return FrontWindow() == "PackRewardWindow"; }, 3));
}

TEST_F(MembershipTest, OtherMembershipIsNotOfferedIfItIsBoughtInTheMeantime) {
    const auto closeFrontWindow = [this] {
        WindowsManager::GetTopWindow()->Close();
        game.RunFor(moment);
    };
    WindowsManager::OpenWindow<ClearPremiumAccessWindow>({.offeringKey = "premium_month_trial"});
    Buy("vip_week");
    game.RunFor(moment);
    ASSERT_EQ(FrontWindow(), "PackRewardWindow");
    closeFrontWindow();
    Buy("premium_month");
    game.RunFor(moment);
    EXPECT_EQ(FrontWindow(), "PackRewardWindow");
    closeFrontWindow();
    EXPECT_EQ(FrontWindow(), "Books");
}

TEST_F(MembershipTest, MembershipStaysActiveWhileTheServiceIsSilent) {
    Buy();
    CloseWindows();
    game.Restart();
    Memberships::Get().forced = {.isSilent = true};
    game.Start();
    game.RunFor(moment);
    EXPECT_TRUE(IsMember());
    EXPECT_FALSE(Load("premium_month"));
    bool isRestored = true;
    Service().RefreshAccess(AccessKind::PremiumAccess, [&isRestored](bool isMember) { isRestored = isMember; });
    ASSERT_TRUE(game.RunUntil([&isRestored] { return !isRestored; }, 70));
    EXPECT_TRUE(IsMember());
    CloseWindows();

    Memberships::Get().forced->isSilent = false;
    Http::Get().SetReachable(false);
    EXPECT_FALSE(Load("premium_month"));
    Http::Get().SetReachable(true);
    EXPECT_TRUE(Load("premium_month"));  // each request tries again
}

TEST_F(MembershipTest, TrialIsOnlyFreeOnce) {
    EXPECT_TRUE(Load("premium_month_trial")->isFreeTrial);
    EXPECT_FALSE(Load("premium_welcome")->isFreeTrial);
    Buy("premium_month_trial");
    CloseWindows();
    EXPECT_FALSE(Load("premium_month_trial")->hasTrial);
}

// The service responds again after the login has failed, but before the player restores the membership.
TEST_F(MembershipTest, RestoringKeepsTheMembershipAndPreventsASecondOne) {
    Buy();
    CloseWindows();
    results.clear();
    game.Restart();
    Memberships::Get().forced = {.isSilent = true};
    game.Start();
    game.RunFor(35);
    bool isDone = false;
    Service().RefreshAccess(AccessKind::PremiumAccess, [&isDone](bool) { isDone = true; });
    game.RunFor(1);
    Memberships::Get().forced->isSilent = false;
    ASSERT_TRUE(game.RunUntil([&isDone] { return isDone; }, 70));
    EXPECT_TRUE(IsMember());
    CloseWindows();
    Buy();
    CloseWindows();
    EXPECT_THAT(results, ElementsAre("no member"));
    game.RunFor(10);  // events are sent one per frame
    EXPECT_THAT(game.EventNames(), Contains("purchase_pressed_2").Times(2));
}

TEST_F(MembershipTest, PaidMembershipIsDeliveredAsSoonAsTheServiceResponds) {
    BuyAndMissTheResponse("premium_month");
    EXPECT_TRUE(game.RunUntil([] { return IsMember(); }, 120));
}

TEST_F(MembershipTest, ServiceNeverSeesAnEmptyCustomerId) {
    const auto accounts = ParseJson(*ReadFile(game.folder / "cloud/memberships.json")).as_object();
    ASSERT_TRUE(accounts.contains(SubscriptionService::CustomerId()));
    EXPECT_FALSE(accounts.contains(""));
}

// Two IDs turn out to be the same player: memberships that were paid under either of them are merged.
TEST_F(MembershipTest, MembershipsOfAFormerIdAreKept) {
    const auto logIn = [this](const char* id, std::vector<std::string> formerIds) {
        Task<MembershipCustomer> asking = Memberships::Get().LogIn(id, std::move(formerIds));
        game.RunUntil([&asking] { return asking.IsDone(); });
        return asking.Take().active;
    };
    const MembershipPackage month = Load("premium_month")->package, week = Load("premium_week")->package;
    const auto buy = [this](const MembershipPackage& package) {
        Task<Memberships::Sale> buying = Memberships::Get().Buy(package);
        game.RunUntil([&buying] { return buying.IsDone(); });
    };
    EXPECT_THAT(logIn("early", {}), IsEmpty());
    buy(month);
    buy(week);
    EXPECT_THAT(logIn("found", {}), IsEmpty());
    buy(month);
    const DateTime once = logIn("found", {})[0].paidUntil;
    for (int time = 0; time < 2; ++time) {
        const std::vector<MembershipContract> active = logIn("found", {"early", "found", "unknown"});
        ASSERT_EQ(active.size(), 2);
        EXPECT_EQ(active[0].package.product, month.product);
        EXPECT_NEAR(active[0].paidUntil.DaysSince(once), once.DaysSince(GameTimeService::Now()), 1);
    }
    EXPECT_THAT(logIn("early", {}), IsEmpty());
}

// Also if the store's product ID differs from the ID of the offering.
TEST_F(MembershipTest, AnalyticsUseThePriceOfTheStoreProduct) {
    SubscriptionPackageInfo info = *Load("premium_month");
    info.package.product = "quenvel.hearts.10d";
    Service().PurchasePackage(info, {},
                              {.analyticsProduct = {.productId = "quenvel.hearts.10d", .subscriptionID = "club"}}, {});
    game.RunFor(3);
    EXPECT_EQ(ProductAnalytics::UserProperties()["purchase_value"], 9.99);
}

}  // namespace
}  // namespace Quenvel
