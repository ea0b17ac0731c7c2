#include <gtest/gtest.h>

#include "cloud/cloud_game.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/shop_service.h"
#include "engine/text/json.h"
#include "engine/text/strings.h"
#include "platform/random_id.h"
#include "platform/store_client.h"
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

}  // namespace
}  // namespace Quenvel
