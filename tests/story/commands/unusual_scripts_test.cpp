#include "core/scenes/scenes_service.h"
#include "platform/ads_client.h"
#include "story/chapter/early_exit_rate_window.h"
#include "story/chapter/game_controller.h"
#include "tests/story/story_test.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {
namespace {

// Scripts with unusual or wrong commands. The player must get through, or be told that the story is broken.
class UnusualScriptsTest : public StoryTest {
  protected:
    bool IsFirstLineShown() const override { return !Line().empty() || WindowsManager::GetTopWindow(); }
    static bool IsBroken() { return WindowsManager::IsWindowOpen<ErrorMessageWindow>(); }

    // Taps on whatever continues the story, the last answer first, until the line "There." or the error message
    // appears.
    std::string Outcome() {
        for (int taps = 0; taps < 30; ++taps) {
            game.RunFor(1);
            if (IsBroken()) return "broken";
            if (Line() == "There.") return "there";
            for (const char* const name : {"confirmFree", "3", "1", "0", "chat", "tapArea"})
                if (game.Find(name)) {
                    game.Tap(name);
                    break;
                }
        }
        return "stands still";
    }
};

std::string Ask(const std::string& answers, const char* text = "Well?") {
    return fmt::format(R"(await(dialogs.ShowDialog("{}", "Mia", "", "Right", {{ {} }})))", text, answers);
}

TEST_F(UnusualScriptsTest, PlayerIsNeverStuck) {
    const std::string hello = R"(await(dialogs.ShowDialog("[phone]Hello.", "Mia", "", "None")) )";
    const std::string there = Say("There.", 4);
    const std::string yes = R"({ id=1, type="Free", text="Yes", nextBlock=showDialog2 })";
    const std::string moved = R"(type="Free", text="Yes", nextBlock=showDialog3, motivationID=3 })";
    const std::string dear = R"(type="Premium", priceDiamond=20, text="No", nextBlock=showDialog9 })";
    const std::string on = " return showDialog2()";
    const std::string paid = R"({ id=1, type="Premium", priceDiamond=20, text="Yes", nextBlock=showDialog9 },
                                { id=2, type="Sub", text="No", nextBlock=showDialog3 })";
    struct Case {
        const char* name;
        std::string first, second;
        const char* outcome = "there";
    };
    const std::vector<Case> cases{
        {"the offer to support the authors after a choice", Ask(yes), "dialogs.ShowSupportUs(showDialog3)"},
        {"the offer to support the authors after the phone", hello + on, "dialogs.ShowSupportUs(showDialog3)"},
        {"a tap on the phone", hello + on, "await(dialogs.WaitClick()) return showDialog3()"},
        {"no answers in time", R"(await(dialogs.ShowDialogTime("Quick!", "Adam", "", "Right", 1, {})))" + on,
         "return showDialog3()"},
        {"answers without a button of their own",
         Ask(R"({ type="Free", text="Yes", nextBlock=showDialog2 }, { id=7, type="Free", text="No", nextBlock=showDialog2 })"),
         "return showDialog3()"},
        {"an emotion rises before many answers on the phone", hello + on,
         Ask("{ id=1, " + moved + ", { id=2, " + moved + ", { id=3, " + moved + ", { id=4, " + moved, "[phone]And?")},
        {"an emotion rises before the second wallpaper", hello + R"(dialogs.ChangeChatBackground("second"))" + on,
         Ask("{ id=1, " + moved, "[phone]And?")},
        {"a hero is sent away while stepping forward",
         R"(dialogs.ShowLoverPath({ { hero="Adam", nextBlock=showDialog2 } }) await(dialogs.ShowHero("Adam", "smile")))",
         R"(dialogs.HideAll() await(dialogs.ShowMiddleDialog("After.")) return showDialog3())"},
        {"a hero gets another body while coming",
         R"(dialogs.ShowLoverPath({ { hero="Adam", nextBlock=showDialog2 } }) await(dialogs.ShowHero("MAINHERO", "smile")))",
         R"(dialogs.HeroBodyChange("MAINHERO", { "main_female_white" }) return showDialog3())"},
        {"the background changes again and again", hello + on,
         R"(for i = 1, 4 do await(dialogs.ShowBackground("cafe")) end return showDialog3())"},
        {"an answer leads nowhere", Ask(R"({ id=1, type="Free", text="Yes", nextBlock=showDialog99 })"), "", "broken"},
        {"the answer for an ad leads nowhere", Ask(R"({ id=1, type="Free", text="No", nextBlock=showDialog3 },
                 { id=2, type="RewardVideo", text="Yes", nextBlock={} })"),
         "", "broken"},
        {"an endless wait", "await(dialogs.Wait(true))", "", "broken"},
        {"nothing but effects", R"(while true do await(dialogs.ShowEffect("flash")) end)", "", "broken"},
        {"an item leads nowhere", hello + on, R"(await(dialogs.ShowItemSelection({ { id="glove" } })))", "broken"},
        {"all answers have a price", Ask(paid), ""},
        {"all answers on the phone have a price", hello + on, Ask(paid, "[phone]And?")},
        {"the last of five answers on the phone is free", hello + on,
         Ask("{ id=1, " + dear + ", { id=1, " + dear + ", { id=2, " + dear + ", { id=3, " + dear + ", { id=4, " + moved,
             "[phone]And?")},
        {"all items have a price",
         R"(await(dialogs.ShowItemSelectionWithDesc({ { name="glove", priceDiamond=5, nextBlock=showDialog3 },
                                                      { name="timetable", priceDiamond=9, nextBlock=showDialog9 } })))",
         ""},
        {"all clothes have a price",
         R"(await(dialogs.HeroClothBranch("MAINHERO", { { name="main_shirt", price=5, nextBlock=showDialog3 },
                                                        { name="main_dress_red", price=9, nextBlock=showDialog9 } })))",
         ""},
        {"there are no items to choose from", "await(dialogs.ShowItemSelection({}))" + on, "return showDialog3()"},
        {"a block ends", hello, "", "broken"},
    };
    AdsClient::Get().forced = AdsClient::Forced::Watched;
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        Read({test.first, test.second, there});
        Currency().diamondsAmount.Set(0);
        EXPECT_EQ(Outcome(), test.outcome);
        WindowsManager::CloseAllWindows();
        game.RunFor(0.5);
    }
}

// The scene changes while the window that asks for a rating is still closing. Its callback must not open another
// window.
TEST_F(UnusualScriptsTest, WindowCallbackDoesNothingAfterTheChapter) {
    Read({R"(await(dialogs.ShowDialog("There.", "Adam", "", "Right")))"});
    game.Tap("settingsButton");
    game.RunFor(0.5);
    game.Tap("exitButton");
    game.RunFor(0.5);
    ASSERT_TRUE(WindowsManager::IsWindowOpen<EarlyExitRateWindow>());
    ScenesService::Get().LoadMenuScene();
    for (int frames = 0; frames < 5; ++frames) game->engine.loop.Step(0.2);
    EXPECT_TRUE(ScenesService::IsMenuSceneActive());
    EXPECT_EQ(WindowsManager::GetTopWindowPath().find("BackToRead"), std::string::npos);
}

TEST_F(UnusualScriptsTest, ScriptThatContinuesAfterItsEndDoesNotChangeTheNextChapter) {
    Read({Say("Hello.", 2), R"(dialogs.EndDialog(0, "") await(dialogs.ShowEffect("moving")) return showDialog3())",
          R"(dialogs.GiveLovePoints("Adam", 5))"});
    ContinueStory();
    game.RunFor(5);
    const GameBook& book = *BooksService::Get().SelectedBook();
    EXPECT_EQ(book.ChapterProgress(), 1);
    EXPECT_EQ(Save().CurrentProgress(), "start");
    EXPECT_EQ(book.GetLovePoints("Adam"), 0);
}

TEST_F(UnusualScriptsTest, ChapterCanEndSomeSecondsAfterTheLastTap) {
    Read({Say("Hello.", 2), R"(for i = 1, 150 do await(dialogs.ShowEffect("flash")) end dialogs.EndDialog(0, ""))"});
    ContinueStory();
    EXPECT_TRUE(game.RunUntil([] { return WindowsManager::GetTopWindow() != nullptr; }, 20));
    EXPECT_FALSE(WindowsManager::IsWindowOpen<ErrorMessageWindow>());
    EXPECT_EQ(BooksService::Get().SelectedBook()->ChapterProgress(), 1);
}

TEST_F(UnusualScriptsTest, LongFrameDoesNotBreakTheStory) {
    Read({Say("Hello.", 2),
          R"(await(dialogs.ShowBackground("cafe")) await(dialogs.ShowDialog("There.", "Mia", "", "Left")))"});
    game.RunFor(0.4);
    game.Tap("tapArea");
    game.Tap("tapArea");
    game.RunFor(0.1);  // the background changes
    game->engine.loop.Step(60);
    game.RunFor(4);
    EXPECT_FALSE(IsBroken());
    EXPECT_EQ(Line(), "There.");
}

}  // namespace
}  // namespace Quenvel
