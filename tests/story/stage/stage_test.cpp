#include <gmock/gmock.h>

#include "core/scenes/scenes_service.h"
#include "core/tester_rows.h"
#include "story/chapter/early_exit_rate_window.h"
#include "story/chapter/game_controller.h"
#include "story/effects/story_effects_director.h"
#include "story/stage/characters_behaviour.h"
#include "story/stage/custom_stage.h"
#include "story/stage/in_game_emotions.h"
#include "support/rate_us_window.h"
#include "tests/story/story_test.h"
#include "tests/ui/windows/every_window.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/small_sections.h"

namespace Quenvel {
namespace {

const EveryWindow earlyExit{"EarlyExitRateWindow", [] { WindowsManager::OpenWindow<EarlyExitRateWindow>(); }};

std::string Say(const std::string& speaker, const std::string& emotion, int next) {
    const char* const side = speaker == "MAINHERO" ? "Left" : "Right";
    return fmt::format(
        R"(await(dialogs.ShowDialog("The rain has stopped, but the lamps still count the drops on the awning.", "{}", "{}", "{}")) return showDialog{}())",
        speaker, emotion, side, next);
}

class StageTest : public StoryTest {
  protected:
    static Node& Stage() { return CustomStage::Get().Root(); }
    // The names of the pictures that make up the character on the stage.
    static std::string Figure() {
        const CustomCharacter* const character = CharactersBehaviour::Get().CurrentCharacter();
        return character ? character->Root().FindNode<Pic>("figure")->Shown()->Name() : "";
    }
    void Leave() {
        game.Tap("settingsButton");
        game.RunFor(0.5);
        game.Tap("exitButton");
        game.RunFor(1);
    }
};

TEST_F(StageTest, SpeakersEnterChangeTheirFacesAndLeave) {
    Read({Say("Adam", "smile", 2), Say("Adam", "sad", 3), Say("Adam", "purple", 4), Say("MAINHERO", "", 5),
          Say("MAINHERO", "smile", 6), R"(await(dialogs.ShowMiddleDialog("Nobody."))  return showDialog7())"});
    const CustomCharacter* const adam = CharactersBehaviour::Get().CurrentCharacter();
    EXPECT_THAT(Figure(), testing::HasSubstr("adam_default")) << "the face changes after the entrance";
    game.RunFor(1);
    EXPECT_THAT(Figure(), testing::HasSubstr("adam_smile"));
    ContinueStory();
    EXPECT_THAT(Figure(), testing::HasSubstr("adam_sad"));
    ContinueStory();
    EXPECT_THAT(Figure(), testing::HasSubstr("adam_sad")) << "an unknown emotion changes nothing";
    EXPECT_EQ(CharactersBehaviour::Get().CurrentCharacter(), adam);
    EXPECT_THAT(Figure(), testing::Not(testing::HasSubstr("mirror")));
    ContinueStory();
    EXPECT_THAT(Figure(), testing::AllOf(testing::HasSubstr("_default"), testing::HasSubstr("mirror")));
    game.RunFor(0.2);
    EXPECT_FALSE(adam->Root().IsActive());
    // A body may have no faces, for example under a mask. That isn't an error.
    for (ChapterHeroBody& body : GameController::Get().Book().FindHeroByKey("MAINHERO")->Wardrobe().bodies)
        body.emotions.clear();
    ContinueStory();
    ContinueStory();
    EXPECT_EQ(Figure(), "");
    game.RunFor(10);
    EXPECT_EQ(std::ranges::count(game.EventNames(), "content_error"), 1);
}

TEST_F(StageTest, CharacterWhoReturnsHasNoFaceFromBefore) {
    Read({Say("Adam", "smile", 2), Say("MAINHERO", "", 3), Say("Adam", "purple", 4)});
    ContinueStory();
    ContinueStory();
    game.RunFor(1);
    EXPECT_THAT(Figure(), testing::HasSubstr("adam_default"));
}

TEST_F(StageTest, OnlyTheEyesOfTheSpeakerShine) {
    Read({Say("Adam", "smile", 2),
          R"(await(dialogs.ShowDialog("Look!", "MAINHERO", "", "Left", "eyeshine")) return showDialog3())"});
    const auto shines = [](const CustomCharacter* character) {
        return character->Root().FindNode("eyeshine")->IsActive();
    };
    const CustomCharacter* const adam = CharactersBehaviour::Get().CurrentCharacter();
    ContinueStory();
    EXPECT_TRUE(shines(CharactersBehaviour::Get().CurrentCharacter()));
    EXPECT_FALSE(shines(adam));
}

// On a tablet, on a usual phone and on a long one.
TEST_F(StageTest, CharacterAndFourLongAnswersFitOnEveryScreen) {
    std::string answers;
    for (int i = 1; i <= 4; ++i)
        answers += fmt::format(
            R"({{ id={}, type="Free", text="Say nothing, and look out of the window until the last tram has passed", nextBlock=showDialog2 }},)",
            i);
    Read({R"(await(dialogs.ShowDialog("You kept the umbrella, and you carry it on days without a single cloud. Why?",
             "Adam", "smile", "Right", {)" +
          answers + "}))"});
    ContinueStory();
    for (const float height : {1440.f, 1920.f, 2400.f}) {
        SCOPED_TRACE(height);
        game->engine.screen.Resize({1080, height});
        game.RunFor(1);
        const float screenBottom = Screen::Get().Size().y;
        const Rect figure = game.Find("figure")->OnStage();
        EXPECT_GE(figure.y, 0);
        EXPECT_FLOAT_EQ(figure.y + figure.h, screenBottom);
        EXPECT_GE(game.Find("speaker")->OnStage().y, figure.y + figure.h / 4) << "the text doesn't cover the face";
        const Rect last = game.Find("3")->OnStage();
        EXPECT_LE(last.y + last.h, screenBottom);
        game.Picture(fmt::format("choice_{}", height));
    }
}

TEST_F(StageTest, OverlappingEffectsEndInTheRestPosition) {
    Read({Say("Adam", "smile", 2)});
    StoryEffectsDirector& effects = StoryEffectsDirector::Get();
    game.RunFor(4);
    const auto play = [&](const char* effect) {
        effects.PlayWithLine(effect);
        EXPECT_TRUE(effects.Play("shaking"));
        game.RunFor(0.25);
    };
    for (const char* const effect : {"zoom", "sit", "zoom", "shake", "zoom"}) play(effect);
    game.RunFor(2);
    EXPECT_FLOAT_EQ(Stage().FindNode("zoom")->GetPose().scale.x, 1.16f) << "two steps at most";
    for (int i = 0; i < 3; ++i) play("");
    game.RunFor(2);
    for (const char* const moved : {"zoom", "sit", "shaking"}) EXPECT_EQ(Stage().FindNode(moved)->GetPose(), Pose());
    EXPECT_EQ(game.Find("shake")->GetPose(), Pose());
}

TEST_F(StageTest, LastingEffectIsRestoredWhenThePlayerReturns) {
    const auto isDark = [&] { return game.Find("lightoff") != nullptr; };
    Read({R"(dialogs.AddEffect("lightoff") return showDialog2())",
          R"(await(dialogs.ShowDialog("Who is there?", "Mia", "", "Right")) return showDialog3())",
          R"(dialogs.DeleteEffect("lightoff") await(dialogs.ShowDialog("Only me.", "Adam", "", "Right")))"});
    EXPECT_TRUE(isDark());
    OpenScene();
    EXPECT_TRUE(isDark());
    ContinueStory();
    game.RunFor(1);
    EXPECT_FALSE(isDark());
    OpenScene();
    EXPECT_FALSE(isDark());
}

TEST_F(StageTest, EveryEffectNameOfTheScriptsExists) {
    Read({Say("Adam", "smile", 2)});
    StoryEffectsDirector& effects = StoryEffectsDirector::Get();
    for (const char* const passing : {"blinking", "shaking", "flash"}) {
        EXPECT_TRUE(effects.Play(passing)) << passing;
        EXPECT_TRUE(game.Find(passing)) << passing;
    }
    for (const char* const lasting :
         {"blur", "lightoff", "shyness", "matebonding", "dream", "hearts", "dominantaura"}) {
        EXPECT_TRUE(effects.Add(lasting)) << lasting;
        game.RunFor(1);
        EXPECT_TRUE(game.Find(lasting)) << lasting;
        EXPECT_TRUE(effects.Remove(lasting));
        game.RunFor(1);
        EXPECT_FALSE(game.Find(lasting)) << lasting;
    }
    EXPECT_FALSE(effects.Play("thunder"));
}

TEST_F(StageTest, ShortAndLastingEffectsAreNotExchanged) {
    Read({R"(dialogs.AddEffect("flash") await(dialogs.ShowEffect("blur")) return showDialog2())",
          Say("Adam", "smile", 3)});
    EXPECT_TRUE(Save().currentEffects->empty());
    EXPECT_FALSE(game.Find("blur"));
}

TEST_F(StageTest, PlaceIsLookedAtOnceWhenThePlayerReturns) {
    Read({R"(await(dialogs.ShowBackground("cafe")) await(dialogs.ShowDialog("Here we are.", "Adam", "", "Right")))"});
    const DateTime before = game->engine.loop.Now();
    OpenScene();
    EXPECT_LT(game->engine.loop.Now().SecondsSince(before), 6);
}

TEST_F(StageTest, NoOtherPlaceAppearsWhenTheStoryOpens) {
    Read({R"(await(dialogs.ShowBackground("park_river")) return showDialog2())",
          R"(await(dialogs.ShowBackground("platform")) )" + Say("Adam", "smile", 3)},
         "showDialog2");
    const auto shown = [] { return Stage().FindNode<Pic>("background")->Shown(); };
    const PicturePtr place = shown();
    for (const char* const saved : {"platform", ""}) {  // none if the book comes from the website
        Save().currentBackgroundName.Set(saved);
        const Ref<CustomStage> previous(CustomStage::Find());
        ScenesService::Get().LoadGameScene();
        ASSERT_TRUE(game.RunUntil([&] { return !previous && CustomStage::Find(); }));
        EXPECT_EQ(shown(), place) << saved;
    }
}

TEST_F(StageTest, NobodyIsStillLeavingBehindAWindow) {
    for (const char* const opening :
         {R"(await(dialogs.ShowImportantDialog("Later that day")))", "dialogs.EndDialog(0, '')"}) {
        SCOPED_TRACE(opening);
        Read({Say("Adam", "smile", 2), fmt::format("await(dialogs.ShowBlock()) {}", opening)});
        game.RunFor(1);
        const CustomCharacter& speaker = *CharactersBehaviour::Get().CurrentCharacter();
        game.Tap("tapArea");
        game.RunFor(0.4);
        game.Tap("tapArea");
        ASSERT_TRUE(game.RunUntil([] { return WindowsManager::GetTopWindow(); }, 1));
        EXPECT_FALSE(speaker.Root().IsActive()) << "the window shows the scene as it is now";
        WindowsManager::CloseAllWindows();
        game.RunFor(0.5);
    }
}

TEST_F(StageTest, BadgeStaysInItsPlaceWhenTheSpeakerChanges) {
    Read({Say("Adam", "smile", 2), Say("MAINHERO", "smile", 3)});
    DialogSystem::Get().ShowRem("Adam will remember that.");
    game.RunFor(1);
    const float place = game.Find("remBadge")->OnStage().y;
    game.Tap("tapArea");
    game.RunFor(0.4);
    game.Tap("tapArea");
    for (int i = 0; i < 15; ++i) {
        game.RunFor(0.05);
        EXPECT_EQ(game.Find("remBadge")->OnStage().y, place) << i;
    }
}

TEST_F(StageTest, SecondEmotionIsShownAsLongAsTheFirst) {
    Read({Say("Adam", "smile", 2)});
    InGameEmotions::Get().Show(1);
    game.RunFor(2);
    InGameEmotions::Get().Show(2);
    game.RunFor(2.5);
    EXPECT_TRUE(game.Find("badge"));
    game.RunFor(1);
    EXPECT_FALSE(game.Find("badge"));
}

TEST_F(StageTest, TestersCanTryEveryLight) {
    Read({Say("Adam", "smile", 2)});
    const std::vector<TesterRow>& rows = TesterRows::Get().Groups().at("COMMON");
    const TesterRow& light = *std::ranges::find(rows, "colorKey", &TesterRow::name);
    const HeroItemContainer& adam = *game.Find("figure")->Find<HeroItemContainer>();
    for (const std::string& key : light.choices) {
        light.set(key);
        std::ranges::find(rows, "UpdateAmbianceColorByKey", &TesterRow::name)->run();
        EXPECT_EQ(adam.light == Color(), key == "without_effects") << key;
    }
}

TEST_F(StageTest, UnknownHeroDoesNotHideTheDialogue) {
    Read({R"(await(dialogs.ShowHero("Nobody", "smile")) return showDialog2())", Say("Adam", "smile", 3)});
    EXPECT_TRUE(DialogSystem::Get().Root().IsVisible());
    ContinueStory();
    EXPECT_EQ(Save().CurrentProgress(), "showDialog3") << "taps count again";
}

TEST_F(StageTest, PauseButtonFadesWhileThePlayerReads) {
    Read({Say("Adam", "smile", 2)});
    const Node& buttons = *game.Find("buttons");
    game.RunFor(5);
    EXPECT_FLOAT_EQ(buttons.GetPose().opacity, 0.3f);
    game.Tap("settingsButton");
    game.RunFor(0.5);
    EXPECT_TRUE(game.Find("exitButton"));
    EXPECT_EQ(buttons.GetPose().opacity, 1);
}

TEST_F(StageTest, HiddenPauseButtonIsVisibleWhileItsPanelIsOpen) {
    game.SetRemoteValue("EnableHideHomeButton", "1");
    Read({Say("Adam", "smile", 2)});
    game.RunFor(0.5);
    const Node& buttons = *game.Find("buttons");
    const auto opacity = [&buttons] { return buttons.GetPose().opacity; };
    EXPECT_LT(opacity(), 0.02f);
    for (int tap = 0; tap < 3; ++tap) {
        game.Tap("settingsButton");  // opens, closes and opens again
        game.RunFor(1);
    }
    game.RunFor(5);
    EXPECT_TRUE(game.Find("exitButton"));
    EXPECT_EQ(opacity(), 1);
    game.Tap("settingsButton");
    game.RunFor(5);
    EXPECT_LT(opacity(), 0.02f);
}

TEST_F(StageTest, PlayerWhoLeavesIsAskedForARatingOnce) {
    Read({Say("Adam", "smile", 2)});
    Save().currentChapterProgress.Set(1);
    UserData::Get().readerData.numberOfReadChapters.Set(3);  // the menu would also ask
    UserData::Get().rateData.nextRequestNumber.Set(3);
    Leave();
    ASSERT_TRUE(WindowsManager::IsWindowOpen<EarlyExitRateWindow>());
    EXPECT_TRUE(ScenesService::IsGameSceneActive());
    EXPECT_FALSE(EarlyExitRateWindow::IsDue()) << "not to answer is an answer, too";
    game.Tap("4");
    game.Tap("submitButton");
    game.RunFor(1);
    game.Tap("quit");  // other books are offered
    EXPECT_TRUE(game.RunUntil([] { return !ScenesService::IsGameSceneActive(); }));
    game.RunFor(3);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<RateUsWindow>()) << "once a day is enough";
}

TEST_F(StageTest, PlayerWhoRatesAFirstChapterMayStay) {
    Read({Say("Adam", "smile", 2)});
    Leave();
    game.Tap("4");
    game.Tap("submitButton");
    game.RunFor(1);
    EXPECT_FALSE(WindowsManager::GetTopWindow());
    Leave();
    game.Tap("quit");
    EXPECT_TRUE(game.RunUntil([] { return !ScenesService::IsGameSceneActive(); }));
}

TEST(HeroPicture, IsStackedFromBackToFront) {
    const auto picture = [](const std::string& name) { return LoadPicture({{name, [] { return std::string(); }}}); };
    ChapterHeroBody body;
    body.item = picture("body");
    body.emotions = {picture("face_default"), picture("face_sad")};
    ChapterHeroHair hair;
    hair.front = picture("front");
    hair.back = picture("back");
    ChapterHeroClothes clothes;
    clothes.item = picture("coat");
    std::vector<ChapterHeroExtraItem> extras(6);
    const std::pair<const char*, std::vector<int>> chains[] = {{"hat", {7}},   {"glasses", {12}}, {"pin", {2, 5}},
                                                               {"scarf", {2}}, {"cloak", {-1}},   {"badge", {2, 3}}};
    HeroLook look{&body, &hair, &clothes, {}};
    for (std::size_t i = 0; i < extras.size(); ++i) {
        extras[i].item = picture(chains[i].first);
        extras[i].layer = chains[i].second.front();
        extras[i].additionalLayers = chains[i].second;
        look.extraItems.push_back(&extras[i]);
    }
    EXPECT_EQ(ComposeHero(look, "sad")->Name(), "cloak back body coat scarf badge pin face_sad glasses front hat");
    EXPECT_EQ(ComposeHero({&body, nullptr, nullptr, {}}, "angry")->Name(), "body face_default");
}

}  // namespace
}  // namespace Quenvel
