#include <gmock/gmock.h>

#include "core/config/remote_config_provider.h"
#include "core/config/remote_keys.h"
#include "core/time/game_time_service.h"
#include "economy/memberships/subscription_service.h"
#include "engine/storage/files.h"
#include "engine/view/text.h"
#include "platform/ads_client.h"
#include "story/dialogue/back_to_read_window.h"
#include "story/dialogue/go_back_window.h"
#include "testing/story_tools.h"
#include "tests/story/script/read_table.h"
#include "tests/story/story_test.h"
#include "tests/ui/windows/every_window.h"
#include "ui/localization/localization.h"
#include "userdata/local_settings.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/reader_data.h"

namespace Quenvel {
namespace {

const EveryWindow goBack{"GoBackWindow", [] { WindowsManager::OpenWindow<GoBackWindow>({.playerName = "Ann"}); }};
const EveryWindow backToRead{
    "BackToReadWindow", [] {
        WindowsManager::OpenWindow<BackToReadWindow>(
            {.rows = {{.titleKey = "TXT_POPULAR", .bookIds = {"two_letters", "last_ferry", "glass_garden"}}}});
    }};

const std::string paidChoice = R"(await(dialogs.ShowDialog("Shall we?", "Adam", "smile", "Right", {
    { id=1, type="Free", text="Later.", nextBlock=showDialog2, rem="waited" },
    { id=2, type="Premium", priceDiamond=15, text="At once!", nextBlock=showDialog3, rem="hurried",
      consequence="Adam will remember this.", motivationID=3 } })))";

class DialogueTest : public StoryTest {
  protected:
    int Letters() { return game.Find("text") ? static_cast<Text*>(game.Find("text"))->VisibleLetters() : 0; }
};

TEST_F(DialogueTest, FirstTapCompletesTheLineAndSecondTapContinues) {
    const std::string longLine = "The rain has stopped, but the lamps still count the drops on the awning.";
    Read({Say(longLine, 2), Say("Listen.", 3)});
    game.RunFor(0.3);
    EXPECT_GT(Letters(), 5);
    EXPECT_LT(Letters(), 40);

    game.Tap("tapArea");
    EXPECT_EQ(Letters(), static_cast<int>(longLine.size()));
    game.Tap("tapArea");  // a double tap doesn't skip the line
    game.RunFor(0.3);
    EXPECT_EQ(Line(), longLine);
    game.Tap("tapArea");
    game.RunFor(1);
    EXPECT_EQ(Line(), "Listen.");
}

TEST_F(DialogueTest, StoryContinuesWhenTheFingerTouchesTheScreenOrWithAKey) {
    Read({Say("One.", 2), Say("Two.", 3), Say("Three.", 4)});
    game.RunFor(1);
    Input& input = game->engine.stage.input;
    input.PointerDown(game.Find("tapArea")->OnStage().Middle());
    game.RunFor(1);
    EXPECT_EQ(Line(), "Two.");
    input.PointerUp(game.Find("tapArea")->OnStage().Middle());
    game.RunFor(1);
    EXPECT_EQ(Line(), "Two.");
    game.Press(Key::Enter);
    game.RunFor(1);
    EXPECT_EQ(Line(), "Three.");
}

TEST_F(DialogueTest, TextLeavesBeforeTheNextSpeakerEnters) {
    Read({Say("It's me.", 2), R"(await(dialogs.ShowDialog("No, me.", "Mia", "smile", "Right")))"});
    game.RunFor(2);
    game.Tap("tapArea");
    game.RunFor(0.3);
    EXPECT_FALSE(game.Find("speech"));
    game.RunFor(0.5);
    EXPECT_EQ(Line(), "No, me.");
}

TEST_F(DialogueTest, AnswersDoNotCoverTheRisingLine) {
    Read({R"(await(dialogs.ShowDialogTime("A taxi!", "Adam", "", "Right", 9, {
              { id=1, type="Free", text="Stop it!", nextBlock=showDialog2 } })))"});
    game.RunFor(2);
    game.Tap("tapArea");
    const Rect line = game.Find("text")->OnStage();
    EXPECT_LT(line.y + line.h, game.Find("timer")->OnStage().y);
}

TEST_F(DialogueTest, NarratorReplacesTheSpeakersText) {
    Read({Say("Listen.", 2), R"(await(dialogs.ShowMiddleDialog("Silence.")))"});
    game.RunFor(2);
    game.Tap("tapArea");
    ASSERT_TRUE(game.RunUntil([this] { return game.Find("narrator") != nullptr; }));
    EXPECT_FALSE(game.Find("speech"));
}

TEST_F(DialogueTest, AutomaticTapsMayFollowQuickly) {
    Read({Say("One.", 2), Say("Two.", 3), Say("Three.", 4)});
    for (int tap = 0; tap < 5; ++tap) {
        StoryTools::Get().nextLine();
        game.RunFor(0.1);
    }
    EXPECT_EQ(Line(), "Three.");
}

// Before answers appear, the box is only as high as its text.
TEST_F(DialogueTest, MarkForTheNextLineIsBelowTheText) {
    for (const char* const line : {"Don’t look up.", "[thought]Don’t look up."}) {
        SCOPED_TRACE(line);
        Read({fmt::format(R"(await(dialogs.ShowDialog("{}", "Adam", "smile", "Right", {{
            {{ id=1, type="Free", text="Why?", nextBlock=showDialog2 }} }})))",
                          line)});
        game.RunFor(2);
        constexpr float descent = 6;  // the space below the letters that belongs to the text
        const Rect text = game.Find("text")->OnStage();
        EXPECT_GE(game.Find("next")->OnStage().y, text.y + text.h - descent);
    }
}

TEST_F(DialogueTest, AnswersHaveThePricesForThisPlayer) {
    Read({Say("Hello.", 2)});
    const ScriptRecord table = ReadTable(R"({
        { id=1, type="Free", text="MAIN7 nods." },
        { id=2, type="Premium", text="gift", priceDiamond=0 },
        { id=3, type="Sub", text="driver", priceDiamond=40 },
        { id=4, type="Premium", text="dance", priceDiamond=15, isRnd=1, force=0, motivationID=2, tags={ mood="shy" } } })");
    const auto prices = [&] {
        std::vector<std::string> all;
        for (const AnswerOption& answer : ToOptions(table, true))
            all.push_back(fmt::format("{} {} {}", answer.IsPremium(), answer.priceDiamond,
                                      static_cast<int>(answer.priceModifier)));
        return all;
    };
    using Prices = std::vector<std::string>;
    EXPECT_EQ(prices(), (Prices{"false 0 0", "false 0 0", "true 12 0", "true 15 0"}));

    const std::vector<AnswerOption> answers = ToOptions(table, true);
    EXPECT_EQ(answers[0].optionText, "Ann nods.");
    EXPECT_TRUE(answers[3].isRnd && answers[3].force && answers[3].isTimingChoice);
    EXPECT_EQ(answers[3].motivationId, 2);
    EXPECT_EQ(answers[3].tags.find("mood")->second, "shy");
    EXPECT_THROW(ToOptions(ReadTable("{ { id=1, type='Gratis', text='?' } }"), false), std::runtime_error);

    // The first reason that applies makes them free.
    PremiumData& premium = UserData::Get().premiumData;
    premium.vip2TiersDataHub.vip2TiersActive.Set(true);
    premium.vip2TiersDataHub.freeChoicesAmount.Set(1);
    EXPECT_EQ(prices()[3], "true 0 6");
    premium.expensiveVipDataHub.expensiveVipBought.Set(true);
    premium.expensiveVipDataHub.freeChoicesAmount.Set(1);
    UserData::Get().readerData.isPremiumUnlimitedReader.Set(true);
    EXPECT_EQ(prices()[3], "true 0 3");
    premium.isLifetimeSubscriber.Set(true);
    premium.freeChoicesStartDateDate.Set(GameTimeService::Now().PlusDays(-8));
    EXPECT_EQ(prices()[3], "true 0 3");
    premium.freeChoicesStartDateDate.Set(GameTimeService::Now().PlusDays(-6));
    EXPECT_EQ(prices()[3], "true 0 2");
    BookProgressCounter::RecordPaidChoice(Save(), 4);
    BookProgressCounter::ResumePaidChoice(Save());
    EXPECT_EQ(prices(), (Prices{"false 0 0", "false 0 0", "true 0 2", "true 0 1"}));
}

TEST_F(DialogueTest, FreeAnswerShowsNoPrice) {
    Read({R"(await(dialogs.ShowDialog("Well?", "Adam", "", "Right", {
        { id=1, type="Free", priceDiamond=5, text="No.", nextBlock=showDialog2 },
        { id=2, type="Premium", priceDiamond=5, text="Yes.", nextBlock=showDialog2 } })))"});
    ContinueStory();
    EXPECT_EQ(Answers(), (std::vector<std::string>{"No.", "Yes. 5"}));
}

TEST_F(DialogueTest, PaidAnswerIsChargedOnceAndRemembered) {
    Read({paidChoice, Say("Then later.", 4), Say("Then now.", 4)});
    Currency().diamondsAmount.Set(10);
    ContinueStory();
    EXPECT_EQ(Answers(), (std::vector<std::string>{"Later.", "At once! 15"}));
    EXPECT_TRUE(game.Find("diamondsBadge"));
    Take("1");
    LeaveShop();
    EXPECT_EQ(Currency().diamondsAmount, 10);  // too few: the choice is still open
    EXPECT_EQ(Answers().size(), 2u);

    Currency().diamondsAmount.Set(20);
    game.Tap("1");
    EXPECT_EQ(Save().CurrentProgress(), "showDialog3");  // saved immediately
    game.Tap("1");                                       // a double tap isn't charged twice
    game.RunFor(1);
    EXPECT_EQ(Line(), "Then now.");
    EXPECT_FALSE(game.Find("diamondsBadge"));
    EXPECT_EQ(Currency().diamondsAmount, 5);
    EXPECT_EQ(Save().paidChoicesMade, 1);
    EXPECT_TRUE(BooksService::Get().SelectedBook()->HasRemData("hurried"));
    EXPECT_EQ(*Save().remBadgeText, "Adam will remember this.");

    // The game ended before the story continued.
    Save().SetCurrentProgress("showDialog1", false);
    OpenScene();
    ContinueStory();
    EXPECT_EQ(Answers(), (std::vector<std::string>{"Later.", "At once!"}));
    Take("1");
    EXPECT_EQ(Currency().diamondsAmount, 5);
    EXPECT_EQ(Save().currentPaidChoiceIndex, 1);
}

TEST_F(DialogueTest, OfferShowsTheAnswerAsOnItsButton) {
    Read({R"(await(dialogs.ShowDialog("Which one?", "Adam", "", "Right", {
        { id=1, type="Free", text="None.", nextBlock=showDialog2 },
        { id=2, type="Premium", priceDiamond=15, text="The <#E0523F>red</#E0523F> one.", nextBlock=showDialog2 } })))"});
    Currency().diamondsAmount.Set(0);
    ContinueStory();
    Take("1");
    const std::vector<std::string> shown = game.Texts();
    EXPECT_EQ(std::ranges::count(shown, R"(The <span color="#E0523F">red</span> one.)"), 2);
}

TEST_F(DialogueTest, NestedChoiceHasItsOwnPrices) {
    Read({R"(await(dialogs.ShowDialog("Outer?", "Adam", "", "Right", {
        { id=1, type="Free", text="No", nextBlock=showDialog2 },
        { id=2, type="Premium", priceDiamond=2, text="Yes", nextBlock=function()
            await(dialogs.ShowDialog("Inner?", "Adam", "", "Right", {
              { id=1, type="Free", text="No", nextBlock=showDialog2 },
              { id=2, type="Premium", priceDiamond=20, text="Yes", nextBlock=showDialog2 } })) end } })))",
          Say("Well.", 3)});
    Currency().diamondsAmount.Set(50);
    ContinueStory();
    Take("1");
    ContinueStory();
    EXPECT_EQ(Answers().back(), "Yes 20");
    OpenScene();  // the story resumes with the outer choice, which is already paid
    ContinueStory();
    EXPECT_EQ(Answers().back(), "Yes");
    Take("1");
    ContinueStory();
    EXPECT_EQ(Answers().back(), "Yes 20");
    EXPECT_EQ(Currency().diamondsAmount, 48);
}

TEST_F(DialogueTest, SkippedFreeChoiceIsNotAMissedAnswer) {
    Read({paidChoice, Say("Then later.", 4),
          R"(await(dialogs.ShowDialog("And now?", "Adam", "", "Left", {
              { id=1, type="Free", text="Yes", nextBlock=showDialog4 } })))",
          Say("After.", 5)});
    Currency().diamondsAmount.Set(20);
    ContinueStory();
    LocalSettings::ThisRun().isTester = true;
    LocalSettings::jumpPayChoiceToPayChoice.Set(true);
    Take("1");
    game.RunFor(1);
    EXPECT_EQ(Save().currentPaidChoiceIndex, 1);
    EXPECT_FALSE(game.Find("GoBack"));
}

TEST_F(DialogueTest, EveryKindOfAnswerIsChargedAndReported) {
    const std::string free = R"({ id=1, type="Free", text="Free.", nextBlock=showDialog2 })";
    const std::string other = R"({ id=2, type="Free", text="Other.", nextBlock=showDialog2 })";
    const std::string paid = R"({ id=2, type="Premium", priceDiamond=5, text="Paid.", nextBlock=showDialog2 })";
    const std::string rewarded = R"({ id=2, type="RewardVideo", text="Rewarded.", nextBlock=showDialog2 })";
    struct Case {
        std::string first, second;
        const char* taken;
        int paidChoiceIndex, diamonds;
        bool canGoBack;
        const char* payment;
    };
    const Case cases[] = {
        {free, other, "0", 0, 20, false, "free"},
        {free, paid, "0", 1, 20, true, "free"},
        {free, paid, "1", 1, 15, false, "paid"},
        {free, rewarded, "1", 0, 20, false, "free"},
    };
    AdsClient::Get().forced = AdsClient::Forced::Watched;
    std::vector<std::string> payments;
    for (const Case& row : cases) {
        SCOPED_TRACE(row.second + row.taken);
        const std::string line = R"(await(dialogs.ShowDialog("Well?", "Adam", "smile", "Right", {{ {}, {} }})))";
        Read({fmt::format(fmt::runtime(line), row.first, row.second), Say("Well.", 3)});
        Currency().diamondsAmount.Set(20);
        Save().currentPaidChoiceIndex.Set(0);
        ContinueStory();
        Take(row.taken);
        EXPECT_EQ(Save().currentPaidChoiceIndex, row.paidChoiceIndex);
        EXPECT_EQ(Currency().diamondsAmount, row.diamonds);
        EXPECT_EQ(game.Find("GoBack") != nullptr, row.canGoBack);
        WindowsManager::CloseAllWindows();
        game.RunFor(0.5);
        EXPECT_EQ(Line(), "Well.");
        payments.emplace_back(row.payment);
    }
    game.RunFor(10);
    EXPECT_EQ(game.EventValues("choices_selected_2", "payment"), payments);
}

TEST_F(DialogueTest, TimeoutTakesTheAnswerMarkedForIt) {
    const auto timed = [](const char* late) {
        return fmt::format(R"(await(dialogs.ShowDialogTime("A taxi!", "Adam", "surprised", "Right", 3, {{
            {{ id=1, type="Free", text="Stop it!", nextBlock=showDialog2 }},
            {{ id=2, {}, text="Let it go.", isRnd=true, nextBlock=showDialog3 }} }})))",
                           late);
    };
    Read({timed("type='Free'"), Say("It stops.", 4), Say("It has gone.", 4)});
    game.RunFor(5);
    EXPECT_TRUE(game.Find("timer"));  // announces the time, which doesn't run before the answers appear
    ContinueStory();
    ASSERT_EQ(Answers().size(), 2u);
    game.RunFor(1);
    FrameLoop::Get().SetFocused(false);  // the timer pauses in the background
    game.RunFor(5);
    FrameLoop::Get().SetFocused(true);
    WindowsManager::OpenWindow<GoBackWindow>({.playerName = "Ann"});
    game.RunFor(5);
    WindowsManager::CloseAllWindows();
    game.RunFor(0.5);
    EXPECT_EQ(Answers().size(), 2u);
    game.RunFor(2);
    EXPECT_EQ(Line(), "It has gone.");
}

// With frames of this length, the tip would disappear just after the timeout.
TEST_F(DialogueTest, TimeoutTakesTheAnswerDuringATip) {
    Read({R"(await(dialogs.ShowDialogTime("A taxi!", "Adam", "", "Right", 3, {
              { id=1, type="Free", text="Stop it!", nextBlock=showDialog2 },
              { id=2, type="Premium", priceDiamond=15, animationTip="It's late", text="Run!", nextBlock=showDialog2 } })))",
          Say("It stops.", 3)});
    ContinueStory();
    for (int frame = 0; frame < 100; ++frame) game->engine.loop.Step(0.05);
    EXPECT_EQ(Line(), "It stops.");
}

TEST_F(DialogueTest, TipEndsWithATapOnAnAnswerThatCannotBePaid) {
    Read({R"(await(dialogs.ShowDialog("A taxi!", "Adam", "", "Right", {
              { id=1, type="Free", text="Stop it!", nextBlock=showDialog2 },
              { id=2, type="Premium", priceDiamond=15, animationTip="It's late", text="Run!", nextBlock=showDialog2 } })))"});
    ContinueStory();
    Currency().diamondsAmount.Set(0);
    game.Tap("1");
    WindowsManager::CloseAllWindows();  // the offer of diamonds
    game.RunFor(0.5);
    EXPECT_FALSE(game.RunUntil([this] { return game.Find("tip") != nullptr; }, 3));
}

TEST_F(DialogueTest, TipsAppearOneAfterAnother) {
    Read({R"(await(dialogs.ShowDialog("An empty theatre.", "Adam", "", "Right", {
              { id=1, type="Free", text="Sit down.", nextBlock=showDialog2 },
              { id=2, type="Premium", priceDiamond=15, animationTip="A waltz", text="Dance!", nextBlock=showDialog2 },
              { id=3, type="Premium", priceDiamond=10, animationTip="The best seats", text="Come!", nextBlock=showDialog2 } })))"});
    ContinueStory();
    const auto isShown = [this](const char* tip) { return std::ranges::count(game.Texts(), tip) > 0; };
    ASSERT_TRUE(game.RunUntil([&] { return isShown("A waltz"); }, 3));
    EXPECT_FALSE(isShown("The best seats"));
    ASSERT_TRUE(game.RunUntil([&] { return isShown("The best seats"); }, 3));
    game.RunFor(1);
    EXPECT_FALSE(isShown("A waltz"));
    game.RunFor(2);
    EXPECT_FALSE(isShown("The best seats"));
}

TEST_F(DialogueTest, TimeoutWithoutAMarkedAnswerTakesTheFirstButton) {
    std::string answers;
    for (int id = 1; id <= 5; ++id)
        answers += fmt::format("{{ id={}, type='Free', text='?', nextBlock=showDialog{} }},", id, id == 1 ? 2 : 3);
    Read({"await(dialogs.ShowDialogTime('A taxi!', 'Adam', '', 'Right', 1, {" + answers + "}))", Say("It stops.", 4),
          Say("It has gone.", 4)});
    ContinueStory();
    game.RunFor(4);
    EXPECT_EQ(Line(), "It stops.");
}

TEST_F(DialogueTest, ChoiceStaysOpenIfTheTimeoutAnswerIsTooExpensive) {
    Read({R"(await(dialogs.ShowDialogTime("A taxi!", "Adam", "surprised", "Right", 1, {
            { id=1, type="Free", text="Stop it!", nextBlock=showDialog2 },
            { id=2, type="Premium", priceDiamond=500, text="Buy it.", isRnd=true, nextBlock=showDialog2 } })))",
          Say("It stops.", 3)});
    ContinueStory();
    game.RunFor(4);
    LeaveShop();
    ASSERT_EQ(Answers().size(), 2u);
    Take("0");
    EXPECT_EQ(Line(), "It stops.");
}

TEST_F(DialogueTest, PlayerCanGoBackToAMissedAnswer) {
    Read({"dialogs.ChangeInfoText(\"Only once\") " + paidChoice,
          R"(await(dialogs.ShowDialog("Then later.", "Adam", "sad", "Left", {
              { id=1, type="Free", text="Fine.", nextBlock=showDialog3, rem="fine" },
              { id=2, type="Premium", priceDiamond=1, text="Sorry.", nextBlock=showDialog3, rem="sorry" } })))",
          Say("Then now.", 4)});
    GameBook& book = *BooksService::Get().SelectedBook();
    Save().SetCurrentProgress("start", true);
    book.AddRemData("from_before");
    Save().SetCurrentProgress("showDialog1", true);
    Currency().diamondsAmount.Set(5);
    ContinueStory();
    Take("0");
    ASSERT_TRUE(game.Find("goBack"));  // the window opens by itself the first time in a book
    game.Tap("closeButton");
    game.RunFor(1);

    ContinueStory();
    Take("1");
    EXPECT_EQ(Save().currentPaidChoiceIndex, 2);
    EXPECT_EQ(*Save().currentMotivationText, "");
    game.Tap("GoBack");
    game.RunFor(1);
    game.Tap("goBack");
    ASSERT_TRUE(game.RunUntil([&] { return DialogSystem::Find() && Line() == "Shall we?"; }));
    EXPECT_EQ(Save().currentPaidChoiceIndex, 0);
    EXPECT_TRUE(book.HasRemData("from_before"));
    EXPECT_FALSE(book.HasRemData("waited") || book.HasRemData("sorry"));
}

TEST_F(DialogueTest, NextMissedAnswerDoesNotProlongTheWayBack) {
    const auto ask = [](int next) {
        return fmt::format(R"(await(dialogs.ShowDialog("Well?", "Adam", "", "Right", {{
            {{ id=1, type="Free", text="No.", nextBlock=showDialog{0} }},
            {{ id=2, type="Premium", priceDiamond=5, text="Yes.", nextBlock=showDialog{0} }} }})))",
                           next);
    };
    const auto readLine = [this] {
        game.RunFor(1);
        game.Tap("tapArea");
        game.RunFor(0.1);
    };
    std::vector<std::string> blocks{ask(2), Say("One.", 3), Say("Two.", 4), Say("Three.", 5), ask(6)};
    for (int next = 7; next <= 12; ++next) blocks.push_back(Say("And on.", next));
    Read(blocks);
    readLine();
    game.RunFor(1);
    Take("0");
    game.Tap("closeButton");  // the window opens by itself the first time in a book
    game.RunFor(1);
    for (int line = 1; line <= 4; ++line) readLine();
    game.RunFor(1);
    Take("0");
    readLine();
    EXPECT_TRUE(game.Find("GoBack")) << "the fifth line";
    readLine();
    EXPECT_FALSE(game.Find("GoBack"));
}

TEST_F(DialogueTest, PlayerCannotGoBackIntoAChapterThatHasEnded) {
    Read({paidChoice, "dialogs.EndDialog(0, '')"});
    ContinueStory();
    Take("0");
    game.Tap("closeButton");
    ASSERT_TRUE(game.RunUntil([] { return Save().currentChapterProgress == 1; }));
    for (int frame = 1; frame < 60; ++frame) {
        game->engine.loop.Step(0.1);
        // Between two rewards, no window covers the button.
        if (const Node* const button = game.Find("GoBack"); button && !WindowsManager::GetTopWindow())
            game->engine.stage.input.Tap(button->OnStage().Middle());
        ASSERT_FALSE(WindowsManager::IsWindowOpen<GoBackWindow>());
        if (frame % 5 == 0) game.Press(Key::Escape);
    }
}

TEST_F(DialogueTest, StoryDoesNotCoverAnOffer) {
    Read({paidChoice, R"(await(dialogs.ShowImportantDialog("Later that day")) return showDialog3())", Say("On.", 4)});
    ContinueStory();
    Take("0");
    game.RunFor(1);
    EXPECT_EQ(WindowsManager::GetTopWindow()->analyticName, "GoBackWindow");
    game.Tap("closeButton");
    game.RunFor(1);
    ASSERT_TRUE(WindowsManager::GetTopWindow());
    EXPECT_EQ(WindowsManager::GetTopWindow()->analyticName, "ImportantDialog");
}

TEST_F(DialogueTest, PlayerWhoLeavesIsOfferedOnlyOtherBooks) {
    Read({Say("Hello.", 2)});
    RemoteConfigProvider& config = RemoteConfigProvider::Get();
    int leaveCount = 0;
    const auto leave = [&] { return BackToReadWindow::TryOpen([&leaveCount] { ++leaveCount; }); };
    BooksService::Get().TryGetBook("old_theatre")->record.comingSoon = true;
    config.Override(
        keys::BackToReadData,
        R"({"default": [{"headerKey": "TXT_POPULAR", "recommendations": ["rainy_street", "unknown", "old_theatre"]}]})");
    EXPECT_FALSE(leave());
    config.Override(
        keys::BackToReadData,
        R"({"default": [{"headerKey": "TXT_POPULAR", "recommendations": ["rainy_street", "last_ferry"]}]})");
    ASSERT_TRUE(leave());
    game.RunFor(0.5);
    game.Tap("closeButton");
    game.RunFor(0.5);
    EXPECT_EQ(leaveCount, 0);
    ASSERT_TRUE(leave());
    game.RunFor(0.5);
    game.Tap("quit");
    game.RunFor(0.5);
    EXPECT_EQ(leaveCount, 1);
    EXPECT_EQ(WindowsManager::GetTopWindow(), nullptr);
    ASSERT_TRUE(leave());
    game.RunFor(0.5);
    game.Tap("book");
    game.RunFor(0.5);
    EXPECT_TRUE(WindowsManager::GetTopWindow()->analyticName.ends_with("last_ferry"));
}

TEST_F(DialogueTest, ShowsEveryKindOfLine) {
    Read(
        {Say("You kept the umbrella. After three years, you still carry it on days without a single cloud.", 2),
         R"(await(dialogs.ShowDialog("[thought]If I read his letter tonight, I shall have to answer it tomorrow.", "MAINHERO", "sad", "Left")) return showDialog3())",
         R"(await(dialogs.ShowMiddleDialog("Adam lays an old key on the table.")) return showDialog4())",
         R"(dialogs.ChangeInfoText("Some moments come only once.") await(dialogs.ShowDialog("Do you know this key?", "Adam", "default", "Right", {
              { id=1, type="Free", text="Where did you find it?", nextBlock=showDialog5 },
              { id=2, type="Premium", priceDiamond=15, text="Take the key, and his hand", nextBlock=showDialog5, animationTip="A moment of your own" },
              { id=3, type="RewardVideo", text="That is not mine.", nextBlock=showDialog5 },
              { id=4, type="Free", text="Say nothing, and look out of the window until the tram has passed", nextBlock=showDialog5 } })))",
         R"(await(dialogs.ShowDialogTime("A taxi! Quick!", "Adam", "surprised", "Right", 5, {
              { id=1, type="Free", text="Stop it!", nextBlock=showDialog6 },
              { id=2, type="Free", text="Let it go.", isRnd=true, nextBlock=showDialog6 } })))"});
    const auto picture = [&](const char* name) {
        game.RunFor(2);
        game.Picture(std::string("dialogue_") + name);
    };
    picture("reading");
    ContinueStory();
    picture("thought");
    ContinueStory();
    picture("narrator");
    ContinueStory();
    ContinueStory();
    picture("choice");
    Take("0");
    picture("going_back");
    game.Tap("closeButton");  // of the offer to go back
    DialogSystem::Get().ShowRem("Adam will remember that you came through the rain for a key that was never yours.");
    game.RunFor(1);
    game.Picture("dialogue_remembered");
    ContinueStory();
    picture("timed");
    Take("0");
    DialogSystem::Get().ShowSupportUs({});
    picture("support");
}

TEST_F(DialogueTest, SupportForTheAuthorsCanBePaidAfterBuyingDiamonds) {
    Read({R"(await(dialogs.ShowDialog("Hello.", "Adam", "smile", "Right")) dialogs.ShowSupportUs(showDialog2))",
          Say("Thank you.", 3)});
    Currency().diamondsAmount.Set(24);
    ContinueStory();
    Take("0");
    EXPECT_THAT(game.Texts(), testing::Not(testing::Contains("A choice of your own")));
    EXPECT_EQ(Currency().diamondsAmount, 24);
    LeaveShop();
    Currency().diamondsAmount.Set(30);
    Take("0");
    EXPECT_EQ(Currency().diamondsAmount, 5);
    EXPECT_EQ(Line(), "Thank you.");
}

TEST_F(DialogueTest, EachConsequenceIsShownForFiveSeconds) {
    Read({Say("Hello.", 2)});
    const auto isShown = [this](const char* text) { return std::ranges::count(game.Texts(), text) > 0; };
    DialogSystem::Get().ShowRem("Adam will remember this.");
    game.RunFor(4);
    DialogSystem::Get().ShowRem("So will Mia.");
    game.RunFor(4);
    EXPECT_TRUE(isShown("So will Mia."));
    game.RunFor(2);
    EXPECT_FALSE(isShown("So will Mia."));
}

TEST_F(DialogueTest, TextsOfTheStorysWindowsFollowTheLanguagesOfTheBook) {
    Read({Say("Hello.", 2)});
    std::vector<std::string>& locales = BooksService::Get().SelectedBook()->record.locales;
    Localization::SetLanguage("es");
    locales = {"en"};
    EXPECT_EQ(Localization::TranslateForBook("TXT_NEW_MESSAGE"), "New message");
    locales = {"en", "es"};
    EXPECT_EQ(Localization::TranslateForBook("TXT_NEW_MESSAGE"), Localization::Translate("TXT_NEW_MESSAGE"));
}

TEST_F(DialogueTest, AnalyticsDoNotContainNamesThatPlayersChose) {
    Read({R"(await(dialogs.ShowDialog("[thought]{0}. Ours rattles.", "Adam", "smile", "Right", {
              { id=1, type="Free", text="I am {0}.", nextBlock=showDialog2 },
              { id=2, type="Premium", priceDiamond=15, text="{0}, to you.", nextBlock=showDialog2 } })))"});
    EXPECT_EQ(Line(), "Ann. Ours rattles.");
    ContinueStory();
    EXPECT_THAT(Answers(), testing::Contains("I am Ann."));
    Currency().diamondsAmount.Set(20);
    Take("1");
    const auto reports = [this] { return ReadFile(game->folders.cloud / "outbox/cloud_analytics.jsonl").value_or(""); };
    ASSERT_TRUE(game.RunUntil([&] { return reports().find("to you.") != std::string::npos; }, 20));
    EXPECT_THAT(reports(), testing::HasSubstr("[thought]{0}. Ours rattles."));
    EXPECT_THAT(reports(), testing::Not(testing::HasSubstr("Ann")));
}

TEST_F(DialogueTest, OnlyNonMembersAreToldThatGoingBackIsForMembers) {
    game.SetRemoteValue("EnablePremiumSubscription", "1");
    Read({Say("Hello.", 2)});
    WindowsManager::OpenWindow<GoBackWindow>({.playerName = "Ann"});
    for (const bool isMember : {false, true}) {
        UserData::Get().premiumData.isSubscriber.Set(isMember);
        SubscriptionService::Get().AccessChanged.Raise(AccessKind::PremiumAccess, isMember);
        game.RunFor(1);
        const std::vector<std::string> texts = game.Texts();
        const auto isAboutMembers = [](const std::string& text) { return text.find("members") != std::string::npos; };
        EXPECT_EQ(std::ranges::any_of(texts, isAboutMembers), !isMember);
    }
}

}  // namespace
}  // namespace Quenvel
