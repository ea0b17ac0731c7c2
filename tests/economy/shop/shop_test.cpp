#include <gmock/gmock.h>

#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/network/connectivity_service.h"
#include "core/time/game_time_service.h"
#include "economy/ads/ads_service.h"
#include "economy/memberships/premium_subscription_window.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/shop_service.h"
#include "economy/shop/composed_shop_window.h"
#include "economy/shop/shop_defaults.h"
#include "economy/shop/shop_top_frame.h"
#include "engine/storage/files.h"
#include "engine/view/text.h"
#include "platform/memberships.h"
#include "tests/story/story_test.h"
#include "tests/ui/windows/every_window.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/shop_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

const EveryWindow shopWindow{"ComposedShopWindow", [] { ShopDefaults::OpenShop("test"); }};

class ShopTest : public StoryTest {
  protected:
    static constexpr double moment = 1.5;  // seconds, in which windows open and close

    std::string FrontWindow() {
        const DefaultWindow* const window = WindowsManager::GetTopWindow();
        return window ? window->analyticName : "";
    }
    static Node& Shop() { return WindowsManager::GetOpenWindow<ComposedShopWindow>()->Root(); }

    // Returns the prices in a section, or in the whole shop, from top to bottom. Includes those struck out.
    static std::vector<std::string> Prices(const char* section = "allContentRT") {
        std::vector<std::string> prices;
        Collect(*Shop().FindNode(section), prices);
        return prices;
    }
    void TapPrice(const std::string& price, const char* section = "diamondsSection") {
        for (Node* node = FindText(*Shop().FindNode(section), price); node; node = node->ParentNode())
            if (Button* const button = dynamic_cast<Button*>(node)) {
                Shop().FindNode<Scroll>("scrollRect")->GoTo(*button);
                game.RunFor(moment);
                game.Tap(*button);
                game.RunFor(moment);
                return;
            }
        ADD_FAILURE() << "nothing costs " << price;
    }
    void TapAndWait(const char* name) {
        game.Tap(name);
        game.RunFor(moment);
    }
    void CloseUpsell() {
        if (FrontWindow() != "UpsellAfterShopInappWindow") return;
        TapAndWait("askAndCloseButton");
        TapAndWait("okButton");
    }

  private:
    static Node* FindText(Node& node, const std::string& text) {
        if (!node.IsActive()) return nullptr;
        if (const Text* const label = dynamic_cast<Text*>(&node); label && label->GetText() == text) return &node;
        for (Node* const inner : node.Nodes())
            if (Node* const found = FindText(*inner, text)) return found;
        return nullptr;
    }
    static void Collect(const Node& node, std::vector<std::string>& prices) {
        if (!node.IsActive()) return;
        if (const Text* const text = dynamic_cast<const Text*>(&node); text && text->GetText().starts_with("$"))
            prices.push_back(text->GetText());
        for (const Node* const inner : node.Nodes()) Collect(*inner, prices);
    }
};

const std::string paidChoice = R"(await(dialogs.ShowDialog("Shall we?", "Adam", "smile", "Right", {
    { id=1, type="Free", text="Later.", nextBlock=showDialog2 },
    { id=2, type="Premium", priceDiamond=15, text="At once!", nextBlock=showDialog3 } })))";
const std::string later = R"(await(dialogs.ShowDialog("Then later.", "Adam", "smile", "Right")) return showDialog4())";
const std::string now = R"(await(dialogs.ShowDialog("Then now.", "Adam", "smile", "Right")) return showDialog4())";

// From a paid choice to the shop and back, whatever the store responds.
TEST_F(ShopTest, PlayerCanBuyMissingDiamondsForAChoice) {
    using Forced = StoreClient::Forced;
    Read({paidChoice, later, now});
    Currency().diamondsAmount.Set(0);
    ContinueStory();
    const auto tapPaidChoice = [this] {
        TapAndWait("1");
        EXPECT_EQ(FrontWindow(), "PerUnitOfferThreeBoxes");
        TapAndWait("closeButton");
        EXPECT_EQ(FrontWindow(), "Shop");
    };
    const auto leave = [this] {
        TapAndWait("closeButton");
        EXPECT_EQ(FrontWindow(), "");
        EXPECT_EQ(Answers().size(), 2u);
        EXPECT_EQ(Currency().diamondsAmount, 0);
    };
    tapPaidChoice();
    leave();

    tapPaidChoice();
    TapPrice("$1.99");
    game.Press(Key::Enter);
    game.RunFor(moment);
    EXPECT_EQ(FrontWindow(), "EditorPurchaserWindow") << "the key that reads on pays nothing";
    game.Press(Key::Escape);
    game.RunFor(moment);
    EXPECT_EQ(FrontWindow(), "Shop");
    leave();

    StoreClient::Get().forced = Forced{.failure = StoreFailure::PaymentDeclined};
    tapPaidChoice();
    TapPrice("$1.99");
    EXPECT_EQ(FrontWindow(), "ErrorPurchaseWindow");
    TapAndWait("closeButton");
    EXPECT_EQ(FrontWindow(), "Shop");

    StoreClient::Get().forced = {};
    TapPrice("$1.99");
    TapAndWait("applyButton");
    game.RunFor(2);
    EXPECT_EQ(FrontWindow(), "PackRewardWindow");
    TapAndWait("collect");
    CloseUpsell();
    EXPECT_EQ(FrontWindow(), "Shop");
    EXPECT_EQ(Currency().diamondsAmount, 50);
    TapAndWait("closeButton");
    Take("1");
    EXPECT_EQ(Line(), "Then now.");
    EXPECT_EQ(Currency().diamondsAmount, 35);
}

TEST_F(ShopTest, UnavailableStoreCanBeRetried) {
    StoreClient::Get().forced = StoreClient::Forced{.failure = StoreFailure::PurchasingUnavailable};
    game.Start();
    game.RunFor(moment);
    ShopDefaults::OpenShop("test");
    game.RunFor(moment);
    EXPECT_THAT(Prices("diamondsSection"), ElementsAre());
    TapAndWait("retryButton");
    EXPECT_THAT(Prices("diamondsSection"), ElementsAre());
    StoreClient::Get().forced = {};
    TapAndWait("retryButton");
    EXPECT_GE(Prices().size(), 10u);
    EXPECT_FALSE(game.Find("retryButton"));
}

TEST_F(ShopTest, RetryAlsoLoadsTheMembership) {
    game.SetRemoteValue("EnablePremiumSubscription", "1");
    StoreClient::Get().forced = StoreClient::Forced{.failure = StoreFailure::PurchasingUnavailable};
    Memberships::Get().forced = {.isSilent = true};
    game.Start();
    game.RunFor(moment);
    ShopDefaults::OpenShop("test");
    game.RunFor(35);
    ASSERT_FALSE(game.Find("premiumSubscription"));
    StoreClient::Get().forced = {};
    Memberships::Get().forced = {};
    TapAndWait("retryButton");
    EXPECT_TRUE(game.Find("premiumSubscription"));
}

TEST_F(ShopTest, ShopShowsWhatThePlayerCanBuy) {
    game.SetRemoteValue("EnableHighValueVip2", "0");  // otherwise, the VIP pass is offered instead of a pack
    game.Start();
    game.RunFor(moment);
    StoreClient::Get().forced = StoreClient::Forced{};
    UserData::Get().shopData.shopOpensCount.Set(9);
    ShopDefaults::OpenShop("test");
    game.RunFor(moment);
    EXPECT_THAT(Prices("hotOffer"), ElementsAre("$6.98", "$5.99"));
    EXPECT_THAT(Prices("diamondsSection"), ElementsAre("$0.99", "$1.99", "$4.99", "$9.99", "$19.99", "$49.99"));
    EXPECT_THAT(Prices("oneTimeOffers"), ElementsAre("$29.98", "$19.99", "$51.98", "$39.99"));

    const auto buy = [this](const char* section, const char* price) {
        TapPrice(price, section);
        game.RunFor(2);
        TapAndWait("collect");
        CloseUpsell();
        EXPECT_EQ(FrontWindow(), "Shop");
    };
    Node& free = *Shop().FindNode("freediamondsSection");
    buy("diamondsSection", "$9.99");  // the first-purchase packs disappear, and the last bought pack comes first
    EXPECT_THAT(Prices("diamondsSection"), ElementsAre("$9.99", "$19.99", "$49.99", "$4.99", "$1.99"));
    TapAndWait("adAllInButton");
    EXPECT_GE(free.OnStage().y, 172) << "not behind the header";

    buy("oneTimeOffers", "$19.99");
    EXPECT_THAT(Prices("oneTimeOffers"), ElementsAre("$51.98", "$39.99"));
    buy("oneTimeOffers", "$39.99");
    EXPECT_THAT(Prices("oneTimeOffers"), ElementsAre());
    EXPECT_THAT(Prices("unlimReader"), ElementsAre("$39.99"));
    EXPECT_THAT(Prices("ticketsSection"), ElementsAre("$1.99", "$9.99", "$19.99"));
    EXPECT_TRUE(game.Find("adTicketsPanel"));
    buy("unlimReader", "$39.99");
    EXPECT_THAT(Prices("unlimReader"), ElementsAre());
    EXPECT_TRUE(UserData::Get().readerData.isUnlimitedReader);
    EXPECT_THAT(Prices("ticketsSection"), ElementsAre()) << "the player needs no tickets any more";
    EXPECT_FALSE(game.Find("adTicketsPanel"));
}

TEST_F(ShopTest, BannerShowsExtraValueAndCountdown) {
    game.Start();
    ShopDefaults::OpenShop("test");
    game.RunFor(moment);
    ShopTopFrameNew& banner = *Shop().FindNode("hotOffer")->Find<ShopTopFrameNew>();
    for (const auto& [value, text] : {std::pair{0.5f, "50% more"}, {3.f, "3 × the diamonds"}, {0.f, ""}}) {
        banner.SetXTimesText(value);
        Node* const more = game.Find("xTimesText");
        EXPECT_EQ(more ? more->FirstOf<Text>()->GetText() : "", text);
    }
    bool isOver = false;
    banner.StartTimer(GameTimeService::Now().PlusSeconds(2), [&isOver] { isOver = true; });
    EXPECT_TRUE(game.Find("endsIn"));
    game->engine.loop.SetNow(GameTimeService::Now().PlusSeconds(3));
    EXPECT_TRUE(game.RunUntil([&isOver] { return isOver; }, 3));
}

TEST_F(ShopTest, ShopVisitIsReported) {
    game.Start();
    game.RunFor(moment);
    TapAndWait("wallet");
    TapPrice("$4.99");
    game.Press(Key::Escape);
    game.RunFor(moment);
    TapAndWait("closeButton");
    std::vector<std::string> names = game.EventNames();
    const std::set<std::string> shopEvents{"shop_open", "paid_offer_shown_2", "diamonds_purchased_pressed",
                                           "purchase_pressed_2", "window_close"};
    std::erase_if(names, [&](const std::string& name) { return !shopEvents.contains(name); });
    EXPECT_THAT(names, ElementsAre("shop_open", "paid_offer_shown_2", "diamonds_purchased_pressed",
                                   "purchase_pressed_2", "window_close"));
    EXPECT_THAT(game.EventValues("shop_open", "source"), ElementsAre("MenuScene"));
    EXPECT_EQ(UserData::Get().shopData.shopOpensCount, 1);
}

// On a phone, the store's dialog and ads don't belong to the game.
TEST_F(ShopTest, StoreDialogAndAdsAreNotPartOfTheScreenPath) {
    game.Start();
    game.RunFor(moment);
    ShopDefaults::OpenShop("test");
    game.RunFor(moment);
    const std::string shop = GetScreenPath();
    TapPrice("$4.99");
    ASSERT_EQ(FrontWindow(), "EditorPurchaserWindow");
    EXPECT_EQ(GetScreenPath(), shop);
    TapAndWait("closeButton");
    TapAndWait("adDiamondsPanel");
    ASSERT_EQ(FrontWindow(), "AdvertisementWindow");
    EXPECT_EQ(GetScreenPath(), shop);
}

TEST_F(ShopTest, PackIsReportedWithItsPlaceEvenIfTheShopChangesMeanwhile) {
    game.Start();
    game.RunFor(moment);
    ShopDefaults::OpenShop("test");
    game.RunFor(moment);
    TapPrice("$9.99");
    ASSERT_EQ(FrontWindow(), "HighValueVip2Window");
    EventsManager::Get().Publish(PlayerDataMergedEvent());  // rebuilds the shop
    TapAndWait("noButton");
    game.RunFor(10);  // reports go out one by one
    EXPECT_THAT(game.EventValues("purchase_pressed_2", "placement"), ElementsAre("4"));
}

// An ad that appears late may end after the player has tapped a pack.
TEST_F(ShopTest, NothingCoversAPurchase) {
    game.Start();
    game.RunFor(moment);
    UserData::Get().purchasingData.madePurchase.Set(true);
    ShopDefaults::OpenShop("test");
    game.RunFor(moment);
    const Promise<bool> watched;
    AdsClient::Get().play = [&watched](AdType) -> Task<bool> { co_return co_await watched; };
    AdsService::Get().ShowRewardedAd({}, "Shop", "crystals_shop", AdPlacement::Shop);
    TapPrice("$4.99");
    ASSERT_EQ(FrontWindow(), "EditorPurchaserWindow");
    watched.Set(true);
    game.RunFor(moment);
    EXPECT_EQ(FrontWindow(), "EditorPurchaserWindow");
    WindowsManager::OpenWindow<ImportantDialogWindow>("A challenge is complete.");
    EXPECT_EQ(FrontWindow(), "EditorPurchaserWindow");
}

TEST_F(ShopTest, EachAttemptToBuyTheMembershipIsReportedWithItsOwnId) {
    game.SetRemoteValue("EnablePremiumSubscription", "1");
    game.Start();
    game.RunFor(moment);
    Memberships::Get().forced = {.error = "cancelled"};
    ShopDefaults::OpenShop("test");
    game.RunFor(moment);
    for (int attempt = 0; attempt < 2; ++attempt) {
        game.Tap(*game.Find("premiumSubscription")->FindNode("button"));
        game.RunFor(10);  // reports go out one by one
    }
    const std::vector<std::string> ids = game.EventValues("purchase_pressed_2", "uuid");
    ASSERT_EQ(ids.size(), 2u);
    EXPECT_NE(ids[0], ids[1]);
}

TEST_F(ShopTest, MembershipIsOfferedAgainWhenItEnds) {
    game.SetRemoteValue("EnablePremiumSubscription", "1");
    game.Start();
    game.RunFor(moment);
    ShopDefaults::OpenShop("test");
    game.RunFor(moment);
    for (const bool isMember : {false, true, false}) {
        UserData::Get().premiumData.isSubscriber.Set(isMember);
        SubscriptionService::Get().AccessChanged.Raise(AccessKind::PremiumAccess, isMember);
        game.RunFor(moment);
        EXPECT_EQ(game.Find("premiumSubscription") != nullptr, !isMember);
    }
}

// The store responds after the player was told of a failure, while the shop is still open.
TEST_F(ShopTest, ProductThatIsPaidLateIsNotSoldAgain) {
    game.Start();
    game.RunFor(moment);
    StoreClient::Get().forced = StoreClient::Forced{.isSilent = true};
    ShopDefaults::OpenShop("test");
    game.RunFor(moment);
    TapPrice("$39.99", "unlimReader");
    game.RunFor(30);
    ASSERT_EQ(FrontWindow(), "ErrorPurchaseWindow");
    TapAndWait("closeButton");
    StoreClient::Get().Responded.Raise({.product = "quenvel.unlimkeys.40d", .transaction = "late"});
    game.RunFor(3);
    TapAndWait("collect");
    ASSERT_EQ(FrontWindow(), "Shop");
    ASSERT_TRUE(UserData::Get().readerData.isUnlimitedReader);
    EXPECT_THAT(Prices("unlimReader"), ElementsAre());
}

TEST_F(ShopTest, PackBoughtOnAnotherDeviceIsNotSoldAgain) {
    game.Start();
    game.RunFor(moment);
    ShopDefaults::OpenShop("test");
    game.RunFor(moment);
    ASSERT_THAT(Prices("oneTimeOffers"), Contains("$19.99"));
    ShopService::CountPackPurchase(ShopPackKind::LovelyPack);
    EventsManager::Get().Publish(PlayerDataMergedEvent());
    EXPECT_THAT(Prices("oneTimeOffers"), Not(Contains("$19.99")));
}

// The player goes on without waiting and taps a pack. Then the restore ends and hides the pack's loading overlay.
TEST_F(ShopTest, ShopStaysUsableAfterASilentRestore) {
    game.Start();
    game.RunFor(moment);
    ShopDefaults::OpenShop("test");
    game.RunFor(moment);
    Memberships::Get().forced = {.isSilent = true};
    StoreClient::Get().forced = StoreClient::Forced{.isSilent = true};
    bool isRestored = false;
    SubscriptionService::Get().RefreshAccess(AccessKind::VipPass, [&](bool) { isRestored = true; });
    game.RunFor(10);
    TapAndWait("leave");
    game.RunFor(12);
    TapPrice("$1.99");
    ASSERT_FALSE(isRestored);
    game.RunFor(15);
    ASSERT_TRUE(isRestored);
    while (FrontWindow() != "Shop") {
        WindowsManager::GetTopWindow()->Close();
        game.RunFor(moment);
    }
    StoreClient::Get().forced = StoreClient::Forced{};
    TapPrice("$4.99");
    game.RunFor(2);
    EXPECT_EQ(FrontWindow(), "PackRewardWindow");
}

// Members can collect their diamonds in every country. Where no membership is sold, other players aren't led to one.
TEST_F(ShopTest, MembersSectionsAreShownToMembersAndEligiblePlayers) {
    const auto isShown = [this](bool isOnSale, const char* country, bool isMember) {
        WindowsManager::CloseAllWindows();
        RemoteConfigProvider::Get().Override(keys::EnablePremiumSubscription, isOnSale ? "1" : "0");
        ConnectivityService::Get().testerAddress = [country] {
            return IpResponseJson{.ip = "1.1.1.1", .country = country};
        };
        UserData::Get().premiumData.isSubscriber.Set(isMember);
        ShopDefaults::OpenShop("test");
        game.RunFor(moment);
        const bool hasDiamonds = Shop().FindNode("premiumAccessPanel")->IsActive();
        EXPECT_EQ(!Prices("premiumSection").empty(), hasDiamonds);
        return hasDiamonds;
    };
    game.Start();
    game.RunFor(moment);
    EXPECT_TRUE(isShown(true, "US", false));
    EXPECT_FALSE(isShown(true, "IN", false));
    EXPECT_FALSE(isShown(false, "US", false));
    EXPECT_TRUE(isShown(true, "IN", true));
    EXPECT_TRUE(isShown(false, "US", true));
}

TEST_F(ShopTest, MembershipBringsItsDiamondsAtOnceAndEachDay) {
    json::object shop =
        ParseJson(*ReadFile(Game::Content() / "config/remote_defaults.json")).at("ComposedShopWindowData").as_object();
    shop["Subscription"] = {{{"ProductID", "premium_month"}, {"Diamonds", 50}}};
    game.SetRemoteValue("ComposedShopWindowData", shop);
    game.SetRemoteValue("EnablePremiumSubscription", "1");
    game.Start();
    game.RunFor(moment);
    const Stored<int>& diamonds = UserData::Get().currencyData.diamondsAmount;
    const int before = diamonds;
    Memberships::Get().forced = Memberships::Forced{};
    ShopDefaults::OpenShop("test");
    game.RunFor(moment);
    game.Tap(*game.Find("premiumSubscription")->FindNode("button"));
    game.RunFor(2 * moment);
    EXPECT_EQ(diamonds, before + 50);
    TapAndWait("collect");
    WindowsManager::GetTopWindow()->Close();  // the offer that follows
    game.RunFor(moment);
    for (int time = 0; time < 2; ++time) TapAndWait("mainButton");
    EXPECT_EQ(diamonds, before + 50 + UserData::Get().premiumData.heartPerDay);
}

TEST_F(ShopTest, RestoringAMembershipClosesOnlyItsOffer) {
    game.Start();
    game.RunFor(moment);
    RemoteConfigProvider::Get().Override(keys::EnablePremiumSubscription, "1");
    Memberships::Get().forced = {.error = Memberships::alreadyOwned};
    ShopDefaults::OpenShop("test");
    game.RunFor(moment);
    TapPrice("$99.99", "premiumSection");
    ASSERT_EQ(FrontWindow(), "PremiumWindow");
    TapAndWait("buyButton");
    TapAndWait("restoreButton");
    EXPECT_FALSE(WindowsManager::IsWindowOpen<PremiumSubscriptionWindow>());
    EXPECT_TRUE(WindowsManager::IsWindowOpen<ComposedShopWindow>());
}

TEST_F(ShopTest, ProductsWithoutContentsAreNotSold) {
    json::object shop =
        ParseJson(*ReadFile(Game::Content() / "config/remote_defaults.json")).at("ComposedShopWindowData").as_object();
    shop["Diamonds"] = {{{"ProductID", "quenvel.hearts.10d"}}};
    shop["HotOffer"] = {{"productId", "quenvel.hearts.6d"}};
    shop["OneTimeOffers"] = {{{"productId", "quenvel.hearts.40d"}}};
    game.SetRemoteValue("ComposedShopWindowData", shop);
    game.Start();
    game.RunFor(moment);
    ShopDefaults::OpenShop("test");
    game.RunFor(moment);
    EXPECT_THAT(Prices("diamondsSection"), ElementsAre());
    EXPECT_THAT(Prices("hotOffer"), ElementsAre());
    EXPECT_THAT(Prices("oneTimeOffers"), ElementsAre());
}

}  // namespace
}  // namespace Quenvel
