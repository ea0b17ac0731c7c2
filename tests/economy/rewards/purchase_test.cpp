#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <set>

#include "core/config/remote_config_provider.h"
#include "core/game_manager.h"
#include "core/utils/useful_coroutines.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/shop_service.h"
#include "engine/net/json_lines.h"
#include "engine/storage/files.h"
#include "platform/product_analytics.h"
#include "tests/helpers/test_game.h"
#include "ui/windows/loading_overlay.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

constexpr const char* pack = "quenvel.hearts.10d";

class PurchaseTest : public testing::Test {
  protected:
    TestGame game{0.25f};
    int before = 0;
    std::vector<std::string> results;  // the results that the callbacks received

    PurchaseTest() { Start(); }
    void Start() {
        game.Start();
        game.RunFor(0.5);
        SetResponse({});
    }
    static UserData& Data() { return UserData::Get(); }
    static int Diamonds() { return Data().currencyData.diamondsAmount; }
    static ShopService& Shop() { return ShopService::Get(); }
    static void SetResponse(StoreClient::Forced forced) { StoreClient::Get().forced = forced; }

    void Buy(const char* product = pack, int diamonds = 320) {
        const GameProduct bought = GameProduct::CreateCurrencyPack("", product, diamonds, 0);
        Shop().Purchase(
            {.product = bought,
             .analyticsData = {"purchase", "Shop", "Shop"},
             .trialAnalyticsData = {.uuid = "opening", .screenId = "Shop", .analyticsProduct = bought.ForReports()}},
            [this](bool isPaid, const GameProduct& sold) {
                results.push_back(fmt::format("{} {}", sold.analyticsName, isPaid ? "paid" : "not paid"));
                if (killWhenPaid) game.SimulateKill();
            },
            [this](bool hasFailed) { results.push_back(hasFailed ? "failed" : "done"); });
    }
    bool killWhenPaid = false;

    std::string Unconfirmed() const { return ReadFile(game.folder / "cloud/store.json").value_or("[]"); }
    void CloseWindows() {
        game.RunFor(3);
        if (DefaultWindow* const top = WindowsManager::GetTopWindow(); top->analyticName != "Books") top->Close();
        game.RunFor(1);
    }
};

TEST_F(PurchaseTest, ProductsThatATesterSetsAreOnSaleInTheNextShop) {
    for (const char* const product : {"quenvel.keys.2d", "quenvel.hearts.2d"}) {
        RemoteConfigProvider::Get().Override(keys::AllProductsIds, fmt::format(R"([{{"id": "{}"}}])", product));
        const Task<bool> opening = Shop().ConnectStore();
        game.RunFor(1);
        EXPECT_NE(Shop().GetPriceText(product), "");
        EXPECT_EQ(Shop().GetPriceText(pack), "");
    }
}

TEST_F(PurchaseTest, BoughtPackIsDeliveredAndShown) {
    game.RunFor(10);  // startup events are sent first, one per frame
    before = Diamonds();
    Buy();
    EXPECT_TRUE(LoadingOverlay::IsShown());
    game.RunFor(1);
    EXPECT_FALSE(LoadingOverlay::IsShown());
    EXPECT_EQ(Diamonds(), before + 320);
    EXPECT_THAT(results, ElementsAre("320d paid"));
    EXPECT_THAT(game.Texts(), Contains("+320"));
    CloseWindows();
    EXPECT_THAT(results, ElementsAre("320d paid", "done"));
    EXPECT_EQ(Unconfirmed(), "[]");

    const PurchasingData& purchases = Data().purchasingData;
    EXPECT_TRUE(purchases.madePurchase);
    EXPECT_EQ(*purchases.firstPurchaseWindowName, "Shop");
    EXPECT_FLOAT_EQ(purchases.totalPurchasesSum, 9.99f);
    EXPECT_EQ(ProductAnalytics::UserProperties().at("max_purchase_value"), 9.99);
    EXPECT_GE(*Data().currentSegment, PaySegment::Payer);

    Buy();
    CloseWindows();
    EXPECT_EQ(Diamonds(), before + 640);
    std::vector<std::string> names = game.EventNames();
    const std::set<std::string> purchaseEvents{"purchase_pressed_2", "iap_purchase_started", "iap_purchase_made",
                                               "purchase",           "first_purchase",       "reward_claimed_2",
                                               "diamonds_received"};
    std::erase_if(names, [&](const std::string& name) { return !purchaseEvents.contains(name); });
    EXPECT_THAT(names, ElementsAre("purchase_pressed_2", "iap_purchase_started", "iap_purchase_made", "purchase",
                                   "first_purchase", "reward_claimed_2", "diamonds_received", "purchase_pressed_2",
                                   "iap_purchase_started", "iap_purchase_made", "purchase", "reward_claimed_2",
                                   "diamonds_received"));
}

// Whenever the game is killed, a payment is delivered exactly once, on the same device or on a new one.
TEST_F(PurchaseTest, PaymentIsDeliveredOnceWheneverTheGameIsKilled) {
    const auto killNow = [this] { game.SimulateKill(); };
    struct KillPoint {
        const char* name;
        std::function<void()> run;
        bool isPaid = true;
    };
    const KillPoint killPoints[] = {
        {"nothing is on disk yet", [&] { Buy(), killNow(); }, false},
        {"the store is asked",
         [&] {
             SetResponse({.failure = StoreFailure::Unknown, .isSilent = true});
             Buy(), game.RunFor(1), killNow();
         },
         false},
        {"paid, and the game doesn't know", [&] { SetResponse({.isSilent = true}), Buy(), game.RunFor(1), killNow(); }},
        {"given, but not on disk", [&] { killWhenPaid = true, Buy(), game.RunFor(1), killWhenPaid = false; }},
        {"given, but not confirmed",
         [&] {
             Buy(), game.RunFor(1), killNow();
             const std::string& transaction = Data().purchasingData.orders.Find(pack)->transaction;
             WriteFile(game.folder.string() + "-killed/cloud/store.json",
                       fmt::format(R"([{{"transaction": "{}", "product": "{}"}}])", transaction, pack));
         }},
        {"all is done", [&] { Buy(), game.RunFor(2), killNow(); }},
    };
    for (const bool isNewDevice : {false, true})
        for (const KillPoint& killPoint : killPoints) {
            SCOPED_TRACE(fmt::format("{}, {}", killPoint.name, isNewDevice ? "on a new device" : "on the same device"));
            before = Diamonds();
            killPoint.run();
            isNewDevice ? game.Reinstall() : game.Restart();
            Start();
            EXPECT_EQ(Diamonds() - before, killPoint.isPaid ? 320 : 0);
            game.RunFor(1);
            EXPECT_EQ(Unconfirmed(), "[]");
            CloseWindows();
        }
}

TEST_F(PurchaseTest, LatePaymentDeliversTheOrderedContents) {
    before = Diamonds();
    SetResponse({.isSilent = true});
    GameProduct offer =
        GameProduct::CreateCurrencyPack("", "quenvel.hearts.20d", 1234, 0);  // the shop's own pack has 700
    offer.pack = ShopPackKind::SpicyPack;
    Shop().Purchase({.product = offer});
    game.RunFor(1);
    game.Reinstall();
    Start();
    EXPECT_EQ(Diamonds(), before + 1234);
    EXPECT_EQ(ShopService::GetPackProgress(ShopPackKind::SpicyPack).purchase, 1);
    game.RunFor(1);
    EXPECT_THAT(game.Texts(), Contains("+1,234"));
    CloseWindows();

    // Without a stored order, the shop's own pack is delivered. Payments for unknown products stay with the store.
    WriteFile(game.folder / "cloud/store.json",
              R"([{"transaction": "a", "product": "quenvel.keys.2d"}, {"transaction": "b", "product": "quenvel.x"}])");
    const int tickets = Data().currencyData.ticketsAmount;
    game.Restart();
    Start();
    EXPECT_EQ(Data().currencyData.ticketsAmount, tickets + 10);
    game.RunFor(1);
    EXPECT_EQ(Unconfirmed(), R"([{"transaction":"b","product":"quenvel.x","order":""}])");
}

TEST_F(PurchaseTest, PaymentConfirmedAtTheStartIsShownBeforeThePopUps) {
    SetResponse({.isSilent = true});
    Buy();
    game.RunFor(1);
    game.SimulateKill();
    game.Restart();
    game.AllowDailyRewardPopUp(true);
    game.Start();
    game.RunFor(2);
    EXPECT_EQ(WindowsManager::GetTopWindow()->analyticName, "PackRewardWindow");
    game.Tap("collect");
    game.RunFor(2);
    EXPECT_EQ(WindowsManager::GetTopWindow()->analyticName, "Day7modal");
}

// A product may be sold with different amounts: the store says which order was paid, however late.
TEST_F(PurchaseTest, EachOrderOfAProductDeliversItsOwnContents) {
    const auto pay = [this](const std::string& order) {
        const int previous = Diamonds();
        for (int time = 0; time < 2; ++time)  // the store may report a payment twice
            StoreClient::Get().Responded.Raise({.product = pack, .order = order, .transaction = "of " + order});
        game.RunFor(1);
        return Diamonds() - previous;
    };
    std::vector<std::string> numbers;
    for (const int diamonds : {11, 22, 33}) {
        SetResponse({.failure = StoreFailure::Unknown, .isSilent = true});  // the store doesn't respond
        Buy(pack, diamonds);
        game.RunFor(1);
        numbers.push_back(Data().purchasingData.orders.Find(pack)->number);
        game.Restart();
        Start();
    }
    SetResponse({.failure = StoreFailure::UserCancelled});
    Buy(pack, 44);
    game.RunFor(1);
    EXPECT_EQ(pay(numbers[1]), 22);
    EXPECT_EQ(pay(numbers[0]), 11);
    EXPECT_EQ(pay(numbers[2]), 33);
    EXPECT_EQ(pay(numbers[1]), 0);
    EXPECT_EQ(pay("lost"), 320) << "an unknown order delivers the shop's own pack";

    SetResponse({.isSilent = true});
    Buy(pack, 55);
    game.RunFor(1);
    EXPECT_EQ(pay(numbers[2]), 0) << "a repeated payment is ignored after the next order";
}

// While a purchase is pending, the order of another device for the same product arrives with the player's data.
TEST_F(PurchaseTest, OrdersOfTwoDevicesDoNotReplaceEachOther) {
    const Order theirs{.rewards = {RewardFactory::CreateDiamonds(50)}, .number = "theirs"};
    auto& orders = Data().purchasingData.orders;
    before = Diamonds();
    SetResponse({.isSilent = true});
    Buy();
    game.RunFor(1);
    const std::string ours = orders.Find(pack)->number;
    orders.Put(pack, theirs);
    StoreClient::Get().Responded.Raise({.product = pack, .order = ours, .transaction = "a"});
    game.RunFor(1);
    EXPECT_EQ(Diamonds(), before + 320);
    CloseWindows();

    SetResponse({.failure = StoreFailure::UserCancelled, .isSilent = true});
    Buy();
    game.RunFor(1);
    const std::string refused = orders.Find(pack)->number;
    orders.Put(pack, theirs);
    StoreClient::Get().Responded.Raise({.product = pack, .order = refused, .failure = StoreFailure::UserCancelled});
    ASSERT_TRUE(orders.Find(pack));
    EXPECT_EQ(orders.Find(pack)->number, "theirs");
}

TEST_F(PurchaseTest, FailedPurchaseShowsTheReasonAndKeepsThePreviousOrder) {
    Buy();
    CloseWindows();
    const std::string previousOrder = ToJson(*Data().purchasingData.orders.Find(pack));
    before = Diamonds();
    for (const StoreFailure reason : {StoreFailure::UserCancelled, StoreFailure::PaymentDeclined,
                                      StoreFailure::DuplicateTransaction, StoreFailure::Unknown}) {
        SCOPED_TRACE(boost::describe::enum_to_string(reason, ""));
        results.clear();
        SetResponse({.failure = reason});
        Buy(pack, 999);
        game.RunFor(1);
        EXPECT_FALSE(LoadingOverlay::IsShown());
        const DefaultWindow* const window = WindowsManager::GetTopWindow();
        EXPECT_EQ(window && window->analyticName == "ErrorPurchaseWindow", reason != StoreFailure::UserCancelled);
        EXPECT_EQ(testing::Matches(Contains("Purchase failed"))(game.Texts()), reason == StoreFailure::PaymentDeclined)
            << "only a declined payment is certainly not paid";
        CloseWindows();
        EXPECT_THAT(results, ElementsAre("999d not paid", "failed"));
        EXPECT_EQ(ToJson(*Data().purchasingData.orders.Find(pack)), previousOrder);
    }
    EXPECT_EQ(Diamonds(), before);
}

TEST_F(PurchaseTest, SilentStoreDoesNotBlockThePlayer) {
    before = Diamonds();
    SetResponse({.isSilent = true});
    Buy();
    game.RunFor(7);
    EXPECT_TRUE(LoadingOverlay::IsShown());
    game.RunFor(2);
    EXPECT_FALSE(LoadingOverlay::IsShown());
    CloseWindows();
    EXPECT_THAT(results, ElementsAre("320d not paid", "failed"));

    Buy(pack, 50);
    game.RunFor(1);
    EXPECT_FALSE(LoadingOverlay::IsShown());
    CloseWindows();
    EXPECT_THAT(results, ElementsAre("320d not paid", "failed", "50d not paid", "failed"));

    const int tickets = Data().currencyData.ticketsAmount;
    StoreClient::Get().Responded.Raise({.product = "quenvel.keys.2d", .transaction = "of another product"});
    CloseWindows();
    EXPECT_EQ(Data().currencyData.ticketsAmount, tickets + 10);
    EXPECT_EQ(Diamonds(), before);

    StoreClient::Get().Responded.Raise({.product = pack, .transaction = "late"});
    game.RunFor(1);
    EXPECT_EQ(Diamonds(), before + 320);
    EXPECT_THAT(game.Texts(), Contains("+320"));
    EXPECT_EQ(results.size(), 4u);
}

TEST_F(PurchaseTest, SecondPurchaseFailsWhileTheFirstIsPending) {
    before = Diamonds();
    Buy();
    Buy("quenvel.hearts.20d", 700);
    game.RunFor(1);
    EXPECT_EQ(Diamonds(), before + 320);
    CloseWindows();
    EXPECT_THAT(results, ElementsAre("700d not paid", "failed", "320d paid", "done"));
    EXPECT_EQ(Data().purchasingData.orders.Find("quenvel.hearts.20d"), nullptr);
}

TEST_F(PurchaseTest, StoreConnectionCanBeRetried) {
    game.Restart();
    SetResponse({.failure = StoreFailure::PurchasingUnavailable});
    game.Start();
    game.RunFor(1);
    EXPECT_EQ(Shop().GetPriceText(pack), "");
    Buy();
    CloseWindows();
    EXPECT_THAT(results, ElementsAre("320d not paid", "failed"));

    SetResponse({});
    const Task<bool> first = Shop().ConnectStore();
    const Task<bool> second = Shop().ConnectStore();
    game.RunFor(0.1);
    EXPECT_TRUE(first.IsDone() && second.IsDone());
    EXPECT_EQ(Shop().GetPriceText("QUENVEL.hearts.10d"), "$9.99");
    EXPECT_EQ(Shop().FormatPrice(pack, 29.98), "$29.98");
}

TEST_F(PurchaseTest, HistoryContainsTheLastRequest) {
    const std::filesystem::path file = game.folder / "device/purchase_history.json";
    SetResponse({.failure = StoreFailure::UserCancelled});
    Buy();
    const json::object pending = ParseJson(*ReadFile(file)).as_object();
    EXPECT_TRUE(pending.at("lastRequestError").is_null());
    const json::object& request = pending.at("lastRequest").as_object();
    const auto keys = [](const json::value& record) {
        std::vector<std::string> names;
        for (const auto& [key, value] : record.as_object()) names.emplace_back(key);
        return names;
    };
    EXPECT_THAT(keys(request), ElementsAre("product", "analyticsData", "trialAnalyticsData",
                                           "showRewardScreenOnSuccess", "x2Diamonds", "x2Tickets", "isRetentionOffer",
                                           "isDarkRoomBlockScreenRemove", "rewardUIData", "blockCheckOnOffer"));
    EXPECT_THAT(keys(request.at("product")), ElementsAre("guid", "analyticsName", "storeId", "rewards", "x2",
                                                         "spriteIndex", "moreValue", "Placement"));
    EXPECT_EQ(ToJson(request.at("analyticsData")),
              R"({"SourceType":"purchase","IsFree":false,"Id":"Shop","Place":"Shop"})");
    EXPECT_THAT(keys(request.at("trialAnalyticsData")),
                ElementsAre("Value", "Uuid", "Type", "ScreenId", "Place", "AnalyticsProduct"));
    EXPECT_EQ(ToJson(FromJson<PurchaseRequestData>(json::value(request))), ToJson(json::value(request)));
    game.RunFor(1);
    EXPECT_EQ(*ReadFile(file), R"({"lastRequest":null,"lastRequestError":{"reason":4}})");
}

// Buys the same pack again and again until the process is killed. Records the store's payments in a file.
[[noreturn]] void BuyForever(const std::filesystem::path& folder) {
    GameProcess game({.data = folder, .screen = {.isOffscreen = true, .scale = 0.1f}, .sound = Audio::Output::Silence});
    StoreClient::Get().Responded.Connect([&folder](const StoreResponse& response) {
        AppendJsonLine(folder / "payments.jsonl", json::value(response.transaction));
    });
    StoreClient::Get().forced = StoreClient::Forced{};
    game.Start();
    while (!GameManager::Get().StartupCompleted) game.engine.loop.Step(0.01);
    const std::function<void()> buy = [&buy] {
        ShopService::Get().Purchase(
            {.product = GameProduct::CreateCurrencyPack("", pack, 7, 0), .showRewardScreenOnSuccess = false},
            [&buy](bool, const GameProduct&) { Spawn(UsefulCoroutines::DoOnNextFrame(buy)); });
    };
    buy();
    for (;;) game.engine.loop.Step(0.01);
}

TEST(Purchases, EachPaymentIsDeliveredOnceHoweverOftenTheGameIsKilled) {
    TestGame last{0.1f};
    const auto payments = [&last] {
        std::set<std::string> transactions;
        for (const json::value& line : ReadJsonLines(last.folder / "payments.jsonl"))
            transactions.emplace(line.as_string());
        return transactions.size();
    };
    last.Start();  // `Restart` ends its threads before the processes below are forked
    last.Restart([&] {
        for (int round = 0; round < 8; ++round) {
            const std::size_t before = payments();
            const pid_t player = fork();
            if (player == 0) BuyForever(last.folder);
            for (int waited = 0; payments() < before + 2 && waited < 20'000; ++waited) usleep(1000);
            usleep(static_cast<useconds_t>(round * 1700));
            kill(player, SIGKILL);
            waitpid(player, nullptr, 0);
        }
    });
    StoreClient::Get().Responded.Connect([&last](const StoreResponse& response) {
        AppendJsonLine(last.folder / "payments.jsonl", json::value(response.transaction));
    });
    last.Start();
    last.RunFor(1);
    EXPECT_GE(payments(), 16u);
    EXPECT_EQ(*UserData::Get().currencyData.diamondsAmount, 30 + 7 * static_cast<int>(payments()));
}

TEST_F(PurchaseTest, OtherProductsCanBeBoughtAfterATimeout) {
    SetResponse({.isSilent = true});
    Buy();
    game.RunFor(31);
    CloseWindows();
    SetResponse({});
    before = Diamonds();
    Buy();
    CloseWindows();
    EXPECT_EQ(Diamonds(), before) << "the first purchase may still be paid";
    Buy("quenvel.hearts.2d", 50);
    CloseWindows();
    EXPECT_EQ(Diamonds(), before + 50);
}

TEST_F(PurchaseTest, DamagedStoreFileDoesNotPreventPurchases) {
    game.Restart([this] {
        for (const char* const file : {"cloud/store.json", "cloud/memberships.json"})
            WriteFile(game.folder / file, R"([{"transaction": "a)");
    });
    Start();
    before = Diamonds();
    Buy();
    CloseWindows();
    EXPECT_EQ(Diamonds(), before + 320);
    Task<std::optional<SubscriptionPackageInfo>> membership = SubscriptionService::Get().LoadPackage("premium_month");
    ASSERT_TRUE(game.RunUntil([&membership] { return membership.IsDone(); }));
    EXPECT_TRUE(membership.Take());
}

}  // namespace
}  // namespace Quenvel
