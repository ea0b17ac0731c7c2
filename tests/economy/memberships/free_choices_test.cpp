#include "economy/memberships/free_choices.h"

#include <gmock/gmock.h>

#include "core/services/game_services.h"
#include "economy/memberships/vip_daily_windows.h"
#include "tests/helpers/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "ui/popups/pop_up_controller.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using FreeChoices::Stock;

const EveryWindow windows[] = {EveryWindow::Of<ExpensiveVipDailyRewardWindow>(2),
                               {"AdditionalVipBenefitsWindow", [] {
                                    UserData::Get().premiumData.StartLuxBenefitsForCheapOffer(7);
                                    WindowsManager::OpenWindow<AdditionalVipBenefitsWindow>();
                                }}};

class FreeChoicesTest : public testing::Test {
  protected:
    TestGame game;
    DateTime now{2026, 5, 4, 12};
    PremiumData& premium;
    Vip2TiersDataHub& tiers = premium.vip2TiersDataHub;

    FreeChoicesTest() : premium(Begin()) {}
    PremiumData& Begin() {
        game->engine.loop.SetNow(now);
        game.Start();
        game.RunFor(1);
        return UserData::Get().premiumData;
    }
    void SetNow(DateTime date) { game->engine.loop.SetNow(now = date); }
    static void SetMember(bool isMember) { UserData::Get().readerData.SetPremiumUnlimitedReader(isMember); }
    void JoinTier(Vip2TiersBenefits benefits) {
        SetMember(true);
        tiers.benefits.Set(benefits);
        tiers.SetVip2TiersActive(true);
    }
    long Count(std::string_view event) { return std::ranges::count(game.EventNames(), event); }
};

TEST_F(FreeChoicesTest, OnlyMembersCanUseFreeChoices) {
    struct Case {
        Stock stock;
        bool isMember, isOpen, isUnlimited;
        int left;
        bool has;
        int after;
    };
    for (const Case& c :
         {Case{Stock::Vip2Tiers, true, true, false, 1, true, 0}, Case{Stock::Vip2Tiers, true, true, false, 0, false, 0},
          Case{Stock::Vip2Tiers, true, true, true, 0, true, 0}, Case{Stock::Vip2Tiers, true, false, false, 2, false, 2},
          Case{Stock::ExpensiveVip, true, true, false, 2, true, 1},
          Case{Stock::ExpensiveVip, false, true, false, 2, false, 2}}) {
        SetMember(c.isMember);
        tiers.vip2TiersActive.Set(c.isOpen);
        tiers.unlimitedChoices.Set(c.isUnlimited);
        premium.expensiveVipDataHub.expensiveVipBought.Set(c.isOpen);
        Stored<int>& left =
            c.stock == Stock::Vip2Tiers ? tiers.freeChoicesAmount : premium.expensiveVipDataHub.freeChoicesAmount;
        left.Set(c.left);
        EXPECT_EQ(FreeChoices::HasAny(c.stock), c.has);
        EXPECT_EQ(FreeChoices::TryUse(c.stock, "Take his hand"), c.has);
        EXPECT_EQ(left, c.after);
    }
    EXPECT_TRUE(game.RunUntil([this] { return Count("balance_spent_2") == 2; }, 10));
}

TEST_F(FreeChoicesTest, FreeChoicesAreRefilledDailyUntilTheMembershipEnds) {
    JoinTier({.ChoicesPerDay = 3});
    EXPECT_TRUE(FreeChoices::IsRefillDue(Stock::Vip2Tiers)) << "never refilled yet";
    FreeChoices::Refill(Stock::Vip2Tiers);
    EXPECT_EQ(tiers.freeChoicesAmount, 3);
    EXPECT_TRUE(FreeChoices::TryUse(Stock::Vip2Tiers, "a"));
    Vip2TiersDailyRewardChecker().Show([] {});  // as if another device had refilled them since `Check`
    EXPECT_EQ(tiers.freeChoicesAmount, 2);
    for (const auto& [date, isDue] : {std::pair{DateTime(2026, 5, 4, 23), false},
                                      {DateTime(2026, 5, 5, 1), true},
                                      {DateTime(2026, 6, 4, 12), true},
                                      {DateTime(2026, 5, 3, 23), false},
                                      {DateTime(2026, 4, 1), true}}) {
        SetNow(date);
        EXPECT_EQ(FreeChoices::IsRefillDue(Stock::Vip2Tiers), isDue) << date.ToText();
    }
    SetMember(false);
    for (int time = 0; time < 2; ++time) FreeChoices::RemoveIfExpired(Stock::Vip2Tiers);
    EXPECT_FALSE(tiers.vip2TiersActive);
    EXPECT_EQ(tiers.freeChoicesAmount, 0);
    EXPECT_TRUE(game.RunUntil([this] { return Count("balance_spent_2") == 1; }, 10));
}

TEST_F(FreeChoicesTest, WindowThatStaysOpenOvernightShowsTheNewDay) {
    int closed = 0;
    for (const int perDay : {3, 2}) {
        JoinTier({.ChoicesPerDay = perDay});
        SetNow(now.PlusDays(1));
        Vip2TiersDailyRewardChecker().Show([&closed] { ++closed; });
        game.RunFor(1);
        EXPECT_EQ(tiers.freeChoicesAmount, perDay);
    }
    EXPECT_THAT(game.Texts(), testing::Contains("2 free choices for today"));
    EXPECT_EQ(closed, 0);
    game.Tap("closeButton");
    game.RunFor(1);
    EXPECT_EQ(closed, 2);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<ExpensiveVipDailyRewardWindow>());
}

// The player has had both kinds of VIP pass. The library shows their free choices one after the other.
TEST_F(FreeChoicesTest, WindowOfOnePassIsFollowedByThatOfTheOther) {
    JoinTier({.ChoicesPerDay = 2});
    premium.expensiveVipDataHub.expensiveVipBought.Set(true);
    bool isDone = false;
    PopUpQueue queue({"Vip2TiersDailyRewardChecker", "ExpensiveVipDailyRewardChecker"});
    queue.Show([&isDone] { isDone = true; });
    for (const char* const count : {"2", "3"}) {
        game.RunFor(1);
        EXPECT_THAT(game.Texts(), testing::Contains(fmt::format("{} free choices for today", count)));
        EXPECT_FALSE(isDone);
        game.Tap("closeButton");
    }
    game.RunFor(1);
    EXPECT_TRUE(isDone);
}

TEST_F(FreeChoicesTest, EndOfATierIsReportedEvenIfNoChoiceIsLeft) {
    JoinTier({.ChoicesPerDay = 3});
    SetMember(false);
    for (int time = 0; time < 2; ++time) FreeChoices::RemoveIfExpired(Stock::Vip2Tiers);
    game.RunFor(10);
    EXPECT_EQ(Count("balance_spent_2"), 1);
}

// The cheap tier shows two of four free choices; the other two are revealed when the first two are used up.
TEST_F(FreeChoicesTest, LuxuryChoicesAreRevealedWhenTheRegularOnesAreUsedUp) {
    JoinTier({.ChoicesPerDay = 4});
    premium.temporaryLuxChoicesForShowCount.Set(2);
    premium.showTemporaryLuxChoices.Set(true);
    premium.gotLuxBenefitsForCheapOffer.Set(true);
    premium.StartLuxBenefitsForCheapOffer(7);

    ASSERT_TRUE(PopUpController::TryShowPopUpByCheckerType<Vip2TiersDailyRewardChecker>());
    game.RunFor(1);
    game.Picture("vip_daily_reward");
    EXPECT_THAT(game.Texts(), testing::Contains("2 free choices for today"));
    WindowsManager::OpenWindow<AdditionalVipBenefitsWindow>();
    EXPECT_EQ(WindowsManager::GetTopWindow(), WindowsManager::GetOpenWindow<ExpensiveVipDailyRewardWindow>())
        << "it stays in front";
    game.RunFor(8);
    EXPECT_THAT(game.EventValues("reward_claimed_2", "screen2"), testing::ElementsAre("ExpensiveVipDailyRewardWindow"));
    EXPECT_EQ(game.EventValues("offer_shown", "screen").back(), "HighValueVip2UpgradedRewardWindow");
    WindowsManager::GetOpenWindow<AdditionalVipBenefitsWindow>()->Close();
    game.Tap("closeButton");
    game.RunFor(1);

    EXPECT_TRUE(FreeChoices::TryUse(Stock::Vip2Tiers, "a"));
    EXPECT_EQ(FreeChoices::Shown(Stock::Vip2Tiers).left, 1);
    EXPECT_TRUE(FreeChoices::TryUse(Stock::Vip2Tiers, "b"));
    game.RunFor(1);
    EXPECT_TRUE(WindowsManager::IsWindowOpen<AdditionalVipBenefitsWindow>());
    EXPECT_EQ(FreeChoices::Shown(Stock::Vip2Tiers).left, 2);
    EXPECT_EQ(FreeChoices::Shown(Stock::Vip2Tiers).of, 4);

    SetNow(now.PlusDays(8));
    EXPECT_TRUE(PopUpController::TryShowPopUpByCheckerType<Vip2TiersLuxBenefitsForCheapChecker>());
    FreeChoices::Refill(Stock::Vip2Tiers);
    EXPECT_EQ(tiers.freeChoicesAmount, 2);
    EXPECT_FALSE(PopUpController::TryShowPopUpByCheckerType<Vip2TiersLuxBenefitsForCheapChecker>());
}

TEST_F(FreeChoicesTest, EndOfTheLuxuryDaysRestoresTheRegularNumber) {
    JoinTier({.ChoicesPerDay = 4});
    premium.gotLuxBenefitsForCheapOffer.Set(true);
    premium.StartLuxBenefitsForCheapOffer(7);
    SetNow({2026, 5, 11, 9});
    FreeChoices::Refill(Stock::Vip2Tiers);
    SetNow({2026, 5, 11, 13});
    ASSERT_TRUE(PopUpController::TryShowPopUpByCheckerType<Vip2TiersLuxBenefitsForCheapChecker>());
    EXPECT_EQ(FreeChoices::Shown(Stock::Vip2Tiers).left, 2);
    EXPECT_EQ(FreeChoices::Shown(Stock::Vip2Tiers).of, 2);
}

TEST_F(FreeChoicesTest, ClockThatWasSetBackDoesNotExtendTheLuxuryDays) {
    JoinTier({.ChoicesPerDay = 4});
    FreeChoices::Refill(Stock::Vip2Tiers);
    SetNow(now.PlusDays(-2));
    FreeChoices::Refill(Stock::Vip2Tiers);
    EXPECT_EQ(*premium.luxBenefitsForCheapOfferEnd, DateTime()) << "there were no luxury days";
    premium.StartLuxBenefitsForCheapOffer(7);
    SetNow(now.PlusDays(-365));
    FreeChoices::Refill(Stock::Vip2Tiers);
    EXPECT_EQ(FreeChoices::LuxuryDaysLeft(), 7);
}

}  // namespace
}  // namespace Quenvel
