#include "core/network/connectivity_service.h"
#include "core/scenes/scenes_service.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/cross_sale_service.h"
#include "economy/memberships/expensive_vip_sub_window.h"
#include "economy/memberships/free_choices.h"
#include "economy/memberships/subscription_with_choices_window.h"
#include "economy/memberships/three_box_with_sub_window.h"
#include "economy/memberships/vip2_tiers_window.h"
#include "economy/memberships/vip_daily_windows.h"
#include "economy/offers/per_unit_offer_window.h"
#include "engine/net/json_lines.h"
#include "platform/product_analytics.h"
#include "tests/economy/memberships/membership_test.h"
#include "tests/ui/windows/every_window.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/reader_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

const CrossSaleWindowData coupon{.DiamondsFromInApp = 100, .SubData = {.SubscriptionId = "vip_coupon"}};

const EveryWindow windows[] = {
    {"Vip2TiersWindow", [] { Vip2TiersRule().Show("test", {}); }},
    EveryWindow::Of<ExpensiveVipSubWindow>(),
    EveryWindow::Of<ThreeBoxWithSubWindow>(),
    EveryWindow::Of<ThreeBoxUltimateSubWindow>(),
    EveryWindow::Of<CrossSaleVipWindowV2>(coupon),
    {"CouponDeclinedWindow",
     [] {
         WindowsManager::OpenWindow<CouponDeclinedWindow>().SetTexts("TXT_HIGHVALUE_DECLINED_COUPON",
                                                                     "TXT_HIGHVALUE_PROCESSING_PURCHASE");
     }},
};

class VipTest : public MembershipTest {
  protected:
    Vip2TiersDataHub& Hub() { return Data().premiumData.vip2TiersDataHub; }
    std::string TextOf(const char* name) {
        Node* const node = game.Find(name);
        const Text* const text = node ? node->FirstOf<Text>() : nullptr;
        return text ? text->GetText() : node && dynamic_cast<Text*>(node) ? dynamic_cast<Text*>(node)->GetText() : "";
    }
    void OpenTiers() {
        Vip2TiersRule().Show("test", {});
        game.RunFor(moment);
    }
    // Buys the VIP pass that replaces a pack, while the service doesn't respond.
    void BuyInPlaceOfPackWithoutResponse() {
        CrossSaleWindowData data = coupon;
        data.OnClosed = [this](const CrossSaleContinuationData& next) {
            continued.push_back(next.ContinueInAppPurchase);
        };
        WindowsManager::OpenWindow<CrossSaleVipWindowV2>(data, "test");
        game.RunFor(moment);
        Memberships::Get().forced->isSilent = true;
        game.Tap("buyButton");
    }
    std::vector<bool> continued;  // whether the pack is bought, for each time the window has closed
    // The offerings that were delivered, according to the player's orders. A repeated purchase counts once.
    std::vector<std::string> Bought() {
        std::vector<std::string> products;
        for (const char* const key : {"vip_cheap", "vip_cheap_plus", "vip_lux", "vip_lux_again", "vip_coupon",
                                      "vip_coupon_trial", "vip_box_1", "vip_box_2", "vip_box_3"}) {
            const Order* const order = Data().purchasingData.orders.Find(Load(key)->package.product);
            if (order && order->delivered) products.emplace_back(key);
        }
        return products;
    }
};

TEST_F(VipTest, CheapTierFirstOffersABetterDeal) {
    struct Case {
        const char* button;
        std::vector<std::string> bought;
        int choices;
    };
    OpenTiers();
    game.Picture("vip2_tiers_window");
    for (const Case& c : {Case{"back", {}, 0}, Case{"close", {"vip_cheap"}, 4}}) {
        game.Tap("cheap");
        game.RunFor(moment);
        game.Picture("vip2_upsell");
        EXPECT_THAT(TextOf("buy"), HasSubstr("$7.99"));
        game.Tap(c.button);
        game.RunFor(moment);
        EXPECT_EQ(Bought(), c.bought);
        EXPECT_EQ(Hub().freeChoicesAmount, c.choices);
    }
    // The luxury days of the cheap tier: four free choices, of which two are shown.
    EXPECT_TRUE(WindowsManager::IsWindowOpen<ExpensiveVipDailyRewardWindow>());
    EXPECT_FALSE(WindowsManager::IsWindowOpen<Vip2TiersWindow>());
    EXPECT_EQ(FreeChoices::Shown(FreeChoices::Stock::Vip2Tiers).left, 2);
    EXPECT_FALSE(Vip2TiersRule().CanShow());
}

TEST_F(VipTest, BetterDealIsSoldAtItsPrice) {
    OpenTiers();
    game.Tap("cheap");
    game.RunFor(moment);
    game.Tap("buy");
    game.RunFor(moment);
    EXPECT_THAT(Bought(), ElementsAre("vip_cheap_plus"));
    EXPECT_EQ(Hub().freeChoicesAmount, 3);
}

TEST_F(VipTest, LuxuryTierIsCheaperTheThirdTime) {
    Data().premiumData.highValueVip2ShownCount.Set(2);
    OpenTiers();
    game.Picture("vip2_tiers_discount");
    EXPECT_EQ(TextOf("oldPriceLabel"), "$9.99");
    EXPECT_THAT(TextOf("buyButton"), HasSubstr("$7.99"));
    game.Tap("buyButton");
    game.RunFor(moment);
    EXPECT_THAT(Bought(), ElementsAre("vip_lux_again"));
    EXPECT_EQ(Hub().freeChoicesAmount, 4);
}

TEST_F(VipTest, LuxuryTierKeepsItsPriceWithoutACheaperOffering) {
    Switch(keys::HighValueVip2Data, "{}");
    OpenTiers();
    EXPECT_THAT(TextOf("buyButton"), HasSubstr("$9.99"));
}

TEST_F(VipTest, LuxuryTierKeepsItsBenefitsForThePriceOfTheCheapTier) {
    Switch(keys::HighValueVip2Data, R"({"ReplacedLuxOfferingKey": "vip_cheap", "LuxBenefitsForCheapOfferDays": 7})");
    OpenTiers();
    EXPECT_TRUE(game.Find("oldPriceLabel"));
    EXPECT_FALSE(game.Find("discountLabel")) << "no percentage is configured";
    TapAndWait("buyButton");
    EXPECT_THAT(Bought(), ElementsAre("vip_cheap"));
    EXPECT_EQ(FreeChoices::Shown(FreeChoices::Stock::Vip2Tiers).left, 4);
    EXPECT_EQ(FreeChoices::LuxuryDaysLeft(), 0) << "they don't end after some days";
}

TEST_F(VipTest, PassDoesNotListBenefitsThatItDoesNotInclude) {
    Switch(keys::Vip2TiersData, R"({"Cheap": {"OfferingKey": "vip_cheap"}, "Lux": {"OfferingKey": "vip_lux"},
        "CheapCrossSale": {"OfferingKey": "vip_cheap_plus"}})");
    OpenTiers();
    EXPECT_THAT(game.Texts(), AllOf(Contains("$9.99 a week"), Not(Contains(StartsWith("0 ")))));
    CloseWindows();
    Switch(keys::SubscriptionChoicesData,
           R"({"choicesSubscriptionData": [{"offeringKey": "vip_choices_1", "choices": 1},
        {"offeringKey": "vip_choices_2", "choices": 2}, {"offeringKey": "vip_choices_4", "choices": 4}]})");
    WindowsManager::OpenWindow<SubscriptionWithChoicesWindow>();
    game.RunFor(moment);
    EXPECT_THAT(game.Texts(), AllOf(Contains("4"), Not(Contains(StartsWith("0 ")))));
}

TEST_F(VipTest, OfferThatIsNotConfiguredIsReportedAsClosed) {
    for (const RemoteKey& key : {keys::Vip2TiersData, keys::ExpensiveVIPData}) Switch(key, "{}");
    OpenTiers();
    WindowsManager::OpenWindow<CrossSaleVipWindowV2>({});
    WindowsManager::OpenWindow<ExpensiveVipSubWindow>({});
    game.RunFor(10);  // reports go out one by one
    EXPECT_EQ(FrontWindow(), "Books");
    std::vector<std::string> closed;
    for (const json::value& line : ReadJsonLines(game->folders.cloud / "outbox" / "cloud_analytics.jsonl"))
        if (line.at("event") == "paid_offer_closed_2")
            closed.emplace_back(line.at_pointer("/parameters/2/1").as_string());
    EXPECT_THAT(closed, ElementsAre("HighValueVipTwoSubOffer", "HighValueVip2Window", "HighValueVipPassOffer"));
}

// Even if two boxes sell the same membership.
TEST_F(VipTest, BoxGrantsItsDiamondsOnce) {
    const int before = Diamonds();
    Switch(keys::ThreeBoxWithSubData, R"({"threeBoxWithSubData": [{"offeringKey": "vip_box_2", "diamonds": 50, "id": 1},
        {"offeringKey": "vip_box_2", "diamonds": 1200, "id": 2}]})");
    WindowsManager::OpenWindow<ThreeBoxWithSubWindow>("test");
    game.RunFor(3);
    game.Picture("three_box_with_sub_window");
    EXPECT_THAT(game.Texts(), Contains("1,200"));
    game.Tap(*game.Find("offer2")->FindNode("buyButton"));
    game.RunFor(moment);
    EXPECT_THAT(Bought(), ElementsAre("vip_box_2"));
    CloseWindows();
    EXPECT_EQ(Diamonds(), before + 1200);
    EXPECT_TRUE(Data().offerData.treePacksSubscriptionBought);
}

TEST_F(VipTest, PackPurchaseContinuesOnceWhateverHappensToTheVipPass) {
    struct Case {
        const char* name;
        bool isTrial;
        std::function<void()> act;
        bool continuesPurchase, isOverridden;
        int diamonds;
    };
    const auto tap = [this](const char* name) { return [this, name] { game.Tap(name); }; };
    for (const Case& c :
         {Case{"declined", false, tap("noButton"), true, false, 0},
          Case{"the scene changes", false, [] { ScenesService::Get().LoadMenuScene(); }, false, false, 0},
          Case{"instead of the pack", false, tap("buyButton"), false, false, 100},
          Case{"in addition to the pack", true, tap("buyButton"), true, true, 0}}) {
        SCOPED_TRACE(c.name);
        Data().readerData.SetPremiumUnlimitedReader(false);
        const int before = Diamonds();
        std::vector<CrossSaleContinuationData> continued;
        CrossSaleWindowData data = coupon;
        if (c.isTrial) data.SubData = {.SubscriptionId = "vip_coupon_trial", .IsTrial = true};
        data.OnClosed = [&continued](const CrossSaleContinuationData& next) { continued.push_back(next); };
        WindowsManager::OpenWindow<CrossSaleVipWindowV2>(data, "test");
        game.RunFor(moment);
        c.act();
        game.RunFor(moment);
        while (RewardService::Get().IsShowing()) CloseWindows();
        CloseWindows();
        ASSERT_EQ(continued.size(), 1);
        EXPECT_EQ(continued.front().ContinueInAppPurchase, c.continuesPurchase);
        EXPECT_EQ(continued.front().OverridePurchase, c.isOverridden);
        EXPECT_EQ(Diamonds(), before + c.diamonds);
    }
    EXPECT_TRUE(Hub().vip2TiersActive);
}

TEST_F(VipTest, LateConfirmationDeliversOnceWithoutARestart) {
    const int before = Diamonds();
    BuyInPlaceOfPackWithoutResponse();
    ASSERT_TRUE(game.RunUntil([] { return FrontWindow() == "ErrorMessageWindow"; }));
    game.Press(Key::Escape);
    game.RunFor(moment);
    TapAndWait("buyButton");
    EXPECT_EQ(FrontWindow(), "ErrorMessageWindow") << "nothing else is sold while the payment is pending";
    CloseWindows();
    EXPECT_THAT(continued, ElementsAre(false));
    Memberships::Get().forced->isSilent = false;
    EXPECT_TRUE(game.RunUntil([] { return Service().HasAccess(AccessKind::VipPass); }));
    EXPECT_EQ(Diamonds(), before + 100);
}

TEST_F(VipTest, LateConfirmationIsReportedAfterTheWindowHasClosed) {
    WindowsManager::OpenWindow<ExpensiveVipSubWindow>({}, "test");
    game.RunFor(moment);
    Memberships::Get().forced->isSilent = true;
    game.Tap("buyButton");
    ASSERT_TRUE(game.RunUntil([] { return FrontWindow() == "ErrorMessageWindow"; }));
    CloseWindows();
    Memberships::Get().forced->isSilent = false;
    ASSERT_TRUE(game.RunUntil([] { return Service().HasAccess(AccessKind::VipPass); }));
    game.RunFor(moment);
    EXPECT_EQ(ProductAnalytics::UserProperties().at("subscription_id_2"), "vip_daily");
}

// The service doesn't confirm the payment, and the player continues without waiting for it.
TEST_F(VipTest, PackIsNotBoughtWhileThePassThatReplacesItMayBePaid) {
    BuyInPlaceOfPackWithoutResponse();
    game.RunFor(10);
    TapAndWait("leave");
    TapAndWait("noButton");
    EXPECT_THAT(continued, ElementsAre(false));
    EXPECT_THAT(game.Texts(), Contains("The store is taking its time"));
}

// The window that sold the first pass closes. Another window that was opened in the meantime doesn't sell a second one.
TEST_F(VipTest, LateConfirmationPreventsASecondPass) {
    const int before = Diamonds();
    WindowsManager::OpenWindow<ThreeBoxWithSubWindow>("test");
    game.RunFor(3);
    Memberships::Get().forced->isSilent = true;
    game.Tap(*game.Find("offer1")->FindNode("buyButton"));
    ASSERT_TRUE(game.RunUntil([] { return FrontWindow() == "ErrorMessageWindow"; }));
    game.Press(Key::Escape);
    game.RunFor(moment);
    OpenTiers();
    Memberships::Get().forced->isSilent = false;
    ASSERT_TRUE(game.RunUntil([] { return Service().HasAccess(AccessKind::VipPass); }));
    game.RunFor(moment);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<ThreeBoxWithSubWindow>());
    EXPECT_EQ(Diamonds(), before + 50);
    EXPECT_THAT(game.Texts(), Contains("+50"));
    while (FrontWindow() != "HighValueVipTwoSubOffer") {
        WindowsManager::GetTopWindow()->Close();
        game.RunFor(moment);
    }
    TapAndWait("buyButton");
    EXPECT_EQ(FrontWindow(), "RestoreWindow");
    EXPECT_THAT(Bought(), ElementsAre("vip_box_1"));
}

TEST_F(VipTest, PackPurchaseIsInterruptedOnceADay) {
    int continuedPurchases = 0;
    const auto buy = [&](const char* pack) {
        CrossSaleService::ShowCrossSale(
            pack, 100, [&](const CrossSaleContinuationData&) { ++continuedPurchases; }, true);
        game.RunFor(moment);
        return WindowsManager::IsWindowOpen<CrossSaleVipWindowV2>();
    };
    EXPECT_FALSE(buy("quenvel.hearts.5d")) << "this pack has no offer in the shop";
    EXPECT_EQ(continuedPurchases, 1);
    ConnectivityService::Get().testerAddress = [] { return IpResponseJson{.ip = "1.1.1.1", .country = "IN"}; };
    EXPECT_FALSE(buy("quenvel.hearts.10d")) << "no membership is sold in this country";
    EXPECT_EQ(continuedPurchases, 2);
    ConnectivityService::Get().testerAddress = {};
    EXPECT_TRUE(buy("quenvel.hearts.10d"));
    EXPECT_EQ(continuedPurchases, 2);
    game.Tap("noButton");
    EXPECT_EQ(continuedPurchases, 3);
    CloseWindows();
    EXPECT_FALSE(buy("quenvel.hearts.10d"));
    EXPECT_EQ(continuedPurchases, 4);
    game->engine.loop.SetNow(GameTimeService::Now().PlusDays(-400));  // the clock was wrong
    EXPECT_TRUE(buy("quenvel.hearts.10d"));
}

// The game is killed after the purchase, and must not deliver it a second time.
TEST_F(VipTest, PassIsDeliveredOnceAfterAKill) {
    Switch(keys::EnableExpensiveVIP, "1");
    Switch(keys::EnableVip2Tiers, "0");
    ExpensiveVipRule().Show("test", {});
    game.RunFor(moment);
    game.Picture("expensive_vip_sub_window");
    game.Tap("buyButton");
    game.RunFor(moment);
    EXPECT_EQ(Data().premiumData.expensiveVipDataHub.freeChoicesAmount, 3);
    game.SimulateKill();
    game.Restart();
    Start();
    EXPECT_TRUE(Data().premiumData.expensiveVipDataHub.expensiveVipBought);
    EXPECT_EQ(Data().premiumData.expensiveVipDataHub.freeChoicesAmount, 3);
}

// The pass has expired while the membership service was silent. The next pass comes without free choices.
TEST_F(VipTest, FreeChoicesAreNotTransferredToTheNextPass) {
    OpenTiers();
    TapAndWait("buyButton");
    Memberships::Get().End(Data().purchasingData.orders.Find("vip_lux")->transaction);
    const DateTime later = GameTimeService::Now().PlusDays(9);
    game.Restart();
    game->engine.loop.SetNow(later);
    Memberships::Get().forced = {.isSilent = true};
    game.Start();
    game.RunFor(35);
    CloseWindows();
    Memberships::Get().forced->isSilent = false;
    WindowsManager::OpenWindow<ThreeBoxWithSubWindow>("test");
    game.RunFor(3);
    ASSERT_FALSE(Service().HasAccess(AccessKind::VipPass));
    game.Tap(*game.Find("offer1")->FindNode("buyButton"));
    CloseWindows();
    ASSERT_TRUE(Service().HasAccess(AccessKind::VipPass));
    EXPECT_FALSE(FreeChoices::HasAny(FreeChoices::Stock::Vip2Tiers));
}

// A player who tries the VIP pass in addition to a pack has to pay for the pack next, before anything else.
TEST_F(VipTest, NothingCoversThePurchaseDialogOfThePack) {
    Memberships::Get().forced.reset();
    WindowsManager::OpenWindow<PerUnitOfferWindow>({.text = "Take his hand", .price = 17}, "test");
    game.RunFor(moment);
    game.Tap(*game.Find("offer2")->FindNode("buyButton"));
    game.RunFor(moment);
    TapAndWait("buyButton");
    TapAndWait("applyButton");
    game.RunFor(moment);
    EXPECT_EQ(FrontWindow(), "EditorPurchaserWindow");
}

TEST_F(VipTest, UltimatePassUnlocksAllChapters) {
    WindowsManager::OpenWindow<ThreeBoxUltimateSubWindow>("test");
    game.RunFor(3);
    ASSERT_THAT(game.Texts(), Contains("Every chapter, no tickets needed"));
    ASSERT_FALSE(Data().readerData.IsAnyUnlimitedReader());
    game.Tap(*game.Find("offer1")->FindNode("buyButton"));
    CloseWindows();
    EXPECT_TRUE(Data().readerData.IsAnyUnlimitedReader());
}

TEST_F(VipTest, BoxesAreReportedWithTheirNumbers) {
    WindowsManager::OpenWindow<ThreeBoxWithSubWindow>("test");
    game.RunFor(10);  // reports go out one by one
    game.Tap(*game.Find("offer2")->FindNode("buyButton"));
    game.RunFor(moment);
    std::map<std::string, json::object> sent;
    for (const json::object& event : game.Events())
        sent[std::string(event.at("event").as_string())] = event.at("parameters").as_object();
    EXPECT_EQ(sent["paid_offer_shown_2"]["type"], "special_offer_screen");
    EXPECT_EQ(sent["paid_offer_shown_2"]["product_names"], "1,2,3");
    EXPECT_EQ(sent["universal_special_offer_shown"]["image_name"], "12");
    EXPECT_EQ(sent["reward_claimed_2"]["detail"], "ThreeBoxWithSub");
    EXPECT_EQ(*Data().purchasingData.firstPurchaseWindowName, "ThreeBoxWithSub");
}

}  // namespace
}  // namespace Quenvel
