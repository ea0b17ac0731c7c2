#include <gmock/gmock.h>

#include "core/game_manager.h"
#include "story/chapter/chapter_finished_window.h"
#include "story/chapter/game_controller.h"
#include "tests/story/story_test.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {
namespace {

// Replaces the pop-up of the same name in the configuration. It closes when the test says so.
class BingeReadingPassWindowInBookChecker : public IPopUp {
  public:
    bool Check() override { return isDue; }
    void Show(std::function<void()> done) override { close = std::move(done); }
    inline static bool isDue = false;
    inline static std::function<void()> close;
};

class CommandsTest : public StoryTest {
  protected:
    static std::string Say(const std::string& text) {
        return "await(dialogs.ShowDialog('" + text + "', 'Adam', 'smile', 'Right'))";
    }
    // Taps until the story has reached this line.
    bool ReadTo(const std::string& line) {
        for (int taps = 0; taps < 40 && Line() != line; ++taps) {
            game.RunFor(0.3);
            for (const char* const next : {"collect", "tapArea"})
                if (Line() != line && game.Find(next)) game.Tap(next);
        }
        return Line() == line;
    }
};

TEST_F(CommandsTest, EveryCommandThatTheStoryAwaitsEnds) {
    const std::vector<std::string> waits{
        "dialogs.Wait(false)",
        "dialogs.GiveReward('', '5')",
        "dialogs.GiveReward('', 'many')",
        "dialogs.GiveReward('', '-5')",
        "dialogs.ShowInterstialAd()",
        "dialogs.ShowSpecialOffer('', 'pack', 3)",
        "dialogs.ShowSubscription()",
        "dialogs.ShowBlock('', nil)",
        "dialogs.ShowEffect('flash')",
        "dialogs.ShowEffect('moving')",
        "dialogs.ShowEffect('no such effect')",
        "dialogs.ShowBackground('no such place')",
        "dialogs.ShowLuxuryOrPoor('cafe', 'rooftop')",
        "dialogs.ShowHero('Adam', 'smile')",
        "dialogs.PlayVoiceover('ADAM_1', '')",
        "dialogs.ChangePov('MAINHERO')",
        "dialogs.StartChatDialog('MAINHERO', 'Mia', false)",
    };
    std::string block;
    for (const std::string& wait : waits) block += "await(" + wait + ") ";
    Read({Say("First.") + " return showDialog2()", block + Say("There.")});
    const int before = Currency().diamondsAmount;
    EXPECT_TRUE(ReadTo("There."));
    EXPECT_EQ(Currency().diamondsAmount, before + 5);
    EXPECT_EQ(*Save().currentBackgroundName, "rooftop");
    EXPECT_EQ(*Save().currentVoiceoverClipName, "adam_1");
}

TEST_F(CommandsTest, PathsFollowMemoriesAndLovePoints) {
    const std::string paths = R"(await(dialogs.ShowReferencePath({
        { id="went_home", nextBlock=showDialog9, noCons=true },
        { id="stayed", nextBlock=showDialog3, consequence="{0} stayed." } })))";
    const std::string lovers =
        R"(dialogs.GiveLovePoints("Noah", 2) dialogs.GiveLovePoints("Mia", 2) dialogs.ShowLoverPath({
        { hero="Adam", nextBlock=showDialog9 }, { hero="Noah", nextBlock=showDialog5 },
        { hero="Mia", nextBlock=showDialog9 } }))";
    Read({Say("First.") + " return showDialog2()", paths, Say("Still here.") + " return showDialog4()", lovers,
          Say("Noah it is.")});
    Save().AddRemData("stayed");
    EXPECT_TRUE(ReadTo("Still here."));
    EXPECT_THAT(game.Texts(), testing::Contains("Ann stayed."));
    EXPECT_TRUE(ReadTo("Noah it is."));
}

TEST_F(CommandsTest, AnalyticsOfScriptsKeepTheirNumbers) {
    Read({"dialogs.SendAnalytics('ball_left', {{ dances=3, share=0.5 }, { alone=true, with='Mia' }}) " + Say("Home.")});
    const auto isReported = [this] {
        for (const boost::json::object& event : game.Events())
            if (event.at("event").as_string() == "ball_left") {
                const boost::json::object& parameters = event.at("parameters").as_object();
                return parameters.at("dances") == 3 && parameters.at("share") == 0.5 &&
                       parameters.at("alone") == true && parameters.at("with") == "Mia";
            }
        return false;
    };
    EXPECT_TRUE(game.RunUntil(isReported, 10));
}

TEST_F(CommandsTest, UnknownLookIsReported) {
    Read({"dialogs.ChangeHero('Adam', nil, 99) " + Say("Home.")});
    const auto isReported = [this] {
        return std::ranges::any_of(game.Events(), [](const boost::json::object& event) {
            return event.at("event") == "content_error" &&
                   event.at("parameters").at("message").as_string().ends_with(". ChangeHero");
        });
    };
    EXPECT_TRUE(game.RunUntil(isReported, 10));
}

// Scripts name hair and clothes that only some heroes have.
TEST_F(CommandsTest, LookThatAHeroDoesNotHaveIsNoError) {
    Read({"dialogs.HeroHairChange('Adam', 'front_main_bob') dialogs.HeroSetLastSelectedCloth('MAINHERO') " +
          Say("Home.")});
    EXPECT_THAT(game.Errors(), testing::IsEmpty());
}

TEST_F(CommandsTest, StoryTakesBackWhatItHasChanged) {
    Read(
        {"dialogs.HeroHairChange('MAINHERO', 'front_main_braid') dialogs.HeroAddLayer('MAINHERO', '3, 5', 'main_hat') "
         "dialogs.HeroClothChange('Adam', 'adam_shirt_white') " +
             Say("First.") + " return showDialog2()",
         "dialogs.RollBackOldHair('') dialogs.HeroDeleteLayer('MAINHERO', '', 'main_hat') "
         "dialogs.RollBackOldClothes('Adam') " +
             Say("There.")});
    GameBook& book = GameController::Get().Book();
    const BookHeroStatePtr hero = book.FindHeroByKey("MAINHERO"), adam = book.FindHeroByKey("Adam");
    EXPECT_EQ(hero->Hair()->Name(), "front_main_braid");
    ASSERT_EQ(hero->ExtraItems().size(), 1U);
    EXPECT_EQ(hero->ExtraItems().front()->additionalLayers, (std::vector{3, 5}));
    EXPECT_EQ(adam->Clothes()->Name(), "adam_shirt_white");
    EXPECT_TRUE(ReadTo("There."));
    EXPECT_EQ(hero->Hair()->Name(), "front_main_bob");
    EXPECT_TRUE(hero->ExtraItems().empty());
    EXPECT_EQ(adam->Clothes()->Name(), "adam_coat_camel");
}

TEST_F(CommandsTest, BrokenScriptLetsThePlayerReturnToTheLibrary) {
    Read({Say("First.") + " return showDialog2()", "dialogs.Sing('la')"});
    ContinueStory();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<ErrorMessageWindow>(); }, 5));
    game.Picture("chapter_broken");
    EXPECT_TRUE(game.RunUntil([this] { return std::ranges::count(game.EventNames(), "content_error") == 1; }, 10));
    game.Tap("okayButton");
    EXPECT_TRUE(game.RunUntil(ScenesService::IsMenuSceneActive, 5));
    EXPECT_EQ(BooksService::Get().TryGetBook("rainy_street")->Saves().CurrentProgress(), "showDialog2");
}

TEST_F(CommandsTest, ChapterEndsOnceDespiteInterruptions) {
    PopUpRegistry::Get().Add<BingeReadingPassWindowInBookChecker>();
    BingeReadingPassWindowInBookChecker::isDue = true;
    const auto progress = [] { return BooksService::Get().SelectedBook()->ChapterProgress(); };
    const auto isWindowOpen = [] { return WindowsManager::IsWindowOpen<ChapterFinishedWindow>(); };
    Read({Say("First.") + " return showDialog2()", "dialogs.EndDialog(0, '')"});
    ContinueStory();
    EXPECT_EQ(progress(), 1);  // saved before any pop-up opens, because the system may end the game at any time
    for (const char* const button : {"collect", "closeButton"}) {
        game.RunFor(3);
        game.Tap(button);
    }
    game.RunFor(1);
    ASSERT_TRUE(BingeReadingPassWindowInBookChecker::close);

    GameManager::Get().PauseChanged.Raise(true);
    BingeReadingPassWindowInBookChecker::close();
    game.RunFor(0.5);
    EXPECT_FALSE(isWindowOpen());

    GameManager::Get().PauseChanged.Raise(false);
    game.RunFor(0.5);
    EXPECT_TRUE(isWindowOpen());
    EXPECT_EQ(progress(), 1);
    EXPECT_EQ(Save().CurrentProgress(), "start");
    EXPECT_EQ(Save().CurrentProgressPercent(), 0);
    EXPECT_EQ(GameController::Find(), nullptr);
    BingeReadingPassWindowInBookChecker::isDue = false;
}

}  // namespace
}  // namespace Quenvel
