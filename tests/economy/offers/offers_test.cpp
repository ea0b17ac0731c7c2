#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "core/time/game_time_service.h"
#include "economy/offers/four_boxes_window.h"
#include "economy/offers/offers_sequence.h"
#include "economy/offers/offers_waterfall_service.h"
#include "economy/offers/per_unit_offer_window.h"
#include "economy/offers/shop_window_upsell.h"
#include "economy/offers/subscription_upsell_windows.h"
#include "economy/offers/top_up_liveops_window.h"
#include "economy/offers/upsell_close_window.h"
#include "economy/offers/upsells.h"
#include "economy/rewards/shop_service.h"
#include "economy/shop/shop_prices.h"
#include "engine/storage/files.h"
#include "engine/text/strings.h"
#include "tests/helpers/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::Not;

// The offer runs for two weeks, followed by a pause of two weeks.
void SetClockToFourBoxes() {
    const auto config = RemoteConfigProvider::GetOrDefault<FourBoxesDataContainer>(keys::FourBoxesData);
    const DateTime begin = FourBoxesOfferData::Read(config.offersData.begin()->second).startTime;
    GameTimeService::Get().SetTesterTime(begin.PlusDays(1));
}

const GameProduct pack = GameProduct::CreateCurrencyPack("", "quenvel.hearts.20d", 700, 10);
const EveryWindow windows[] = {
    {"PerUnitOfferWindow",
     [] { WindowsManager::OpenWindow<PerUnitOfferWindow>({.text = "Take the key, and his hand", .price = 17}); }},
    EveryWindow::Of<PerUnitOfferWindowUpsell>(),
    {"ShopWindowUpsell", [] { WindowsManager::OpenWindow<ShopWindowUpsell>(pack); }},
    EveryWindow::Of<VipUpsellWindow>(),
    EveryWindow::Of<UpsellPremiumSubscription>(),
    {"UpsellCloseWindow", [] { UpsellCloseWindow::Ask({}); }},
    EveryWindow::Of<TopUpLiveopsWindow>(),
    {"FourBoxesWindow",
     [] {
         SetClockToFourBoxes();
         WindowsManager::OpenWindow<FourBoxesWindow>();
     }},
};

class OffersTest : public testing::Test {
  protected:
    TestGame game{0.25f};
    UserData* data;

    OffersTest() {
        game.Start();
        game.RunFor(0.5);
        data = &UserData::Get();
        StoreClient::Get().forced = StoreClient::Forced{};
    }
    std::string FrontWindow() {
        const DefaultWindow* const window = WindowsManager::GetTopWindow();
        return window ? window->analyticName : "";
    }
    void Tap(const char* name) {
        game.Tap(name);
        game.RunFor(2.5);
    }
    void TapIn(const char* place, const char* name) {
        game.Tap(*game.Find(place)->FindNode(name));
        game.RunFor(2.5);
    }
    int Diamonds() { return data->currencyData.diamondsAmount; }
};

TEST_F(OffersTest, MissingDiamondsLeadToAPurchaseAndItsUpsell) {
    const int before = Diamonds();
    EXPECT_FALSE(data->currencyData.TrySpendDiamonds(
        before + 1, {.source = "book", .itemName = "answer", .wanted = "Take the key"}));
    game.RunFor(1);
    EXPECT_EQ(FrontWindow(), "PerUnitOfferThreeBoxes");
    EXPECT_THAT(game.Texts(), Contains("Take the key"));
    EXPECT_THAT(game.Texts(), Contains(std::to_string(before + 1)));
    EXPECT_THAT(game.Texts(), Contains("$0.33 each"));
    TapIn("offer2", "buyButton");
    EXPECT_EQ(FrontWindow(), "HighValueVip2Window");
    Tap("noButton");
    game.RunFor(1);
    EXPECT_EQ(Diamonds(), before + 255) << "the purchase continues";
    EXPECT_EQ(FrontWindow(), "PackRewardWindow");
    Tap("collect");
    EXPECT_EQ(FrontWindow(), "UpsellAfterPerUnitWindow");
    TapIn("offer2", "buyButton");
    EXPECT_EQ(Diamonds(), before + 255 * 3);
    Tap("collect");
    EXPECT_EQ(FrontWindow(), "Books") << "no further offer follows a purchase";
}

TEST_F(OffersTest, PackIsShownBeforeWhatFollowsAMembershipBoughtWithIt) {
    Memberships::Get().forced = Memberships::Forced{};
    WindowsManager::OpenWindow<PerUnitOfferWindow>({.text = "Take the key", .price = 17});
    game.RunFor(1);
    TapIn("offer2", "buyButton");
    Tap("buyButton");
    game.RunFor(1);
    EXPECT_EQ(FrontWindow(), "PackRewardWindow");
    EXPECT_THAT(game.Texts(), Contains("+255"));
    Tap("collect");
    EXPECT_EQ(FrontWindow(), "UpsellAfterPerUnitWindow");
    Tap("askAndCloseButton");
    Tap("okButton");
    EXPECT_EQ(FrontWindow(), "ExpensiveVipDailyRewardWindow");
}

// Members can tap their balance right after a paid answer that was free for them.
TEST_F(OffersTest, AnswerThatWasFreeIsShownWithTheUsualPrice) {
    OffersWaterfallService::Get().RestartWaterfall({.text = "Take the key", .price = 0});
    game.RunFor(1);
    EXPECT_THAT(game.Texts(), testing::IsSupersetOf({"Take the key", "17"}));
}

TEST_F(OffersTest, EachOfferClosesWithOneTap) {
    OffersWaterfallService::Get().RestartWaterfall();
    game.RunFor(1);
    Tap("closeButton");
    EXPECT_EQ(FrontWindow(), "Shop");
    Tap("closeButton");
    EXPECT_EQ(FrontWindow(), "Books");
}

TEST_F(OffersTest, DoubledPackIsOfferedOnceForEachPack) {
    const GameProduct other = GameProduct::CreateCurrencyPack("", "quenvel.hearts.2d", 50, 0);
    EXPECT_TRUE(Upsells::TryStart(UpsellPlace::Shop, pack));
    EXPECT_FALSE(Upsells::TryStart(UpsellPlace::Shop, pack));
    EXPECT_TRUE(Upsells::TryStart(UpsellPlace::Shop, other));
    EXPECT_FALSE(Upsells::TryStart(UpsellPlace::None, other));
    RemoteConfigProvider::Get().Override(keys::EnableUpsell, "0");
    EXPECT_FALSE(Upsells::TryStart(UpsellPlace::PerUnit, other));
}

TEST_F(OffersTest, StruckPriceIsNotHigherThanThatOfTheSamePackTwice) {
    WindowsManager::OpenWindow<ShopWindowUpsell>(*FindShopProduct("quenvel.hearts.6d"));
    game.RunFor(1);
    EXPECT_THAT(game.Texts(), Contains("$11.98")) << "two hot deals; in separate packs, it would be $13.96";
}

TEST_F(OffersTest, ClosingAnUpsellNeedsConfirmation) {
    WindowsManager::OpenWindow<ShopWindowUpsell>(pack);
    game.RunFor(1);
    game.Tap("askAndCloseButton");
    game.RunFor(0.5);
    EXPECT_FALSE(game.Find("dismissButton")->IsInteractive());
    game.RunFor(3);
    Tap("dismissButton");
    EXPECT_EQ(FrontWindow(), "UpsellAfterShopInappWindow");
    Tap("askAndCloseButton");
    Tap("okButton");
    EXPECT_EQ(FrontWindow(), "Books");
    game.RunFor(5);  // reports go out one by one
    EXPECT_THAT(ReadFile(game->folders.cloud / "outbox" / "cloud_analytics.jsonl").value_or(""),
                testing::ContainsRegex(R"("paid_offer_closed_2".*"UpsellExitModal")"));
}

// --- Goals -----------------------------------------------------------------------------------------------------------

TEST_F(OffersTest, ReachedGoalPaysOnce) {
    data->retentionData.sessionCount.Set(1);
    data->purchasingData.RegisterPurchase(4.99f);
    EXPECT_EQ(data->purchasingData.totalPurchasesSumTopupLiveops, 0) << "purchases count from the second session on";
    data->retentionData.sessionCount.Set(2);
    const std::vector<TopUpLevel> levels = TopUpLiveops::GetActiveLevels();
    ASSERT_EQ(levels.size(), 2u);
    EXPECT_FALSE(TopUpLiveops::Claim(levels[0]));
    data->purchasingData.RegisterPurchase(4.99f);
    EXPECT_EQ(TopUpLiveops::GetProgress(levels[1]).left, "$15.00");

    const int before = Diamonds();
    WindowsManager::OpenWindow<TopUpLiveopsWindow>();
    game.RunFor(1);
    EXPECT_THAT(game.Texts(), Contains("$4.99/$4.99"));
    game.Tap(*game.Find("rewardPopupsParent")->FindNode("button"));
    EXPECT_FALSE(TopUpLiveops::Claim(levels[0]));
    game.RunFor(3);
    EXPECT_EQ(Diamonds(), before + 40);
    EXPECT_EQ(TopUpLiveops::GetActiveLevels().size(), 1u);
}

TEST_F(OffersTest, OnlyGoalsOnTheScreenAreReported) {
    RemoteConfigProvider::Get().Override(
        keys::TopUpLiveopsData,
        R"({"Levels": [{"Index": 1, "Goal": "quenvel.hearts.5d"}, {"Index": 2, "Goal": "quenvel.hearts.10d"},
                       {"Index": 3, "Goal": "quenvel.hearts.20d"}]})");
    WindowsManager::OpenWindow<TopUpLiveopsWindow>();
    game.RunFor(1);
    Scroll& goals = *dynamic_cast<Scroll*>(game.Find("rewardPopupsParent"));
    goals.SetOffset(10'000);
    game.RunFor(1);
    game.Tap(*goals.Nodes()[2]->FindNode("button"));
    game.RunFor(1);
    ASSERT_EQ(FrontWindow(), "Shop");
    Tap("closeButton");
    game.RunFor(10);  // events are sent one by one
    EXPECT_THAT(game.EventValues("offer_shown", "window"),
                testing::ElementsAre("TopUpLiveOpsLvl1", "TopUpLiveOpsLvl3", "TopUpLiveOpsLvl1"));
}

TEST_F(OffersTest, GoalWithoutAPriceIsIgnored) {
    RemoteConfigProvider::Get().Override(
        keys::TopUpLiveopsData,
        R"({"Levels": [{"Index": 1, "Goal": "unknown", "Rewards": [{"type": 0, "amount": 40}]}]})");
    EXPECT_FALSE(TopUpLiveops::IsFeatureEnabled());
    EXPECT_FALSE(TopUpLiveops::Claim({.index = 1, .goal = "unknown"}));
    EXPECT_TRUE(data->commonData.topUpLiveopsRewardsGained->empty());
}

// --- Four boxes ------------------------------------------------------------------------------------------------------

TEST_F(OffersTest, FourBoxesPopUpOnceWhileTheyRun) {
    SetClockToFourBoxes();
    data->retentionData.sessionCount.Set(2);
    EXPECT_FALSE(FourBoxes::GetAdvertisedOffer());
    data->retentionData.sessionCount.Set(3);
    EXPECT_TRUE(FourBoxes::GetAdvertisedOffer());
    FourBoxesChecker checker;
    IPopUp& popUp = checker;
    EXPECT_TRUE(popUp.Check());
    bool isClosed = false;
    popUp.Show([&] { isClosed = true; });
    game.RunFor(1);
    EXPECT_FALSE(popUp.Check());
    const int before = Diamonds();
    TapIn("box4", "button");
    EXPECT_TRUE(isClosed);
    EXPECT_EQ(Diamonds(), before + 980);
    GameTimeService::Get().SetTesterTime(FourBoxes::GetCurrentOffer()->data.endTime);
    EXPECT_FALSE(FourBoxes::GetCurrentOffer());
}

// Otherwise, the next pop-up would cover the purchase dialog.
TEST_F(OffersTest, OfferThatEndsDuringItsPurchaseClosesAfterwards) {
    StoreClient::Get().forced.reset();
    SetClockToFourBoxes();
    bool isClosed = false;
    WindowsManager::OpenWindow<FourBoxesWindow>("test", [&isClosed] { isClosed = true; });
    game.RunFor(1);
    TapIn("box1", "button");
    ASSERT_EQ(FrontWindow(), "EditorPurchaserWindow");
    GameTimeService::Get().SetTesterTime(FourBoxes::GetCurrentOffer()->data.endTime);
    game.RunFor(3);
    EXPECT_FALSE(isClosed);
    Tap("closeButton");
    EXPECT_TRUE(isClosed);
}

TEST_F(OffersTest, FourBoxesRepeatAfterAPauseOfTheSameLength) {
    const std::pair<DateTime, bool> days[] = {{DateTime(2026, 4, 21), true},     {DateTime(2027, 1, 10, 23), true},
                                              {DateTime(2027, 1, 11, 1), false}, {DateTime(2027, 1, 24, 23), false},
                                              {DateTime(2027, 1, 25, 1), true},  {DateTime(2031, 7, 8), true}};
    std::set<std::string> marks;
    for (const auto& [now, isRunning] : days) {
        SCOPED_TRACE(now.ToText());
        game.Restart();
        game->engine.loop.SetNow(now);
        game.Start();
        const std::optional<FourBoxes::Offer> offer = FourBoxes::GetCurrentOffer();
        ASSERT_EQ(offer.has_value(), isRunning);
        if (!offer) continue;
        EXPECT_LE(offer->data.endTime, now.PlusDays(14));
        EXPECT_TRUE(marks.insert(offer->Mark()).second);
    }
}

TEST_F(OffersTest, NextFourBoxesBeginInAGameThatStaysOpen) {
    game.Restart();
    game->engine.loop.SetNow(DateTime(2027, 1, 11, 1));
    game.Start();
    for (const auto& [now, isRunning] :
         {std::pair{DateTime(2027, 1, 24, 23), false}, {DateTime(2027, 1, 25, 1), true}}) {
        game->engine.loop.SetNow(now);
        EXPECT_EQ(FourBoxes::GetCurrentOffer().has_value(), isRunning);
    }
}

TEST_F(OffersTest, UnavailableProductsAreNotAdvertised) {
    game.Restart();
    StoreClient::Get().forced = StoreClient::Forced{StoreFailure::PurchasingUnavailable};
    game.Start();
    game.RunFor(0.5);
    SetClockToFourBoxes();
    EXPECT_FALSE(UserData::Get().currencyData.TrySpendDiamonds(1234, {.source = "book", .itemName = "answer"}));
    game.RunFor(1);
    EXPECT_EQ(FrontWindow(), "Shop") << "it shows that the store isn't available";
    UserData::Get().retentionData.sessionCount.Set(3);
    EXPECT_TRUE(FourBoxes::GetCurrentOffer());
    EXPECT_FALSE(FourBoxes::GetAdvertisedOffer());
    EXPECT_TRUE(TopUpLiveops::IsFeatureEnabled());
    EXPECT_FALSE(TopUpLiveops::IsAdvertised());
}

// For example, because of a typing error in the name of the amount.
TEST_F(OffersTest, PacksWithoutDiamondsAreNotSold) {
    SetClockToFourBoxes();
    data->retentionData.sessionCount.Set(3);
    ASSERT_TRUE(FourBoxes::GetAdvertisedOffer());
    ASSERT_TRUE(PerUnitOfferRule().TryShow("test", {}));
    WindowsManager::GetTopWindow()->Close();
    RemoteConfigProvider& values = RemoteConfigProvider::Get();
    for (const RemoteKey key : {keys::FourBoxesData, keys::PerUnitOffer2Data}) {
        std::string text = ReplaceAll(values.TextOf(key), "Box1DiamondsAmount\"", "Box1Diamonds\"");
        values.Override(key, ReplaceAll(std::move(text), "diamondAmount", "diamonds"));
    }
    EXPECT_FALSE(FourBoxes::GetAdvertisedOffer());
    EXPECT_FALSE(PerUnitOfferRule().TryShow("test", {}));
}

void OfferBoxesWithMembership(const std::string& key) {
    GameTimeService::Get().SetTesterTime(DateTime(2026, 1, 15));
    std::string boxes;
    for (int i = 1; i <= 4; ++i)
        boxes += fmt::format(R"(, "Box{0}DiamondsAmount": {0}0, "Box{0}ProductId": "quenvel.hearts.2d")", i);
    RemoteConfigProvider::Get().Override(
        keys::FourBoxesData, R"({"ID": "x", "OffersData": {"all": {"StartTime": "2026-01-01", "EndTime": "2026-02-01",
            "IsSubsAvailable": true, "Box1SubId": ")" +
                                 key + R"(", "Box3SubId": ")" + key + '"' + boxes + "}}}");
}

TEST_F(OffersTest, OfferThatFailsToLoadPopsUpOnlyOnce) {
    OfferBoxesWithMembership("nothing like it");
    data->retentionData.sessionCount.Set(3);
    FourBoxesChecker checker;
    IPopUp& popUp = checker;
    ASSERT_TRUE(popUp.Check());
    popUp.Show({});
    game.RunFor(2);
    EXPECT_EQ(FrontWindow(), "Books");
    EXPECT_FALSE(popUp.Check());
}

TEST_F(OffersTest, MembershipFromABoxLeadsToTheOtherMembership) {
    Memberships::Get().forced = Memberships::Forced{};
    OfferBoxesWithMembership("vip_choices_2");
    const int before = Diamonds();
    WindowsManager::OpenWindow<FourBoxesWindow>();
    game.RunFor(1);
    EXPECT_THAT(game.Texts(), Contains("$6.99 a week"));
    game.Picture("four_boxes_with_a_membership");
    EXPECT_EQ(game.Find("box1")->FindNode("button")->OnStage().h, game.Find("box2")->FindNode("button")->OnStage().h);
    TapIn("box3", "button");
    EXPECT_EQ(Diamonds(), before + 30) << "box 1 sells the same membership with 10 diamonds";
    EXPECT_TRUE(SubscriptionService::Get().HasAccess(AccessKind::VipPass));
    for (int taps = 0; taps < 3 && FrontWindow() != "UpsellAfterVipPassWindow"; ++taps) {
        if (game.Find("collect"))
            Tap("collect");
        else if (game.Find("closeButton"))
            Tap("closeButton");
        else
            game.RunFor(1);
    }
    EXPECT_EQ(FrontWindow(), "UpsellAfterVipPassWindow");
    EXPECT_THAT(game.Texts(), Not(Contains("held for you:"))) << "it has no countdown";
    Tap("buyButton");
    EXPECT_TRUE(SubscriptionService::Get().HasAccess(AccessKind::PremiumAccess));
}

TEST_F(OffersTest, SeenOfferStaysUntilItEnds) {
    GameTimeService::Get().SetTesterTime(DateTime(2026, 1, 15));
    const std::string dates = R"("StartTime": "2026-01-01", "EndTime": "2026-02-01")";
    RemoteConfigProvider::Get().Override(
        keys::FourBoxesData, fmt::format(R"({{"ID": "x", "OffersData": {{"poor": {{{0}, "TargetSegments": ["whale"]}},
            "mine": {{{0}, "TargetSegments": ["highnp"]}}, "all": {{{0}}}}}}})",
                                         dates));
    data->SetCurrentSegment(PaySegment::HighNP);
    EXPECT_EQ(FourBoxes::GetCurrentOffer()->key, "mine");
    data->offerData.fourBoxesSpecialOfferShown.AddIfMissing("x_all");
    EXPECT_EQ(FourBoxes::GetCurrentOffer()->key, "all");
}

TEST_F(OffersTest, BoughtAndSkippedOffersAreCounted) {
    const Stored<OffersSequenceData, AsJsonText>& counts = data->offerData.offersSequenceData;
    OffersSequence::CountPricePerChoiceSkipped();
    EXPECT_EQ(counts->PricePerChoiceSkippedTimesInRowIfUserPayer, 0) << "only counted for players who have paid";
    data->purchasingData.madePurchase.Set(true);
    OffersSequence::CountPricePerChoiceSkipped();
    EXPECT_EQ(counts->PricePerChoiceSkippedTimesInRowIfUserPayer, 1);
    OffersSequence::CountPricePerChoiceBought();
    EXPECT_EQ(counts->PricePerChoiceSkippedTimesInRowIfUserPayer, 0);
    OffersSequence::Mark(&OffersSequenceData::FinalEvent3BoxSent);
    OffersSequence::Reset();
    EXPECT_EQ(counts->PricePerChoiceSkippedTimes, 0);
    EXPECT_TRUE(counts->FinalEvent3BoxSent);
    data->SetCurrentSegment(PaySegment::HighNP);
    game.RunFor(10);
    const std::string reported = ReadFile(game.folder / "cloud/outbox/cloud_analytics.jsonl").value_or("");
    EXPECT_THAT(reported, testing::HasSubstr(R"(["offers_sequence","{\"PricePerChoiceBoughtTimes\":0)"));
}

// --- The sample configuration ----------------------------------------------------------------------------------------

TEST_F(OffersTest, SampleOffersMatchTheShopPrices) {
    const ShopService& shop = ShopService::Get();
    const auto boxes = RemoteConfigProvider::Get<FourBoxesDataContainer>(keys::FourBoxesData);
    ASSERT_TRUE(boxes);
    for (const auto& [key, offer] : boxes->offersData)
        for (const FourBoxesBox& box : FourBoxesOfferData::Read(offer).boxes) {
            SCOPED_TRACE(box.productId);
            EXPECT_NEAR(ShopPrices::PriceInSeparatePacks(box.diamondsAmountWere, 0).value_or(0),
                        shop.GetPriceValue(box.productId), 0.001);
            const double more = 100.0 * box.diamondsAmount / box.diamondsAmountWere - 100;
            EXPECT_EQ(box.extraPercent, std::floor(more + 1e-6));
        }

    const auto packs = RemoteConfigProvider::Get<PerUnitOffersConfig>(keys::PerUnitOffer2Data)->specialOffers2Datas;
    const auto each = [&](const PerUnitOfferRecord& record) {
        return shop.GetPriceValue(record.productId) / record.choicesNumber;
    };
    for (const PerUnitOfferRecord& record : packs) {
        EXPECT_EQ(record.diamondAmount, record.choicesNumber * 17);
        const int saved = static_cast<int>(100 * (1 - each(record) / each(packs.front())) + 1e-6);
        EXPECT_EQ(record.savePercent, saved ? std::to_string(saved) : "");
    }
    const auto walk = RemoteConfigProvider::Get<OffersWaterfallConfig>(keys::OffersWaterfallData);
    for (const OffersWaterfallNode& node : walk->nodes)
        EXPECT_TRUE(OffersWaterfallService::Get().FindByName(node.offerName)) << node.offerName;
}

TEST_F(OffersTest, OfferWithoutAWantedChoiceShowsAnExample) {
    EXPECT_FALSE(data->currencyData.TrySpendDiamonds(
        1234, {.source = "checkin", .itemName = "recovery", .itemDetail = "recovery", .kind = "monthly_checkin"}));
    game.RunFor(1);
    ASSERT_EQ(FrontWindow(), "PerUnitOfferThreeBoxes");
    EXPECT_THAT(game.Texts(), Contains("A choice of your own"));
    EXPECT_THAT(game.Texts(), Not(Contains("1234")));
}

TEST_F(OffersTest, AnalyticsContainTheDiamondsAndThePlaceWhereTheyWereNeeded) {
    RemoteConfigProvider::Get().Override(keys::EnableHighValueVip2, "0");
    WindowsManager::OpenWindow<PerUnitOfferWindow>({.text = "Take the key", .price = 17}, "Rainy Street");
    game.RunFor(1);
    TapIn("offer1", "buyButton");
    game.RunFor(10);  // events are sent one by one
    EXPECT_THAT(game.EventValues("universal_special_offer_shown", "diamonds_count"),
                testing::ElementsAre("85", "255", "680"));
    EXPECT_THAT(game.EventValues("iap_purchase_made", "place"), testing::ElementsAre("Rainy Street"));
}

TEST_F(OffersTest, PackThatComesWithAPassIsReportedWithTheOfferOfThePass) {
    Memberships::Get().forced = Memberships::Forced{};
    WindowsManager::OpenWindow<PerUnitOfferWindow>({.text = "Take the key", .price = 17}, "Rainy Street");
    game.RunFor(1);
    TapIn("offer2", "buyButton");
    Tap("buyButton");
    game.RunFor(10);  // events are sent one by one
    std::vector<std::string> offers;
    for (const json::object& event : game.Events())
        if (event.at("event") == "reward_claimed_2" && event.at("parameters").at("type") == "diamond")
            offers.emplace_back(event.at("parameters").at("detail").as_string());
    EXPECT_THAT(offers, testing::ElementsAre("HighValueVip2Window"));
}

TEST_F(OffersTest, SavingsWithoutANumberAreShownUnchanged) {
    RemoteConfigProvider::Get().Override(keys::PerUnitOffer2Data, R"({"specialOffers2Datas": [
        {"productId": "quenvel.hearts.2d", "diamondAmount": 85, "savePercent": "Sale", "choicesNumber": 5, "id": 1},
        {"productId": "quenvel.hearts.5d", "diamondAmount": 255, "savePercent": "16", "choicesNumber": 15, "id": 2}]})");
    WindowsManager::OpenWindow<PerUnitOfferWindow>({.text = "Take the key", .price = 17});
    game.RunFor(1);
    EXPECT_THAT(game.Texts(), testing::IsSupersetOf({"Sale", "SAVE 16%"}));
}

TEST_F(OffersTest, TappingTheBalanceDoesNotClaimThatDiamondsAreMissing) {
    OffersWaterfallService::Get().RestartWaterfall();
    game.RunFor(1);
    ASSERT_EQ(FrontWindow(), "PerUnitOfferThreeBoxes");
    EXPECT_THAT(game.Texts(), Not(Contains("A few diamonds short")));
}

}  // namespace
}  // namespace Quenvel
