#include "economy/memberships/cross_sale_service.h"
#include "economy/memberships/restore_window.h"
#include "economy/shop/shop_defaults.h"
#include "tests/economy/memberships/membership_test.h"

namespace Quenvel {
namespace {

// A payment that comes to light when something else is on sale already.
class SecondMembershipTest : public MembershipTest {
  protected:
    std::size_t Paid() {
        Task<MembershipCustomer> asking = Memberships::Get().Restore();
        game.RunUntil([&asking] { return asking.IsDone(); });
        return asking.Take().active.size();
    }
    // The game was closed before the payment was confirmed; its service answers only some time after the next start.
    void JoinAndMissTheAnswer() {
        Memberships::Get().forced->isSilent = true;
        Buy("premium_3_months");
        game.RunFor(1);
        game.Restart();
        Memberships::Get().forced = {.isSilent = true};
        game.Start();
        game.RunFor(35);
        ASSERT_FALSE(IsMember());
        Memberships::Get().forced->isSilent = false;
        Switch(keys::EnablePremiumSubscription, "1");
    }
    void LeaveTheReward() {
        ASSERT_TRUE(game.RunUntil([] { return FrontWindow() == "PackRewardWindow"; }));
        game.RunFor(moment);
        WindowsManager::GetTopWindow()->Close();
        game.RunFor(moment);
    }
};

TEST_F(SecondMembershipTest, IsNotSoldByAnOfferThatWaitedForItsPrice) {
    JoinAndMissTheAnswer();
    Service().OpenSubscriptionWindow(SubscriptionPlacement::Books, "test", {});
    LeaveTheReward();
    TapAndWait("buyButton");
    EXPECT_TRUE(WindowsManager::IsWindowOpen<RestoreWindow>());
    EXPECT_EQ(Paid(), 1);
}

TEST_F(SecondMembershipTest, IsNotOfferedByTheShop) {
    JoinAndMissTheAnswer();
    ShopDefaults::OpenShop("test");
    LeaveTheReward();
    EXPECT_FALSE(game.Find("premiumSubscription"));
}

TEST_F(SecondMembershipTest, IsNotSoldByALink) {
    Buy("premium_3_months");
    CloseWindows();
    game.Restart();
    game->platform.links.first = "quenvel://data?offering=premium_month&access=premium";
    Start();
    game.RunFor(4);
    EXPECT_EQ(Paid(), 1);
}

// Nothing can be sold in place of it then.
TEST_F(SecondMembershipTest, StandsInNobodysWayToAPackWhileThePaymentOfTheFirstIsOpen) {
    Memberships::Get().forced->isSilent = true;
    Buy();
    ASSERT_TRUE(game.RunUntil([] { return Service().IsPaymentOpen(); }));
    CloseWindows();
    bool goesOn = false;
    const auto answer = [&goesOn](const CrossSaleContinuationData& next) { goesOn = next.ContinueInAppPurchase; };
    CrossSaleService::ShowCrossSale("quenvel.hearts.10d", 320, answer, true);
    game.RunFor(moment);
    if (game.Find("noButton")) TapAndWait("noButton");
    EXPECT_TRUE(goesOn);
}

}  // namespace
}  // namespace Quenvel
