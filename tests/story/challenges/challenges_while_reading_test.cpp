#include "core/events/events_manager.h"
#include "engagement/challenges/challenges_windows.h"
#include "story/challenges/complited_challenge_pop_up_window.h"
#include "story/challenges/onboarding_challenges_floating_button.h"
#include "tests/story/story_test.h"
#include "userdata/sections/challenges_data.h"

namespace Quenvel {
namespace {

using enum ChallengeType;

const std::string freeChoice = R"(await(dialogs.ShowDialog("Shall we?", "Adam", "smile", "Right", {
    { id=1, type="Free", text="Later.", nextBlock=showDialog2 },
    { id=2, type="Free", text="Now!", nextBlock=showDialog2 } })))";

class ChallengesWhileReading : public StoryTest {
  protected:
    static void Act(ChallengeType action, int times) {
        for (int i = 0; i < times; ++i) EventsManager::Get().Publish(ChallengeActionEvent{action});
    }
    bool IsBannerShown() { return game.Find("strip") != nullptr; }
};

TEST_F(ChallengesWhileReading, HiddenButtonShowsItsIconAndOpensOneWindow) {
    Read({freeChoice});
    ASSERT_TRUE(OnboardingChallengesFloatingButton::Get().IsHidden());
    const Rect bookmark = game.Find("Challenges")->OnStage();
    constexpr float icon = 104;
    EXPECT_LE(bookmark.x, Screen::Get().Size().x - icon);
    for (int tap = 0; tap < 2; ++tap) {
        game->engine.stage.input.Tap({bookmark.x + 10, bookmark.Middle().y});
        game.RunFor(0.15);
    }
    game.RunFor(1);
    EXPECT_EQ(WindowsManager::GetOpenWindows().size(), 1u);
}

TEST_F(ChallengesWhileReading, NewPlayerSeesTheBannerAndCollectsTheReward) {
    Read({freeChoice, freeChoice});
    Act(MakeFreeChoice, 2);
    EXPECT_FALSE(IsBannerShown());
    ContinueStory();
    Take("0");  // the third one completes the challenge
    EXPECT_TRUE(IsBannerShown());
    game.Tap("tapArea");
    game.RunFor(0.5);
    EXPECT_FALSE(OnboardingChallengesFloatingButton::Get().IsHidden());
    game.Picture("challenge_button");
    EXPECT_EQ(Answers().size(), 2u);
    Take("1");  // the story continues below the banner
    game.Picture("challenge_done");
    game.RunFor(3);
    EXPECT_FALSE(IsBannerShown());

    const int before = Currency().diamondsAmount;
    game.Tap("Challenges");
    game.RunFor(1);
    ASSERT_TRUE(WindowsManager::IsWindowOpen<ChallengesV2Window>());
    EXPECT_TRUE(game.Find("readingBar"));
    game.Picture("challenges_reading");
    game.Tap("collectBut");
    game.RunFor(1);
    EXPECT_EQ(Currency().diamondsAmount, before + 5);
    game.Tap("rewardsButton");
    game.RunFor(0.6);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<ChallengesV2Window>());
    game.Picture("offers_reading");
    game.Press(Key::Escape);
    game.RunFor(0.6);
    EXPECT_EQ(WindowsManager::GetTopWindow(), nullptr);
}

TEST_F(ChallengesWhileReading, ButtonIsVisibleOverThePhoneOnlyWhileItHasNews) {
    Read({freeChoice, R"(await(dialogs.ShowDialog("[phone]Hello.", "Mia", "", "None")) return showDialog3())"});
    EXPECT_TRUE(game.Find("Challenges"));
    ContinueStory();
    Take("0");
    ASSERT_TRUE(game.Find("chat"));
    EXPECT_FALSE(game.Find("Challenges"));
    Act(MakeFreeChoice, 2);
    game.RunFor(1);
    EXPECT_TRUE(game.Find("Challenges"));
    game.RunFor(8);
    EXPECT_FALSE(game.Find("Challenges"));
    game.Tap("chat");
    game.RunFor(1);
    DialogSystem::Get().CloseTelephone();
    game.RunFor(1);
    EXPECT_TRUE(game.Find("Challenges"));
}

TEST_F(ChallengesWhileReading, ReadingMinutesAreCounted) {
    game.Start();
    UserData::Get().newChallengesData.tutorChallangesStarted.Set(true);
    UserData::Get().newChallengesData.tutorChallangesFinished.Set(true);
    Read({freeChoice});
    game.RunFor(121);
    int minutes = 0;
    for (const auto& holder : ChallengesService::Get().Running())
        for (const NewChallenge* const challenge : holder->CurrentChallenges())
            if (challenge->Type == ReadMinutes) minutes = challenge->CurrentPointsCount;
    EXPECT_EQ(minutes, 2);
    EXPECT_FALSE(game.Find("Challenges"));  // the button is for new players
}

}  // namespace
}  // namespace Quenvel
