#include "core/events/events_manager.h"
#include "core/scenes/scenes_service.h"
#include "story/chapter/game_controller.h"
#include "tests/story/story_test.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"

namespace Quenvel {
namespace {

class OneTimeChangesTest : public StoryTest {
  protected:
    bool IsFirstLineShown() const override { return !Line().empty() || WindowsManager::GetTopWindow(); }
    static GameBook& Book() { return *BooksService::Get().SelectedBook(); }
    static std::string Worn() { return Book().FindHeroByKey("MAINHERO")->Clothes()->Name(); }
    // Closes offers and rewards, which the story waits for.
    void CloseWindows() {
        for (game.RunFor(1); WindowsManager::GetTopWindow(); game.RunFor(1)) WindowsManager::CloseAllWindows();
    }
};

TEST_F(OneTimeChangesTest, PositionGivesOnceHoweverOftenThePlayerReturns) {
    const std::vector<std::string> blocks{
        R"(dialogs.HeroClothChange("MAINHERO", "main_casual") dialogs.HeroClothChange("MAINHERO", "main_dress_red") )" +
            Say("In red.", 2),
        R"(await(dialogs.GiveReward("", "10")) dialogs.GiveLovePoints("Adam", 1) dialogs.GiveLovePoints("Adam", 1)
           dialogs.RollBackOldClothes("MAINHERO") await(dialogs.ShowDialog("In my own.", "Adam", "", "Right", {
             { id=1, type="Free", text="Again!", nextBlock=showDialog1 },
             { id=2, type="Premium", priceDiamond=5, text="On.", nextBlock=showDialog3 } })))",
        Say("There.", 4)};
    Read(blocks);
    const int diamonds = Currency().diamondsAmount;
    ContinueStory();
    for (int visit = 0; visit < 3; ++visit) {
        SCOPED_TRACE(visit);
        CloseWindows();
        ContinueStory();
        ASSERT_EQ(Answers().size(), 2u);
        EXPECT_EQ(Currency().diamondsAmount, diamonds + 10);
        EXPECT_EQ(Book().GetLovePoints("Adam"), 2);
        EXPECT_EQ(Worn(), "main_casual");
        EXPECT_EQ(Save().paidChoicesShown, 1);
        Read(blocks, "showDialog2");
    }

    ContinueStory();
    Take("0");  // the story returns by itself: it changes the clothes again, but gives nothing more
    CloseWindows();
    EXPECT_EQ(Worn(), "main_dress_red");
    ContinueStory();
    EXPECT_EQ(Worn(), "main_casual");
    EXPECT_EQ(Currency().diamondsAmount, diamonds + 10);
    EXPECT_EQ(Book().GetLovePoints("Adam"), 2);

    Book().RestartChapter();  // a new reading of the chapter
    EXPECT_EQ(Book().GetLovePoints("Adam"), 0);
    Read(blocks, "showDialog2");
    CloseWindows();
    EXPECT_EQ(Book().GetLovePoints("Adam"), 2);
}

TEST_F(OneTimeChangesTest, StoryChangesAgainWhatThePlayerHasPutOnAgain) {
    Read({Say("Choose.", 2), R"(await(dialogs.HeroClothSelection("MAINHERO", { "main_dress_red", "main_casual" }))
                                dialogs.HeroClothChange("MAINHERO", "main_casual") )" +
                                 Say("In my own.", 3)});
    Book().FindHeroByKey("MAINHERO")->SelectBody(0);
    ContinueStory();
    for (int visit = 0; visit < 2; ++visit) {
        game.Tap("confirmFree");
        game.RunFor(3);
        Take("yes");
        EXPECT_EQ(Line(), "In my own.");
        EXPECT_EQ(Worn(), "main_casual");
        OpenScene();
    }
}

TEST_F(OneTimeChangesTest, GoingBackRevertsTheStoryButKeepsDiamonds) {
    Read({R"(dialogs.GiveLovePoints("Adam", 1) dialogs.HeroClothChange("MAINHERO", "main_casual")
             await(dialogs.ShowDialog("Well?", "Adam", "", "Left", {
               { id=1, type="Free", text="No.", nextBlock=showDialog2 },
               { id=2, type="Premium", priceDiamond=5, text="Yes.", nextBlock=showDialog3 } })))",
          R"(await(dialogs.ShowBackground("cafe", true)) await(dialogs.GiveReward("", "10"))
             dialogs.GiveLovePoints("Adam", 3) dialogs.HeroClothChange("MAINHERO", "main_dress_red") )" +
              Say("Elsewhere.", 3),
          Say("There.", 4)});
    const int diamonds = Currency().diamondsAmount;
    for (int visit = 0; visit < 2; ++visit) {
        ContinueStory();
        Take("0");
        CloseWindows();
        EXPECT_EQ(Line(), "Elsewhere.");
        EXPECT_EQ(Book().GetLovePoints("Adam"), 4);
        EXPECT_EQ(Worn(), "main_dress_red");
        EXPECT_EQ(Currency().diamondsAmount, diamonds + 10) << "diamonds are given once and not taken back";

        game.Tap("GoBack");
        game.RunFor(1);
        game.Tap("goBack");
        ASSERT_TRUE(game.RunUntil([] { return DialogSystem::Find() && Line() == "Well?"; }));
        EXPECT_EQ(Book().GetLovePoints("Adam"), 1);
        EXPECT_EQ(Worn(), "main_casual");
        EXPECT_EQ(*Save().currentBackgroundName, "street_evening");
    }
}

TEST_F(OneTimeChangesTest, ChapterCountsOnceAfterGoingBackFromItsEnd) {
    const std::vector<std::string> blocks{R"(await(dialogs.ShowDialog("Well?", "Adam", "", "Left", {
                                                { id=1, type="Free", text="No.", nextBlock=showDialog2 },
                                                { id=2, type="Premium", text="Yes.", priceDiamond=5 } })))",
                                          R"(dialogs.EndDialog(0, ""))"};
    Read(blocks);
    struct : Owner {
    } counter;
    int chapters = 0;
    EventsManager::Get().Subscribe<ChallengeActionEvent>(&counter, [&](const ChallengeActionEvent& event) {
        chapters += event.action == ChallengeType::CompleteChapter;
    });
    ContinueStory();
    Take("0");
    game.Tap("goBack");  // the window opens by itself the first time in a book
    game.RunFor(2);
    Read(blocks);
    ContinueStory();
    Take("0");
    CloseWindows();
    EXPECT_EQ(Book().ChapterProgress(), 1);
    EXPECT_EQ(chapters, 1);
}

// When the player returns to a position, after leaving or by going back, the choices are offered again. Only the new
// answers are remembered.
TEST_F(OneTimeChangesTest, NewAnswersReplaceTheEarlierOnes) {
    const std::string itemSelection = R"(await(dialogs.ShowItemSelection({ { id="glove", rem="glove" },
                                                                   { id="timetable", rem="timetable" } })))";
    const std::string question = R"(await(dialogs.ShowDialog("Well?", "Adam", "", "Left", {
        { id=1, type="Free", text="No.", nextBlock=showDialog3, rem="no" },
        { id=2, type="Premium", priceDiamond=5, text="Yes.", nextBlock=showDialog3, rem="yes" } })))";
    Read({R"(await(dialogs.ShowDialog("So.", "Adam", "", "Right", {
            { id=1, type="Free", text="So.", nextBlock=showDialog2, rem="so" } })))",
          itemSelection + itemSelection + question, Say("Elsewhere.", 4)});
    const auto remembered = [] {
        std::vector<std::string> all;
        for (const auto& [key, memory] : *Save().remDatas) all.push_back(memory.Rem);
        return all;
    };
    const auto take = [this](const std::vector<const char*>& taps) {
        for (const char* const tap : taps) {
            game.RunFor(1);
            game.Tap(tap);
        }
        game.RunFor(1);
    };
    using Memories = std::vector<std::string>;
    ContinueStory();
    Take("0");
    take({"confirmFree", "confirmFree"});
    EXPECT_EQ(remembered(), (Memories{"so", "glove", "glove"}));
    OpenScene();
    take({"rightArrow", "confirmFree", "confirmFree"});
    EXPECT_EQ(remembered(), (Memories{"so", "timetable", "glove"}));
    ContinueStory();
    Take("0");
    CloseWindows();
    EXPECT_EQ(remembered(), (Memories{"so", "timetable", "glove", "no"}));
    take({"GoBack", "goBack"});
    EXPECT_TRUE(game.RunUntil([&] { return remembered() == Memories{"so"}; }, 5));
}

}  // namespace
}  // namespace Quenvel
