#include <gmock/gmock.h>

#include "engine/text/strings.h"
#include "story/dialogue/go_back_window.h"
#include "tests/story/story_test.h"
#include "ui/sound/sound_manager.h"

namespace Quenvel {
namespace {

class StorySceneTest : public StoryTest {
  protected:
    bool IsFirstLineShown() const override { return !Line().empty() || WindowsManager::GetTopWindow(); }
};

TEST_F(StorySceneTest, PauseMenuStopsTheTimer) {
    Read({R"(await(dialogs.ShowDialogTime("A taxi!", "Adam", "surprised", "Right", 3, {
            { id=1, type="Free", text="Stop it!", nextBlock=showDialog2 },
            { id=2, type="Free", text="Let it go.", isRnd=true, nextBlock=showDialog2 } })))"});
    ContinueStory();
    game.Tap("settingsButton");
    game.RunFor(5);
    EXPECT_EQ(Answers().size(), 2u);
    game.Tap("settingsButton");
    game.RunFor(5);
    EXPECT_EQ(Save().CurrentProgress(), "showDialog2");
}

TEST_F(StorySceneTest, AnswersAreInFrontOfFloatingButtons) {
    const std::string text =
        "We could have taken the last tram, and now we walk home through the rain, both of us, at midnight, without a "
        "word or an umbrella.";
    std::string answers;
    for (int i = 1; i <= 4; ++i)
        answers += fmt::format(R"({{ id={}, type="Free", text="{}", nextBlock=showDialog2 }},)", i, text);
    Read({fmt::format(R"(await(dialogs.ShowDialog("Well?", "MAINHERO", "", "Left", {{ {} }})))", answers)});
    WindowsManager::OpenWindow<GoBackWindow>({.playerName = "Ann"});
    game.RunFor(1);
    WindowsManager::CloseAllWindows();
    game.RunFor(1);
    game.Tap("tapArea");
    game.RunFor(1);
    const Rect offer = game.Find("Vip")->OnStage();
    ASSERT_TRUE(game.Find("0")->OnStage().Contains(offer.Middle()));
    game->engine.stage.input.Tap(offer.Middle());
    game.RunFor(1);
    EXPECT_EQ(Save().CurrentProgress(), "showDialog2");
}

TEST_F(StorySceneTest, MotivationOfAPhoneAnswerIsNotShownForTheNextChoice) {
    const auto isMotivationShown = [this] {
        return std::ranges::count(game.Texts(), "She is in town today only.") > 0;
    };
    Read({R"(await(dialogs.StartChatDialog("MAINHERO", "Mia", false)) return showDialog2())",
          R"(dialogs.ChangeInfoText("She is in town today only.")
             await(dialogs.ShowDialog("[phone]Well?", "Mia", "", "None", {
              { id=1, type="Free", text="No.", nextBlock=showDialog3 },
              { id=2, type="Premium", priceDiamond=5, text="Yes.", nextBlock=showDialog3 } })))",
          R"(await(dialogs.ShowDialog("An umbrella?", "Adam", "", "Right", {
              { id=1, type="Free", text="No.", nextBlock=showDialog4 },
              { id=2, type="Premium", priceDiamond=5, text="Yes.", nextBlock=showDialog4 } })))"});
    game.RunFor(3);
    EXPECT_TRUE(isMotivationShown());
    Take("1");
    ContinueStory();
    ASSERT_EQ(Answers().size(), 2u);
    EXPECT_FALSE(isMotivationShown());
}

TEST_F(StorySceneTest, PausePanelIsHiddenBeforeTheExitWindowOpens) {
    Read({R"(await(dialogs.ShowDialog("Hello.", "Adam", "", "Right")))"});
    game.Tap("settingsButton");
    game.RunFor(0.5);
    game.Tap("exitButton");
    ASSERT_TRUE(WindowsManager::GetTopWindow());
    EXPECT_FALSE(game.Find("panel")) << "the window captures the scene as its background";
}

TEST_F(StorySceneTest, SwitchingMusicOnStartsItOnlyInBooksWithSound) {
    for (const bool hasSound : {true, false}) {
        game.Start();
        ASSERT_TRUE(game.RunUntil([] { return BooksService::Get().IsLoaded(); }));
        if (!hasSound) BooksService::Get().TryGetBook("rainy_street")->record.extra.clear();
        SoundManager& sounds = SoundManager::Get();
        sounds.SetMusicOn(false);
        Read({R"(await(dialogs.StartMusic("night_ride")) await(dialogs.ShowDialog("Listen.", "Adam", "", "Right")))"});
        sounds.SetMusicOn(true);
        game.RunFor(1);
        EXPECT_EQ(sounds.IsPlaying("night_ride"), hasSound);
        game.Restart();
    }
}

TEST_F(StorySceneTest, SpeakerInTheMiddleIsNamed) {
    Read({R"(await(dialogs.ShowDialog("I am right here.", "Adam", "smile", "Middle")))"});
    EXPECT_THAT(game.Texts(), testing::Contains("Adam"));
}

// A chapter with two points of view may have a script for each, with the same blocks.
TEST_F(StorySceneTest, ChangingThePointOfViewContinuesAtOnceAndIsKeptAfterARestart) {
    Read({R"(await(dialogs.StartMusic("night_ride")) await(dialogs.ShowDialog("Whose evening?", "Adam", "", "Right"))
             return showDialog2())",
          R"(await(dialogs.ChangePov("Mia")) await(dialogs.ShowDialog("Ann.", "Adam", "", "Right", {
              { id=1, type="Free", text="No.", nextBlock=showDialog3 },
              { id=2, type="Premium", priceDiamond=5, text="Yes.", nextBlock=showDialog3 } })))"});
    GameBook& book = *BooksService::Get().SelectedBook();
    BookChapter& chapter = const_cast<BookChapter&>(book.CurrentChapter()->Chapter());
    chapter.hasTwoPovs = true;
    chapter.secondHeroName = "Mia";
    chapter.secondPovLua =
        std::make_shared<TextAsset>(TextAsset{"second", ReplaceAll(chapter.lua->text, "Ann.", "Mia.")});
    game.RunFor(0.4);
    game.Tap("tapArea");
    game.Tap("tapArea");
    EXPECT_TRUE(game.RunUntil([] { return DialogSystem::Find() && Line() == "Mia."; }, 1));
    game.RunFor(1);
    EXPECT_TRUE(SoundManager::Get().IsPlaying("night_ride"));
    OpenScene();
    EXPECT_EQ(Line(), "Mia.");
    ContinueStory();
    Take("0");
    ASSERT_TRUE(WindowsManager::IsWindowOpen<GoBackWindow>());
    EXPECT_THAT(game.Texts(), testing::Contains("Mia"));
}

}  // namespace
}  // namespace Quenvel
