#include "core/events/events_manager.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/memberships/vip2_tiers_window.h"
#include "economy/memberships/vip_daily_windows.h"
#include "engine/view/text.h"
#include "platform/memberships.h"
#include "tests/story/story_test.h"
#include "userdata/events.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/reader_data.h"

namespace Quenvel {
namespace {

class MemberAnswersTest : public StoryTest {
  protected:
    std::string PriceOf(const char* answer) {
        Node* const place = game.Find(answer);
        Text* const price = place ? place->FindNode<Text>("price") : nullptr;
        return price ? price->GetText() : "";
    }
    void ReadUntilChoice() {
        Read({R"(await(dialogs.ShowDialog("Shall we?", "Adam", "smile", "Right", {
                  { id=1, type="Free", text="Later.", nextBlock=showDialog2 },
                  { id=2, type="Premium", priceDiamond=15, text="At once!", nextBlock=showDialog2 } })))",
              R"(await(dialogs.ShowDialog("Good.", "Adam", "smile", "Right")))"});
        ContinueStory();
        game.RunFor(1);
        EXPECT_EQ(PriceOf("1"), "15");
    }
};

// The scene reloads at the player's position, and the answer shows how the member pays.
TEST_F(MemberAnswersTest, SeasonTicketBoughtDuringAChoicePaysForIt) {
    ReadUntilChoice();

    const Ref<DialogSystem> before(DialogSystem::Find());
    Memberships::Get().forced = Memberships::Forced{};
    Vip2TiersRule().Show("test", {});
    game.RunFor(1.2);
    game.Tap("buyButton");
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<ExpensiveVipDailyRewardWindow>(); }, 5));
    game.RunFor(1);
    EXPECT_TRUE(before) << "the scene doesn't reload behind a window";
    game.Tap("closeButton");
    game.RunFor(3);
    game.Press(Key::Escape);  // declines the other membership, which is offered next
    game.RunFor(1);
    game.Tap("okButton");
    ASSERT_TRUE(game.RunUntil([&] { return !before && DialogSystem::Find() && IsFirstLineShown(); }, 10));
    ContinueStory();
    game.RunFor(1);
    game.Picture("answer_of_a_member");
    EXPECT_EQ(PriceOf("1"), "4/4");

    const int diamonds = Currency().diamondsAmount;
    game.Tap("1");
    game.RunFor(1);
    EXPECT_EQ(Line(), "Good.");
    EXPECT_EQ(Currency().diamondsAmount, diamonds);
    EXPECT_EQ(UserData::Get().premiumData.vip2TiersDataHub.freeChoicesAmount, 3);
}

TEST_F(MemberAnswersTest, SeasonTicketBoughtOnAnotherDevicePaysForAnOpenChoice) {
    ReadUntilChoice();
    const Ref<DialogSystem> before(DialogSystem::Find());
    Vip2TiersDataHub& pass = UserData::Get().premiumData.vip2TiersDataHub;
    pass.benefits.Set(Vip2TiersBenefits{.ChoicesPerDay = 4});
    pass.freeChoicesAmount.Set(4);
    pass.freeChoicesAmountLastRefreshDate.Set(GameTimeService::Now());
    pass.SetVip2TiersActive(true);
    UserData::Get().readerData.SetPremiumUnlimitedReader(true);
    EventsManager::Get().Publish(PlayerDataMergedEvent());
    ASSERT_TRUE(game.RunUntil([&] { return !before && DialogSystem::Find() && IsFirstLineShown(); }, 10));
    ContinueStory();
    game.RunFor(1);
    EXPECT_EQ(PriceOf("1"), "4/4");
}

// In the first week of premium access, all answers are free.
TEST_F(MemberAnswersTest, FreeAnswerShowsNoDiamondsToMembers) {
    ReadUntilChoice();
    UserData::Get().premiumData.isLifetimeSubscriber.Set(true);
    UserData::Get().premiumData.freeChoicesStartDateDate.Set(GameTimeService::Now());
    OpenScene();
    ContinueStory();
    game.Picture("answer_in_the_first_week");
    EXPECT_EQ(PriceOf("1"), "");
    Currency().diamondsAmount.Set(0);
    Take("1");
    EXPECT_EQ(Line(), "Good.");
}

// A member reads on after a free answer. Only prices on the screen would need the scene to reload.
TEST_F(MemberAnswersTest, SeasonTicketKeepsTheWayBackToAMissedAnswer) {
    ReadUntilChoice();
    UserData::Get().premiumData.isLifetimeSubscriber.Set(true);
    Take("0");
    SubscriptionService::Get().AccessChanged.Raise(AccessKind::VipPass, true);
    game.RunFor(3);
    ASSERT_TRUE(game.Find("goBack"));  // the window opens by itself the first time in a book
    game.Tap("goBack");
    EXPECT_TRUE(game.RunUntil([] { return DialogSystem::Find() && Line() == "Shall we?"; }, 5));
}

TEST_F(MemberAnswersTest, SeasonTicketBoughtOnTheWayBackDoesNotEndIt) {
    const auto ask = [](const char* question, int next) {
        return fmt::format(R"(await(dialogs.ShowDialog("{}", "Adam", "smile", "Right", {{
            {{ id=1, type="Free", text="Later.", nextBlock=showDialog{} }},
            {{ id=2, type="Premium", priceDiamond=15, text="At once!", nextBlock=showDialog{} }} }})))",
                           question, next, next);
    };
    Read({ask("Shall we?", 2), ask("And now?", 3)});
    ContinueStory();
    Take("0");
    game.Tap("closeButton");  // the window opens by itself the first time in a book
    game.RunFor(1);
    ContinueStory();
    game.Tap("GoBack");
    game.RunFor(1);
    SubscriptionService::Get().AccessChanged.Raise(AccessKind::VipPass, true);
    game.RunFor(3);
    ASSERT_TRUE(game.Find("goBack"));
    game.Tap("goBack");
    EXPECT_TRUE(game.RunUntil([] { return DialogSystem::Find() && Line() == "Shall we?"; }, 5));
}

TEST_F(MemberAnswersTest, FreeAnswersOfTheNextDayPayForTheOpenChoice) {
    game.Start();
    PremiumData& premium = UserData::Get().premiumData;
    UserData::Get().readerData.isPremiumUnlimitedReader.Set(true);
    premium.vip2TiersDataHub.vip2TiersActive.Set(true);
    premium.vip2TiersDataHub.benefits.Set(Vip2TiersBenefits{.ChoicesPerDay = 4});
    premium.vip2TiersDataHub.freeChoicesAmountLastRefreshDate.Set(GameTimeService::Now());  // all used up today
    premium.gotLuxBenefitsForCheapOffer.Set(true);
    premium.StartLuxBenefitsForCheapOffer(1);
    ReadUntilChoice();
    FrameLoop::Get().SetFocused(false);
    game->engine.loop.SetNow(GameTimeService::Now().PlusDays(1));
    FrameLoop::Get().SetFocused(true);
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<ExpensiveVipDailyRewardWindow>(); }, 5));
    game.Tap("closeButton");
    game.RunFor(4);
    ContinueStory();
    EXPECT_EQ(PriceOf("1"), "2/2") << "the luxury days are over";
}

TEST_F(MemberAnswersTest, SeasonTicketThatEndedOvernightBringsNoFreeAnswers) {
    game.SetRemoteValue("EnableUpsell", "0");
    game.Start();
    Memberships::Get().forced = Memberships::Forced{};
    Vip2TiersRule().Show("test", {});
    game.RunFor(1.2);
    game.Tap("buyButton");
    game.RunFor(2);
    game.Tap("closeButton");
    Memberships::Get().End(UserData::Get().purchasingData.orders.Find("vip_lux")->transaction);
    Read({Say("Hello.", 2)});
    FrameLoop::Get().SetFocused(false);
    game->engine.loop.SetNow(GameTimeService::Now().PlusDays(8));
    FrameLoop::Get().SetFocused(true);
    game.RunFor(2);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<ExpensiveVipDailyRewardWindow>());
}

}  // namespace
}  // namespace Quenvel
