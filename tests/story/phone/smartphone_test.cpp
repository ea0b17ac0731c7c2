#include "core/events/game_events.h"
#include "core/game_core.h"
#include "engine/storage/device_settings.h"
#include "story/phone/new_message_window.h"
#include "story/phone/smartphone_choice_rules.h"
#include "story/phone/smartphone_window.h"
#include "tests/story/story_test.h"

namespace Quenvel {

namespace {

const std::string chatBegins = R"(await(dialogs.StartChatDialog("MAINHERO", "Mia", false)) return showDialog2())";

std::string Says(const std::string& who, const std::string& text, int next) {
    return fmt::format(R"(await(dialogs.ShowDialog("[phone]{}", "{}", "", "None")) return showDialog{}())", text, who,
                       next);
}

class SmartphoneTest : public StoryTest {
  protected:
    bool IsFirstLineShown() const override { return Phone() || WindowsManager::IsWindowOpen<NewMessageWindow>(); }
    static SmartphoneWindow* Phone() { return WindowsManager::GetOpenWindow<SmartphoneWindow>(); }

    // What stands in the chat, from top to bottom.
    std::vector<std::string> Messages() {
        std::vector<std::string> texts;
        if (const Node* const list = Phone() ? Phone()->Root().FindNode("messages") : nullptr)
            for (const Node* const message : list->Nodes()) {
                const Node* const bubble = message->FindNode("bubble");
                if (!bubble) continue;  // where copies go
                texts.push_back(bubble->IsActive() ? bubble->FindNode<Text>("text")->GetText() : "photo");
            }
        return texts;
    }
    // Past the dots, and on to the next line.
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

TEST_F(SmartphoneTest, EachMessageStandsOnceWhereverTheReaderLeaves) {
    Read({chatBegins, Says("Mia", "Are you there?", 3), Says("MAINHERO", "Yes.", 4),
          R"(await(dialogs.SendHeroPhoto("Mia", "street_evening", "smile")) return showDialog5())",
          Says("Mia", R"(Look:\nrain & <rain>)", 6)});
    ASSERT_TRUE(Phone());
    game.RunFor(0.5);
    game.Tap("chat");  // she has written it now, but it is not read yet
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
}

TEST_F(SmartphoneTest, APaidAnswerIsPaidOnceAndAFreeOneCanBeTakenBack) {
    Read({chatBegins, Says("Mia", "Well?", 3), R"(await(dialogs.ShowDialog("[phone]How was he?", "Mia", "", "None", {
              { id=1, type="Free", text="Sweet.", nextBlock=showDialog4 },
              { id=2, type="Premium", priceDiamond=10, text="See for yourself!", nextBlock=showDialog6, rem="told" } })))",
          Says("MAINHERO", "Sweet.", 5), R"(await(dialogs.SendItemPhoto("MAINHERO", "flat_night", "photograph")))",
          Says("MAINHERO", "See!", 7)});
    Currency().diamondsAmount.Set(12);
    ReadOn();
    game.RunFor(3);
    game.Picture("phone_choice");
    game.Tap("chat");  // leads nowhere during a choice
    game.RunFor(1);
    EXPECT_EQ(Messages(), (Lines{"Well?", "How was he?"}));
    Take("0");
    EXPECT_EQ(Messages(), (Lines{"Well?", "How was he?", "Sweet."}));
    EXPECT_EQ(Currency().diamondsAmount, 12);
    EXPECT_TRUE(game.RunUntil([] { return WindowsManager::GetTopWindow()->analyticName == "GoBackWindow"; }, 3));
    WindowsManager::GetTopWindow()->Close();
    ReadOn();
    EXPECT_EQ(Messages().back(), "photo");
    game.RunFor(1);
    game.Picture("phone_item");

    // Back at the choice only the photo stays of what came after it.
    Save().SetCurrentProgress("showDialog3", false);
    Save().currentPaidChoiceIndex.Set(0);
    GameCore::Events().Publish(GoBackEvent());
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
    EXPECT_TRUE(GameServices::Get<BooksService>().SelectedBook()->HasRemData("told"));
}

TEST_F(SmartphoneTest, WhatSpeaksForAnAnswerShowsForAMoment) {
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

TEST_F(SmartphoneTest, AQuestionAskedAgainStandsTwice) {
    Read({chatBegins, R"(await(dialogs.ShowDialog("[phone]Ask me.", "Mia", "", "None", {
              { id=1, type="Free", text="Where?", nextBlock=showDialog3 } })))",
          Says("Mia", "Here.", 2)});
    game.RunFor(3);
    Take("0");
    ReadOn();
    game.RunFor(3);
    EXPECT_EQ(Messages(), (Lines{"Ask me.", "Here.", "Ask me."}));
    Reopen();
    game.RunFor(3);
    EXPECT_EQ(Messages(), (Lines{"Ask me.", "Here.", "Ask me."}));
}

TEST_F(SmartphoneTest, ADamagedOrMissingHistoryIsAnEmptyChat) {
    Read({chatBegins, Says("Mia", "One", 3), Says("Mia", "Two", 4)});
    ReadOn();
    DeviceSettings::Get().Set("chat|rainy_street|MAINHERO|Mia", R"([{"text": "On)");
    DeviceSettings::Get().Remove("chat_now|rainy_street");  // as on another device: the script knows whose chat it is
    Reopen();
    game.RunFor(3);
    EXPECT_EQ(Messages(), Lines{"Two"});
    const std::vector<std::string> texts = game.Texts();
    EXPECT_NE(std::ranges::find(texts, "Mia"), texts.end());
    SmartphoneMessageHistory::ClearBook("rainy_street");
    EXPECT_FALSE(DeviceSettings::Get().Has("chat|rainy_street|MAINHERO|Mia"));
}

TEST_F(SmartphoneTest, AGroupShowsWhoWrites) {
    Read(
        {R"(dialogs.ChangeChatBackground("second") await(dialogs.StartChatDialog("MAINHERO", "Rainy people", true)) return showDialog2())",
         Says("Mia", "Who has an umbrella?", 3),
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
    game.Tap("back");
    game.RunFor(1);
    game.Picture("phone_menu");
    EXPECT_TRUE(game.Find("exitButton"));
}

// In a chapter for two eyes the phone may be the second one's.
TEST_F(SmartphoneTest, BelongsToWhoeverTheChapterIsReadAs) {
    Read({chatBegins, Says("Mia", "Are you there?", 3)});
    GameBook& book = *GameServices::Get<BooksService>().SelectedBook();
    BookChapter& chapter = const_cast<BookChapter&>(book.CurrentChapter()->Chapter());
    struct Case {
        bool isForTwo, hasScript, isSecond;
        const char* owner;
        bool isNobodyOwner;
    };
    for (const Case& test : {Case{false, false, false, "MAINHERO", true}, Case{false, true, true, "MAINHERO", true},
                             Case{true, true, true, "Mia", false}, Case{true, true, false, "MAINHERO", true},
                             Case{true, false, false, "Mia", false}, Case{true, false, true, "MAINHERO", true}}) {
        SCOPED_TRACE(fmt::format("{} {} {}", test.isForTwo, test.hasScript, test.isSecond));
        chapter.hasTwoPovs = test.isForTwo;
        chapter.secondHeroName = "Mia";
        chapter.secondPovLua = test.hasScript ? chapter.lua : nullptr;
        book.Saves().selectSecondHero.Set(test.isSecond);
        EXPECT_TRUE(SmartphoneChoiceRules::MatchesChapterHero(book, test.owner));
        EXPECT_EQ(SmartphoneChoiceRules::MatchesChapterHero(book, ""), test.isNobodyOwner);
        EXPECT_FALSE(SmartphoneChoiceRules::MatchesChapterHero(book, "Adam"));
    }
}

}  // namespace Quenvel
