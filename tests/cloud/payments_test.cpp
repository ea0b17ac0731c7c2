#include <gtest/gtest.h>

#include "economy/memberships/subscription_service.h"
#include "economy/rewards/shop_service.h"
#include "engine/text/json.h"
#include "engine/text/strings.h"
#include "platform/random_id.h"
#include "platform/store_client.h"
#include "tests/cloud/cloud_game.h"
#include "userdata/books/books_save_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

class PaymentTest : public CloudTest {
  public:
    static constexpr const char* pack = "quenvel.hearts.10d";

    // The store reports a payment to each of the player's devices.
    void ReportPayment(const std::string& payment) {
        StoreClient::Get().Responded.Raise({.product = pack, .transaction = payment});
    }
    void Buy(std::optional<StoreFailure> failure = {}) {
        StoreClient::Get().forced = StoreClient::Forced{.failure = failure};
        const GameProduct product = GameProduct::CreateCurrencyPack("", pack, 320, 0);
        ShopService::Get().Purchase({.product = product});
        game.RunFor(2);
    }
    void OrderFromOtherDevice(const std::string& number) {
        const Order order{.rewards = {{RewardType::Diamond, "", 1234}}, .number = number};
        WriteFromOtherDevice(std::string("userdata/purchasingData/Orders/") + ReplaceAll(pack, ".", "%2E") + "/",
                             ToJson(json::value(ToJson(order))));
    }
    json::value DeliveredBy(const std::string& payment) {
        const json::object player = Ask("GET", PlayerPath(), nullptr, LogIn());
        const json::value* const device = player.at("payments").as_object().if_contains(payment + "/");
        return device ? *device : nullptr;
    }
    void BuyMembership() {
        Memberships::Get().forced = Memberships::Forced{};
        SubscriptionService& service = SubscriptionService::Get();
        const SubscriptionPackageInfo month = *Await(service.LoadPackage("premium_month"));
        service.PurchasePackage(month, {.rewards = {{RewardType::Diamond, "", 30}}, .lasting = {.diamondsPerDay = 10}},
                                {}, {});
        game.RunFor(10);
        EXPECT_TRUE(IsMember());
    }
    static bool IsMember() { return SubscriptionService::Get().HasAccess(AccessKind::PremiumAccess); }
    static int Diamonds() { return UserData::Get().currencyData.diamondsAmount; }
};

TEST_F(PaymentTest, PaymentClaimedByAnotherDeviceIsDeliveredHereOnlyIfTheClaimExpires) {
    game.Start();
    game.RunFor(10);
    const int before = Diamonds();
    Ask("PUT", PlayerPath(), {{"leases.lost/", "another device"}, {"leases.delivered/", "another device"}}, LogIn());
    EXPECT_EQ(lastStatus, 200);
    ReportPayment("lost");
    ReportPayment("delivered");
    game.RunFor(12);
    EXPECT_EQ(Diamonds(), before) << "the other device still has time";

    Ask("PUT", PlayerPath(), {{"payments.delivered/", "another device"}}, LogIn());
    const std::string expire =
        fmt::format(R"(psql -h '{}' -U quenvel -q -c "UPDATE \"Player\" SET leases = jsonb_set(leases, )"
                    R"('{{lost/,until}}', '\"2020-01-01\"') WHERE \"objectId\" = '{}'")",
                    std::getenv("QUENVEL_CLOUD_DATA"), CloudAccounts::Get().UserId());
    EXPECT_EQ(std::system(expire.c_str()), 0);
    game.RunFor(20);
    const int after = Diamonds();
    EXPECT_GT(after, before);
    EXPECT_EQ(DeliveredBy("lost"), json::value(InstallationId()));
    Ask("PUT", PlayerPath(), {{"payments.lost/", "another device"}}, LogIn());
    EXPECT_GE(lastStatus, 400) << "it is too late for the other device";
    Ask("PUT", PlayerPath(), {{"leases.lost/", "another device"}}, LogIn());
    EXPECT_GE(lastStatus, 400);
    ReportPayment("lost");
    ReportPayment("delivered");
    game.RunFor(70);
    EXPECT_EQ(Diamonds(), after);
}

// Paying players don't have to wait for the server.
TEST_F(PaymentTest, OfflineDeviceDeliversImmediatelyAndRevokesDuplicates) {
    game.Start();
    UserData::Get().currencyData.diamondsAmount.Set(100);
    game.RunFor(10);
    for (const bool isKilled : {false, true}) {
        const int before = Diamonds();
        const std::string payment = isKilled ? "second" : "first";
        connection.fault = Fault::NoConnection;
        ReportPayment(payment);
        game.RunFor(7);
        const int given = Diamonds() - before;
        EXPECT_GT(given, 0);
        UserData::Get().currencyData.diamondsAmount.Add(-20);
        if (isKilled) game.RunFor(1);
        if (isKilled) game.SimulateKill();
        Ask("PUT", PlayerPath(), {{"payments." + payment + "/", "another device"}}, LogIn());
        WriteFromOtherDevice(diamonds, std::to_string(before + given));
        connection.fault = Fault::None;
        if (isKilled) {
            game.Restart();
            game.Start();
        }
        game.RunFor(70);
        EXPECT_EQ(Diamonds(), before + given - 20);
        EXPECT_EQ(OnServer(diamonds), std::to_string(before + given - 20));
    }
}

// The same product may be sold with different amounts.
TEST_F(PaymentTest, PaymentForOrderOfAnotherDeviceDeliversThatOrder) {
    game.Start();
    game.RunFor(10);
    Buy();
    game.RunFor(10);
    const int before = Diamonds();
    OrderFromOtherDevice("there");
    connection.fault = Fault::NoConnection;
    StoreClient::Get().Responded.Raise({.product = pack, .order = "there", .transaction = "of both"});
    game.RunFor(10);
    connection.fault = Fault::None;
    game.RunFor(70);
    EXPECT_EQ(Diamonds(), before + 1234);
}

// This device has bought or cancelled the same product while our server didn't respond.
TEST_F(PaymentTest, UnsentOrderDoesNotReplaceThatOfAnotherDevice) {
    game.Start();
    game.RunFor(10);
    for (const std::optional<StoreFailure> failure : {std::optional<StoreFailure>(), {StoreFailure::UserCancelled}}) {
        const std::string order = failure ? "after a cancelled one" : "after a paid one";
        connection.fault = Fault::NoConnection;
        Buy(failure);
        const int before = Diamonds();
        OrderFromOtherDevice(order);
        connection.fault = Fault::None;
        game.RunFor(70);
        StoreClient::Get().Responded.Raise({.product = pack, .order = order, .transaction = order});
        game.RunFor(10);
        EXPECT_EQ(Diamonds(), before + 1234) << order;
    }
}

// The store reports a payment until the server has confirmed its delivery, or the same product is bought again.
TEST_F(PaymentTest, DeliveriesOfLostDeviceReachTheNextOne) {
    game.Start();
    game.RunFor(10);
    const int before = Diamonds();
    Buy();
    connection.fault = Fault::RequestCut;
    Buy();
    EXPECT_EQ(Diamonds(), before + 2 * 320);
    Wipe();
    connection.fault = Fault::None;
    for (int start = 0; start < 2; ++start) {
        game.Start();
        game.RunFor(70);
        EXPECT_EQ(Diamonds(), before + 2 * 320);
        game.Restart();
    }
}

TEST_F(PaymentTest, WipedDeviceStartsOfflineAndFindsItsAccountLater) {
    game.Start();
    UserData::Get().currencyData.ticketsAmount.Set(77);
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId();
    const int before = Diamonds();

    Wipe();
    connection.fault = Fault::NoConnection;
    game.Start();
    EXPECT_NE(CloudAccounts::Get().UserId(), user);
    UserData::Get().booksSaves.SaveOf("two_letters").currentChapterProgress.Set(2);
    for (int count = 0; count < 3; ++count) Buy();  // the same product again
    game.RunFor(10);
    connection.fault = Fault::None;
    game.RunFor(70);
    for (int start = 0; start < 2; ++start) {
        game.Restart();
        game.Start();
        game.RunFor(10);
        EXPECT_EQ(Diamonds(), before + 3 * 320) << "each payment counts once";
    }
    EXPECT_EQ(OnServer(diamonds), std::to_string(before + 3 * 320));
    EXPECT_EQ(CloudAccounts::Get().UserId(), user);
    EXPECT_EQ(*UserData::Get().currencyData.ticketsAmount, 77) << "the account's data wins";
    EXPECT_EQ(*UserData::Get().booksSaves.SaveOf("two_letters").currentChapterProgress, 2) << "missing data is added";
}

// The account has an order of the same product.
TEST_F(PaymentTest, OrderFromBeforeTheAccountWasFoundIsDelivered) {
    game.Start();
    game.RunFor(10);
    Buy();
    game.RunFor(10);
    Wipe();
    connection.fault = Fault::NoConnection;
    game.Start();
    StoreClient::Get().forced = StoreClient::Forced{.isSilent = true};
    std::vector<std::string> orders;
    for (const char* const product : {pack, "quenvel.hearts.20d"}) {  // the device only remembers the last request
        ShopService::Get().Purchase({.product = GameProduct::CreateCurrencyPack("", product, 555, 0)});
        game.RunFor(10);
        orders.push_back(UserData::Get().purchasingData.orders.Find(product)->number);
    }
    connection.fault = Fault::None;
    game.RunFor(70);
    game.Restart();
    game.Start();
    game.RunFor(70);
    const int before = Diamonds();
    StoreClient::Get().Responded.Raise({.product = pack, .order = orders[0], .transaction = "late"});
    game.RunFor(10);
    EXPECT_EQ(Diamonds(), before + 555);
}

// An order that was refused on another device has replaced the delivered one.
TEST_F(PaymentTest, OfflineStartDoesNotDeliverPaymentAgain) {
    game.Start();
    game.RunFor(10);
    BuyMembership();
    const int before = Diamonds();
    const Order refused{.rewards = {{RewardType::Diamond, "", 30}}};
    WriteFromOtherDevice("userdata/purchasingData/Orders/premium_month/", ToJson(json::value(ToJson(refused))));
    game.RunFor(70);
    connection.fault = Fault::NoConnection;
    game.Restart();
    game.Start();
    game.RunFor(10);
    connection.fault = Fault::None;
    game.RunFor(70);
    EXPECT_EQ(Diamonds(), before);
    EXPECT_EQ(OnServer(diamonds), std::to_string(before));
}

// The membership service knows the player by the ID from before the account was found. It merges the two IDs as soon
// as it can be reached.
TEST_F(PaymentTest, MembershipBoughtBeforeTheAccountWasFoundIsKept) {
    game.Start();
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId();
    const int before = Diamonds();
    Wipe();
    connection.fault = Fault::NoConnection;
    game.Start();
    BuyMembership();
    connection.fault = Fault::None;
    game.RunFor(70);
    for (const bool isSilent : {true, false, false}) {
        game.Restart();
        Memberships::Get().forced = {.isSilent = isSilent};
        game.Start();
        game.RunFor(isSilent ? 5 : 70);
        EXPECT_EQ(CloudAccounts::Get().UserId(), user);
        EXPECT_EQ(UserData::Get().purchasingData.formerCustomers->empty(), !isSilent);
        if (isSilent) game.SimulateKill();
    }
    EXPECT_TRUE(IsMember());
    EXPECT_EQ(SubscriptionService::CustomerId(), user);
    EXPECT_EQ(Diamonds(), before + 30);
    EXPECT_EQ(OnServer("userdata/purchasingData/FormerCustomers/"), "none");
}

// The account's data has no membership, and another ID of the player at the membership service.
TEST_F(PaymentTest, LateAccountDataDoesNotEndMembership) {
    game.Start();
    game.RunFor(10);
    const int before = Diamonds();
    UserData::Get().subscriptionServiceUserId.Set("former");
    game.RunFor(10);
    const std::string user = CloudAccounts::Get().UserId();
    const struct {
        Fault fault;
        bool isKilled;  // before the data has arrived
    } cases[] = {{Fault::NoData, true}, {Fault::NoData, false}, {Fault::NoConnection, false}};
    for (const auto& [fault, isKilled] : cases) {
        SCOPED_TRACE(isKilled ? "the game was killed" : "the game stayed open");
        Wipe();
        connection.fault = fault;
        game.Start();
        BuyMembership();
        if (isKilled) game.SimulateKill();
        connection.fault = Fault::None;
        if (isKilled) {
            game.Restart();
            game.Start();
        }
        game.RunFor(70);
        for (int start = 0; start < 2; ++start) {
            game.Restart();
            connection.fault = Fault::NoData;
            game.Start();
            game.RunFor(5);
            connection.fault = Fault::None;
            game.RunFor(70);
            EXPECT_EQ(CloudAccounts::Get().UserId(), user);
            EXPECT_EQ(SubscriptionService::CustomerId(), "former");
            EXPECT_TRUE(IsMember());
        }
    }
    EXPECT_EQ(Diamonds(), before + 3 * 30);
}

}  // namespace
}  // namespace Quenvel
