#include <gmock/gmock.h>

#include "story/dialogue/first_choice_tutor_window.h"
#include "tests/story/story_test.h"
#include "tests/ui/windows/every_window.h"
#include "userdata/sections/onboarding_data.h"

namespace Quenvel {
namespace {

const EveryWindow tutor{"FirstChoiceTutorWindow", [] { WindowsManager::OpenWindow<FirstChoiceTutorWindow>(); }};

class FirstChoiceTest : public StoryTest {
  protected:
    // Opens the first paid choice for a player without diamonds.
    void OpenFirstPaidChoice(const std::string& more = "") {
        game.Start();
        UserData::Get().onboardingData.rewardReceived.Set(false);
        Currency().diamondsAmount.Set(0);
        Read({R"(await(dialogs.ShowDialog("Shall we?", "Adam", "smile", "Right", {
            { id=1, type="Free", text="Later.", nextBlock=showDialog2 },
            { id=2, type="Premium", priceDiamond=15, text="At once!", nextBlock=showDialog2, animationTip="Just you two" } })" +
              more + "))"});
        game.RunFor(0.4);
        game.Tap("tapArea");
        ASSERT_TRUE(game.RunUntil([] { return IsTutorialOpen(); }, 5));
    }
    static bool IsTutorialOpen() { return WindowsManager::IsWindowOpen<FirstChoiceTutorWindow>(); }
    void Next() {
        game.RunFor(1.1);
        game.Tap("button");
    }
};

TEST_F(FirstChoiceTest, TutorialOpensOnceAndGivesTheStartingDiamonds) {
    OpenFirstPaidChoice();
    Next();
    game.Tap("button");  // too soon
    EXPECT_EQ(*Currency().diamondsAmount, 0);
    Next();
    EXPECT_EQ(*Currency().diamondsAmount, 30);
    EXPECT_THAT(game.Texts(), testing::Contains(testing::HasSubstr("30 diamonds")));
    game.SimulateKill();
    Next();
    game.RunFor(0.5);
    EXPECT_FALSE(IsTutorialOpen());
    EXPECT_EQ(Answers().size(), 2u);

    game.Restart();
    game.Start();
    EXPECT_EQ(*Currency().diamondsAmount, 30);
    EXPECT_TRUE(UserData::Get().onboardingData.rewardReceived);
}

// The player must get the starting diamonds before any offer to buy some.
TEST_F(FirstChoiceTest, TutorialAlsoOpensForPaidItems) {
    game.Start();
    UserData::Get().onboardingData.rewardReceived.Set(false);
    Currency().diamondsAmount.Set(0);
    Read({Say("A present?", 2),
          R"(await(dialogs.ShowItemSelection({
              { id="glove", nextBlock=showDialog3 }, { id="opera_glasses", nextBlock=showDialog3 } })))"});
    ContinueStory();
    ASSERT_TRUE(IsTutorialOpen());
    Next();
    EXPECT_FALSE(game.Find("hand")) << "the hand is only for answers";
    Next();
    EXPECT_EQ(*Currency().diamondsAmount, 30);
}

TEST_F(FirstChoiceTest, TutorialAlsoOpensForPaidAnswersOnThePhone) {
    game.Start();
    UserData::Get().onboardingData.rewardReceived.Set(false);
    Read({Say("Your phone!", 2), R"(await(dialogs.StartChatDialog("MAINHERO", "Mia", false))
          await(dialogs.ShowDialog("[phone]Coming?", "Mia", "", "None", {
              { id=1, type="Free", text="Later.", nextBlock=showDialog3 },
              { id=2, type="Premium", priceDiamond=15, text="At once!", nextBlock=showDialog3 } })))"});
    ContinueStory();
    EXPECT_TRUE(game.RunUntil([] { return IsTutorialOpen(); }, 5));
}

TEST_F(FirstChoiceTest, ClosedTutorialGivesNothing) {
    OpenFirstPaidChoice();
    Next();
    game.Press(Key::Escape);
    game.RunFor(0.5);
    EXPECT_FALSE(IsTutorialOpen());
    EXPECT_EQ(*Currency().diamondsAmount, 0);
    EXPECT_FALSE(UserData::Get().onboardingData.rewardReceived);
}

TEST_F(FirstChoiceTest, TipAppearsAfterTheTutorialHasClosed) {
    OpenFirstPaidChoice();
    game.RunFor(3);
    EXPECT_FALSE(game.Find("tip"));
    game.Press(Key::Escape);
    EXPECT_TRUE(game.RunUntil([this] { return game.Find("tip") != nullptr; }, 3));
}

TEST_F(FirstChoiceTest, HandPointsAtThePriceFromAbove) {
    OpenFirstPaidChoice();
    Next();
    for (const Vec size : {Vec{1080, 1920}, Vec{1536, 2048}}) {  // a phone and a tablet
        game->engine.screen.Resize(size);
        game.RunFor(0.5);
        const Rect hand = game.Find("hand")->OnStage();
        const Rect price = game.Find("price")->OnStage();
        EXPECT_LT(std::abs(hand.Middle().x - price.Middle().x), 50);
        EXPECT_LE(hand.y + hand.h, price.y);
        EXPECT_GE(hand.y + hand.h, price.y - 100);
    }
}

}  // namespace
}  // namespace Quenvel
