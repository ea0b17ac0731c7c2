#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "engine/storage/device_settings.h"
#include "story/chapter/game_controller.h"
#include "story/phone/new_message_window.h"
#include "story/phone/smartphone_choice_rules.h"
#include "story/phone/smartphone_window.h"
#include "tests/story/story_test.h"
#include "ui/localization/localization.h"

namespace Quenvel {

namespace {

const std::string chatBegins = R"(await(dialogs.StartChatDialog("MAINHERO", "Mia", false)) return showDialog2())";

std::string Say(const std::string& speaker, const std::string& text, int next) {
    return fmt::format(R"(await(dialogs.ShowDialog("[phone]{}", "{}", "", "None")) return showDialog{}())", text,
                       speaker, next);
}

class SmartphoneTest : public StoryTest {
  protected:
    bool IsFirstLineShown() const override { return Phone() || WindowsManager::IsWindowOpen<NewMessageWindow>(); }
    static SmartphoneWindow* Phone() { return WindowsManager::GetOpenWindow<SmartphoneWindow>(); }

    // The messages in the chat, from top to bottom.
    std::vector<std::string> Messages() {
        std::vector<std::string> texts;
        if (const Node* const list = Phone() ? Phone()->Root().FindNode("messages") : nullptr)
            for (const Node* const message : list->Nodes()) {
                const Node* const bubble = message->FindNode("bubble");
                if (!bubble) continue;  // this node marks where copies are inserted
                texts.push_back(bubble->IsActive() ? bubble->FindNode<Text>("text")->GetText() : "photo");
            }
        return texts;
    }
    // Waits until the message has been typed, and continues to the next line.
    void ReadOn() {
        game.RunFor(2.5);
        game.Tap("chat");
        game.RunFor(0.5);
    }
    void Reopen() {
        const Ref<SmartphoneWindow> before(Phone());
        OpenScene();
        ASSERT_TRUE(game.RunUntil([&] { return !before && Phone(); }));
    }
};
using Lines = std::vector<std::string>;

}  // namespace

TEST_F(SmartphoneTest, SwipeIsNotATap) {
    Read({chatBegins, Say("Mia", "Are you there?", 3), Say("Mia", "Hello?", 4)});
    game.RunFor(3);
    const Vec middle = game.Find("chat")->OnStage().Middle();
    Input& input = game->engine.stage.input;
    input.PointerDown(middle);
    for (const float distance : {100.f, 300.f, 0.f}) input.PointerMove({middle.x, middle.y - distance});
    input.PointerUp(middle);
    game.RunFor(3);
    EXPECT_EQ(Messages(), Lines{"Are you there?"});
    game.Tap("chat");
    game.RunFor(3);
    EXPECT_EQ(Messages(), (Lines{"Are you there?", "Hello?"}));
}

TEST_F(SmartphoneTest, MessagesAreNotRepeatedWhenThePlayerReturns) {
    Read({chatBegins, Say("Mia", "Are you there?", 3), Say("MAINHERO", "Yes.", 4),
          R"(await(dialogs.SendHeroPhoto("Mia", "street_evening", "smile")) return showDialog5())",
          Say("Mia", R"(Look:\nrain & <rain>)", 6), R"(await(dialogs.SendPhoto("Mia")))"});
    ASSERT_TRUE(Phone());
    game.RunFor(0.5);
    game.Tap("chat");  // completes the message, which isn't read yet
    game.RunFor(0.5);
    EXPECT_EQ(Messages(), Lines{"Are you there?"});
    Reopen();
    EXPECT_EQ(Messages(), Lines{"Are you there?"});
    ReadOn();
    EXPECT_EQ(Messages(), (Lines{"Are you there?", "Yes."}));
    ReadOn();
    Reopen();
    EXPECT_EQ(Messages(), (Lines{"Are you there?", "Yes.", "photo"}));
    ReadOn();
    game.RunFor(3);
    EXPECT_EQ(Messages(), (Lines{"Are you there?", "Yes.", "photo", "Look:\nrain &amp; &lt;rain&gt;"}));
    game.Picture("phone_chat");
    ReadOn();
    game.RunFor(3);
    EXPECT_EQ(Messages().back(), "[Photo]");

    Save().SetCurrentProgress("showDialog2", false);  // started again on another device
    Reopen();
    game.RunFor(3);
    EXPECT_EQ(Messages(), Lines{"Are you there?"});
}

TEST_F(SmartphoneTest, PaidAnswerIsChargedOnceAndFreeAnswerCanBeUndone) {
    Read({chatBegins, Say("Mia", "Well?", 3), R"(await(dialogs.ShowDialog("[phone]How was he?", "Mia", "", "None", {
              { id=1, type="Free", text="Sweet.", nextBlock=showDialog4 },
              { id=2, type="Premium", priceDiamond=10, text="See for yourself!", nextBlock=showDialog6, rem="told" } })))",
          Say("MAINHERO", "Sweet.", 5), R"(await(dialogs.SendItemPhoto("MAINHERO", "flat_night", "photograph")))",
          Say("MAINHERO", "See!", 7)});
    Currency().diamondsAmount.Set(12);
    ReadOn();
    game.RunFor(3);
    game.Picture("phone_choice");
    game.Tap("chat");  // does nothing during a choice
    game.RunFor(1);
    EXPECT_EQ(Messages(), (Lines{"Well?", "How was he?"}));
    game.Tap("diamondsBadge");
    game.RunFor(1);
    EXPECT_THAT(game.Texts(), testing::IsSupersetOf({"See for yourself!", "10", "Diamonds"}));
    LeaveShop();
    Take("0");
    EXPECT_EQ(Messages(), (Lines{"Well?", "How was he?", "Sweet."}));
    EXPECT_EQ(Currency().diamondsAmount, 12);
    EXPECT_TRUE(game.RunUntil([] { return WindowsManager::GetTopWindow()->analyticName == "GoBackWindow"; }, 3));
    WindowsManager::GetTopWindow()->Close();
    ReadOn();
    EXPECT_EQ(Messages().back(), "photo");
    game.RunFor(1);
    game.Picture("phone_item");

    // After the player has gone back to the choice, only the photo is kept of the later messages.
    Save().SetCurrentProgress("showDialog3", false);
    Save().currentPaidChoiceIndex.Set(0);
    EventsManager::Get().Publish(GoBackEvent());
    Reopen();
    game.RunFor(3);
    EXPECT_EQ(Messages(), (Lines{"Well?", "photo", "How was he?"}));
    Currency().diamondsAmount.Set(9);
    Take("1");  // cannot be paid
    LeaveShop();
    EXPECT_EQ(Messages().back(), "How was he?");
    Currency().diamondsAmount.Set(12);
    Take("1");
    EXPECT_EQ(Messages().back(), "See!");
    EXPECT_EQ(Currency().diamondsAmount, 2);
    EXPECT_TRUE(BooksService::Get().SelectedBook()->HasRemData("told"));
}

TEST_F(SmartphoneTest, MessagesDoNotMoveUpAndDownAfterAnAnswer) {
    Read({chatBegins, R"(await(dialogs.ShowDialog("[phone]How was he?", "Mia", "", "None", {
              { id=1, type="Free", text="Sweet.", nextBlock=showDialog3 } })))",
          Say("MAINHERO", "Sweet. He has read every book that I have ever lied about, and he remembers them.", 4)});
    game.RunFor(3);
    const Node& question = *Phone()->Root().FindNode("bubble");
    float place = question.OnStage().y;
    game.Tap("0");
    for (int frames = 0; frames < 15; ++frames) {
        EXPECT_LE(question.OnStage().y, place);
        place = question.OnStage().y;
        game.RunFor(1. / 30);
    }
}

TEST_F(SmartphoneTest, PhotoKeptAfterGoingBackIsReplacedWhenTheStorySendsItAgain) {
    Read({chatBegins, Say("Mia", "One", 3), Say("Mia", "Two", 4),
          R"(await(dialogs.ShowMiddleDialog("Later.")) return showDialog5())",
          R"(await(dialogs.SendItemPhoto("Mia", "flat_night", "photograph")))"});
    const auto readToPhoto = [this] {
        ReadOn();
        ContinueStory();
    };
    ReadOn();
    readToPhoto();
    EXPECT_EQ(Messages(), (Lines{"One", "Two", "photo"}));

    Save().SetCurrentProgress("showDialog2", false);
    EventsManager::Get().Publish(GoBackEvent());
    Reopen();
    ReadOn();
    Reopen();
    game.RunFor(3);
    EXPECT_EQ(Messages(), (Lines{"photo", "One", "Two"}));
    readToPhoto();
    EXPECT_EQ(Messages(), (Lines{"One", "Two", "photo"}));
}

TEST_F(SmartphoneTest, PhoneClosesIfAnotherBookOpensWhileAMessageIsTyped) {
    Read({chatBegins, R"(await(dialogs.ShowDialog("[phone]How was he?", "Mia", "", "None", {
              { id=1, type="Free", text="Tall.", nextBlock=showDialog3 } })))"});
    ASSERT_TRUE(Phone());
    game.RunFor(0.3);
    GameController::Get().ExitChapter(false);  // as when another book is opened, which takes a while to load
    game.RunFor(4);
    EXPECT_FALSE(Phone());
}

TEST_F(SmartphoneTest, PhoneClosesBeforeTheNextPlaceIsShown) {
    Read({chatBegins, Say("Mia", "Come over!", 3), R"(await(dialogs.ShowBackground("flat_night", false, "")))"});
    ASSERT_TRUE(Phone());
    ReadOn();
    EXPECT_FALSE(Phone());
}

TEST_F(SmartphoneTest, TipOfAnAnswerIsShownForAMoment) {
    Read({chatBegins, R"(await(dialogs.ShowDialog("[phone]How was he?", "Mia", "", "None", {
              { id=1, type="Free", text="Sweet.", nextBlock=showDialog3 },
              { id=2, type="Premium", priceDiamond=10, text="See!", nextBlock=showDialog3, animationTip="A picture of him" } })))"});
    const auto isTipShown = [this] { return std::ranges::count(game.Texts(), "A picture of him") > 0; };
    ASSERT_TRUE(game.RunUntil(isTipShown, 6));
    game.RunFor(1);
    EXPECT_TRUE(isTipShown());
    game.Picture("phone_tip");
    Currency().diamondsAmount.Set(0);
    Take("1");  // cannot be paid
    LeaveShop();
    game.RunFor(2);
    EXPECT_FALSE(isTipShown());
    EXPECT_EQ(game.Find("veil")->GetPose().opacity, 0);
    EXPECT_EQ(game.Find("0")->GetPose().opacity, 1);
}

// The player's messages aren't typed, so the next answers come while the last ones are still leaving.
TEST_F(SmartphoneTest, AnswersCanFollowEachOtherImmediately) {
    const auto choice = [](int next) {
        return fmt::format(R"(await(dialogs.ShowDialog("[phone]So?", "MAINHERO", "", "None", {{
            {{ id=1, type="Free", text="No.", nextBlock=showDialog{0} }},
            {{ id=2, type="Free", text="Perhaps.", nextBlock=showDialog{0} }},
            {{ id=3, type="Premium", priceDiamond=5, text="Yes.", nextBlock=showDialog{0} }} }})))",
                           next);
    };
    Read({chatBegins, choice(3), choice(4)});
    game.RunFor(1);
    const int diamonds = Currency().diamondsAmount;
    Take("2");
    EXPECT_EQ(game.Find("2")->GetPose().opacity, 1);
    EXPECT_EQ(game.Find("stub")->GetPose().opacity, 1) << "the price";
    Take("2");
    EXPECT_EQ(Currency().diamondsAmount, diamonds - 10);
}

TEST_F(SmartphoneTest, RepeatedQuestionAppearsTwice) {
    Read({chatBegins, R"(await(dialogs.ShowDialog("[phone]Ask me.", "Mia", "", "None", {
              { id=1, type="Free", text="Where?", nextBlock=showDialog3 } })))",
          Say("Mia", "Here.", 2)});
    game.RunFor(3);
    Take("0");
    ReadOn();
    game.RunFor(3);
    EXPECT_EQ(Messages(), (Lines{"Ask me.", "Here.", "Ask me."}));
    Reopen();
    game.RunFor(3);
    EXPECT_EQ(Messages(), (Lines{"Ask me.", "Here.", "Ask me."}));
}

TEST_F(SmartphoneTest, DamagedOrMissingHistoryGivesAnEmptyChat) {
    Read({chatBegins, Say("Mia", "One", 3), Say("Mia", "Two", 4)});
    ReadOn();
    DeviceSettings::Get().Set("chat|rainy_street|MAINHERO|Mia", R"([{"text": "On)");
    DeviceSettings::Get().Remove("chat_now|rainy_street");  // as on another device: the script tells whose chat it is
    Reopen();
    game.RunFor(3);
    EXPECT_EQ(Messages(), Lines{"Two"});
    const std::vector<std::string> texts = game.Texts();
    EXPECT_NE(std::ranges::find(texts, "Mia"), texts.end());
    SmartphoneMessageHistory::ClearBook("rainy_street");
    EXPECT_FALSE(DeviceSettings::Get().Has("chat|rainy_street|MAINHERO|Mia"));
}

TEST_F(SmartphoneTest, GroupChatShowsTheSenders) {
    Read(
        {R"(dialogs.ChangeChatBackground("second") await(dialogs.StartChatDialog("MAINHERO", "Rainy people", true)) return showDialog2())",
         Say("Mia", "Who has an umbrella?", 3),
         R"(dialogs.ChangeChatBackground("second") await(dialogs.ShowDialog("[phone]I have. It has a man on the end of it.", "Adam", "", "None")) return showDialog4())"});
    game.RunFor(1);
    game.Picture("phone_notice");
    game.Tap("closeButton");
    game.RunFor(1);
    ReadOn();
    game.RunFor(3);
    game.Picture("phone_group");
    const std::vector<std::string> texts = game.Texts();
    for (const char* const text : {"Rainy people", "R", "Mia", "Adam"})
        EXPECT_NE(std::ranges::find(texts, text), texts.end()) << text;
    EXPECT_TRUE(game.Find("portrait")) << "beside each message";
    game.Tap("back");
    game.RunFor(1);
    game.Picture("phone_menu");
    EXPECT_TRUE(game.Find("exitButton"));
}

TEST_F(SmartphoneTest, WallpaperCanBeChosenBeforeTheFirstMessage) {
    Read({R"(await(dialogs.StartChatDialog("MAINHERO", "Mia", false)) dialogs.ChangeChatBackground("second")
             return showDialog2())",
          Say("Mia", "Are you there?", 3)});
    game.RunFor(1);
    EXPECT_EQ(game.Find("second")->GetPose().opacity, 1);
}

TEST_F(SmartphoneTest, NewMessageIsAnnouncedInTheLanguageOfTheChapter) {
    game.Start();
    Localization::SetLanguage("es");
    Read({R"(await(dialogs.StartChatDialog("MAINHERO", "Mia", true)))"});
    const std::vector<std::string> texts = game.Texts();
    for (const char* const text : {"New message", "online", "Read"})
        EXPECT_NE(std::ranges::find(texts, text), texts.end()) << text;
}

// In a chapter with two points of view, the phone may belong to the second hero.
TEST_F(SmartphoneTest, PhoneBelongsToTheHeroOfThePointOfView) {
    Read({chatBegins, Say("Mia", "Are you there?", 3)});
    GameBook& book = *BooksService::Get().SelectedBook();
    BookChapter& chapter = const_cast<BookChapter&>(book.CurrentChapter()->Chapter());
    struct Case {
        bool hasTwoPovs, hasScript, isSecond;
        const char* owner;
        bool isOwnedByEmptyId;
    };
    for (const Case& test : {Case{false, false, false, "MAINHERO", true}, Case{false, true, true, "MAINHERO", true},
                             Case{true, true, true, "Mia", false}, Case{true, true, false, "MAINHERO", true},
                             Case{true, false, false, "Mia", false}, Case{true, false, true, "MAINHERO", true}}) {
        SCOPED_TRACE(fmt::format("two points of view: {}, script for the second: {}, second chosen: {}",
                                 test.hasTwoPovs, test.hasScript, test.isSecond));
        chapter.hasTwoPovs = test.hasTwoPovs;
        chapter.secondHeroName = "Mia";
        chapter.secondPovLua = test.hasScript ? chapter.lua : nullptr;
        book.Saves().selectSecondHero.Set(test.isSecond);
        EXPECT_TRUE(SmartphoneChoiceRules::MatchesChapterHero(book, test.owner));
        EXPECT_EQ(SmartphoneChoiceRules::MatchesChapterHero(book, ""), test.isOwnedByEmptyId);
        EXPECT_FALSE(SmartphoneChoiceRules::MatchesChapterHero(book, "Adam"));
    }
}

}  // namespace Quenvel
