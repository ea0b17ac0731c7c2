#include "core/time/game_time_service.h"
#include "economy/memberships/cross_sale_service.h"
#include "economy/memberships/restore_window.h"
#include "economy/shop/shop_defaults.h"
#include "tests/economy/memberships/membership_test.h"
#include "userdata/sections/purchasing_data.h"

namespace Quenvel {
namespace {

// A payment is confirmed when another membership is already on offer.
class SecondMembershipTest : public MembershipTest {
  protected:
    std::size_t ActiveMemberships() {
        Task<MembershipCustomer> asking = Memberships::Get().Restore();
        game.RunUntil([&asking] { return asking.IsDone(); });
        return asking.Take().active.size();
    }
    void CloseTheReward() {
        ASSERT_TRUE(game.RunUntil([] { return FrontWindow() == "PackRewardWindow"; }));
        game.RunFor(moment);
        WindowsManager::GetTopWindow()->Close();
        game.RunFor(moment);
    }
};

TEST_F(SecondMembershipTest, IsNotSoldByAnOfferThatWasLoading) {
    BuyAndMissTheResponse("premium_3_months");
    Switch(keys::EnablePremiumSubscription, "1");
    Service().OpenSubscriptionWindow(SubscriptionPlacement::Books, "test", {});
    CloseTheReward();
    TapAndWait("buyButton");
    EXPECT_TRUE(WindowsManager::IsWindowOpen<RestoreWindow>());
    EXPECT_EQ(ActiveMemberships(), 1);
}

TEST_F(SecondMembershipTest, IsNotOfferedByTheShop) {
    BuyAndMissTheResponse("premium_3_months");
    Switch(keys::EnablePremiumSubscription, "1");
    ShopDefaults::OpenShop("test");
    CloseTheReward();
    EXPECT_FALSE(game.Find("premiumSubscription"));
}

TEST_F(SecondMembershipTest, IsNotSoldByALink) {
    Buy("premium_3_months");
    CloseWindows();
    game.Restart();
    game->platform.links.first = "quenvel://data?offering=premium_month&access=premium";
    Start();
    game.RunFor(4);
    EXPECT_EQ(ActiveMemberships(), 1);
}

// The first one was cancelled, and the clock was ahead when the second one was bought.
TEST_F(SecondMembershipTest, OfTheSameProductIsDeliveredOnce) {
    const DateTime today = GameTimeService::Now();
    const auto restartOn = [&](DateTime day) {
        CloseWindows();
        game.Restart();
        game->engine.loop.SetNow(day);
        Start();
    };
    Buy();
    game.RunFor(moment);
    Memberships::Get().End(Data().purchasingData.orders.Find("premium_month")->transaction);
    restartOn(today.PlusDays(40));
    Buy();
    game.RunFor(moment);
    const int diamonds = Diamonds();
    restartOn(today);
    ASSERT_EQ(ActiveMemberships(), 2);
    EXPECT_EQ(Diamonds(), diamonds);
}

// While the first payment is pending, no membership can replace the pack.
TEST_F(SecondMembershipTest, DoesNotInterruptAPackWhileTheFirstPaymentIsPending) {
    Memberships::Get().forced->isSilent = true;
    Buy();
    ASSERT_TRUE(game.RunUntil([] { return FrontWindow() == "ErrorMessageWindow"; }));
    CloseWindows();
    bool continuesPurchase = false;
    const auto onClosed = [&continuesPurchase](const CrossSaleContinuationData& next) {
        continuesPurchase = next.ContinueInAppPurchase;
    };
    CrossSaleService::ShowCrossSale("quenvel.hearts.10d", 320, onClosed, true);
    game.RunFor(moment);
    if (game.Find("noButton")) TapAndWait("noButton");
    EXPECT_TRUE(continuesPurchase);
}

// Another device has paid, but not delivered yet. The order that is refused here promises less.
TEST_F(SecondMembershipTest, KeepsThePaidOrderIfItIsRefused) {
    for (const auto& [product, isOnline] : {std::pair{"premium_month", true}, {"vip_month", false}}) {
        SCOPED_TRACE(product);
        const int before = Diamonds();
        Data().purchasingData.orders.Put(product, {.rewards = {RewardFactory::CreateDiamonds(90)}});
        Task<Memberships::Sale> paying = Memberships::Get().Buy(Load(product)->package);
        game.RunUntil([&paying] { return paying.IsDone(); });
        Http::Get().SetReachable(isOnline);
        Buy(product, 1);
        game.RunFor(moment);
        Http::Get().SetReachable(true);
        Service().GetActiveAccessKinds({});
        game.RunFor(moment);
        EXPECT_EQ(Diamonds(), before + 90);
        CloseWindows();
    }
}

}  // namespace
}  // namespace Quenvel
