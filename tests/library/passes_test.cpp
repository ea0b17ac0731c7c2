#include <gmock/gmock.h>

#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/scenes/scenes_service.h"
#include "engine/storage/files.h"
#include "library/books_service.h"
#include "library/menu/books_menu_window.h"
#include "library/menu/menu_controller.h"
#include "library/menu/tab_bar_controller.h"
#include "library/passes/binge_reading_pass_manager.h"
#include "library/passes/binge_reading_pass_window.h"
#include "library/passes/book_pass_services.h"
#include "library/passes/book_pass_window.h"
#include "library/passes/key_free_books_window.h"
#include "library/passes/key_free_service.h"
#include "library/passes/running_passes.h"
#include "library/preview/book_preview_window.h"
#include "tests/helpers/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "ui/localization/localization.h"
#include "ui/popups/pop_up_controller.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"
#include "userdata/local_settings.h"
#include "userdata/sections/book_pass_data.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

GameBook& Book(const std::string& id) { return *BooksService::Get().TryGetBook(id); }

const EveryWindow passes[] = {
    {"BookPassV7Window",
     [] {
         BookPassV7Service::ActivateBookPass(Book("night_train"));
         WindowsManager::OpenWindow<BookPassV7Window>({&Book("night_train"), 24}, "test");
     }},
    {"BookPassV8Window",
     [] {
         BookPassV7Service::ActivateBookPass(Book("last_ferry"));
         WindowsManager::OpenWindow<BookPassV8Window>({&Book("last_ferry"), 24}, "test");
     }},
    {"BingeReadingPassWindow",
     [] { WindowsManager::OpenWindow<BingeReadingPassWindow>(&Book("two_letters"), "test"); }},
    {"KeyFreeBooksWindow", [] {
         UserData::Get().retentionData.sessionCount.Set(3);
         KeyFreeService::Get().StartFirstSet();
         WindowsManager::OpenWindow<KeyFreeBooksWindow>("test");
     }}};

TEST(Passes, SetsOfFreeBooksFollowOneAnotherFromMidnight) {
    const std::vector<KeyFreeBookRecord> sets{{.setDurationInHours = 24, .cooldownInHours = 12},
                                              {.setDurationInHours = 48, .cooldownInHours = 0}};
    const DateTime firstDay(2026, 5, 4, 15);
    struct Case {
        DateTime now;
        int set;
        DateTime end;
    };
    for (const Case& c : {Case{{2026, 5, 4, 15}, 0, {2026, 5, 5}}, Case{{2026, 5, 5}, -1, {2026, 5, 5, 12}},
                          Case{{2026, 5, 5, 12}, 1, {2026, 5, 7, 12}}, Case{{2026, 5, 7, 12}, -1, {}}}) {
        const KeyFreeService::ActiveSet active = KeyFreeService::FindActiveSet(sets, firstDay, c.now);
        EXPECT_EQ(active.index, c.set) << c.now.ToText();
        EXPECT_EQ(active.end, c.end) << c.now.ToText();
    }
    EXPECT_EQ(KeyFreeService::FindActiveSet(sets, {}, firstDay).index, -1) << "there is no first day yet";
}

class PassesTest : public testing::Test {
  protected:
    TestGame game;
    DateTime now{2026, 5, 4, 12};

    PassesTest() { Restart(); }
    void Restart() {  // with all chapters released
        game.SetRemoteValue("EnableContentRelease", "0");
        game->engine.loop.SetNow(now);
        game.Start();
        EXPECT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
        game.RunFor(0.5);
        std::vector<ChapterData>& chapters = Book("last_ferry").record.chaptersData;
        if (chapters.size() == 1) chapters.push_back(chapters.front());  // otherwise there would be no pass for it
    }
    void AdvanceClock(int hours) {
        now = now.PlusSeconds(3600.0 * hours);
        game->engine.loop.SetNow(now);
        game.RunFor(2);
    }
    static void Configure(RemoteKey key, const std::string& text) { RemoteConfigProvider::Get().Override(key, text); }
    static void ShowMenu() { ScenesService::Get().LoadMenuScene(); }
    long Count(std::string_view event) { return std::ranges::count(game.EventNames(), event); }
};

TEST_F(PassesTest, FreeBooksAreAnnouncedOnceAndTheirChaptersStayUnlocked) {
    UserData& data = UserData::Get();
    EXPECT_FALSE(game.Find("KeyFree"));
    data.retentionData.sessionCount.Set(3);
    ShowMenu();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<KeyFreeBooksWindow>(); }, 5));
    game.RunFor(1);
    game.Picture("key_free_books_window");
    EXPECT_THAT(game.Texts(), Contains("1d 11h"));
    Localization::SetLanguage("es");  // the preview of a book can do this while the window is open
    EXPECT_THAT(WindowsManager::GetTopWindow()->Root().FindNode<Text>("genres")->GetText(),
                testing::HasSubstr("Misterio"));
    Localization::SetLanguage("en");
    AdvanceClock(-24 * 365);  // setting the clock back doesn't make the books free for a year
    EXPECT_EQ(KeyFreeService::Get().GetCurrentSetExpireDate(), now.Midnight().PlusDays(2));
    game.Tap("closeButton");
    game.RunFor(1);
    Scroll& page = *WindowsManager::GetOpenWindow<BooksMenuWindow>()->Root().FirstOf<Scroll>();
    page.GoTo(*game.Find("KeyFree"));
    game.RunFor(1);
    game.Picture("library_key_free");
    game.Tap(*game.Find("KeyFree")->FindNode("book"));
    game.RunFor(1);
    game.Picture("preview_key_free");

    GameBook& book = Book("night_train");
    book.Saves().currentChapterProgress.Set(1);
    game.Tap("keyFree");
    ASSERT_TRUE(game.RunUntil([] { return ScenesService::IsGameSceneActive(); }));
    EXPECT_EQ(book.Saves().lastPaidChapterIndex, 2);
    AdvanceClock(37);
    EXPECT_EQ(Count("balance_spent_2"), 1);
    ShowMenu();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
    game.RunFor(1);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<KeyFreeBooksWindow>());
    EXPECT_FALSE(game.Find("KeyFree"));
    MenuController::OpenBookPreview("night_train", "test");
    game.RunFor(1);
    EXPECT_TRUE(game.Find("play"));
    for (const json::object& event : game.Events())
        if (event.at("event") == "message_shown" && event.at("parameters").at("window") == "KeyFreeBooksModal")
            EXPECT_FALSE(event.at("parameters").as_object().contains("screen2")) << "the path ends below the window";
}

TEST_F(PassesTest, FreeBooksOfAnotherDeviceEndInTime) {
    UserData::Get().retentionData.sessionCount.Set(3);
    UserData::Get().readerData.keyFreeBooksStartDay.Set(now);
    EventsManager::Get().Publish(PlayerDataMergedEvent());
    game.RunFor(0.5);
    ASSERT_TRUE(game.Find("KeyFree"));
    AdvanceClock(37);
    EXPECT_FALSE(game.Find("KeyFree"));
}

TEST_F(PassesTest, PassIsNotUsedForAStartedChapterOrOneThatNeedsNoTicket) {
    for (const auto& [id, chapter, progress, paid] :
         {std::tuple("two_letters", 1, 0.4f, 1), {"night_train", 1, 0.f, 2}, {"rainy_street", 2, 0.f, 1}}) {
        GameBook& book = Book(id);
        book.Saves().currentChapterProgress.Set(chapter);
        book.Saves().lastPaidChapterIndex.Set(1);
        book.Saves().SetCurrentProgressPercent(progress, false);
        BookPassV7Service::ActivateBookPass(book);
        WindowsManager::OpenWindow<BookPreviewWindow>(BookPreviewParams{.book = &book}, "test");
        game.Tap("play");
        EXPECT_EQ(book.Saves().lastPaidChapterIndex, paid) << id;
    }
}

TEST_F(PassesTest, OpenPreviewAsksForATicketWhenThePassEnds) {
    UserData::Get().currencyData.AddTickets(3);
    GameBook& book = Book("two_letters");
    book.Saves().currentChapterProgress.Set(1);
    BookPassV7Service::ActivateBookPass(book);
    EXPECT_THAT(RunningPasses::GetRecommendedBooks(), ElementsAre("two_letters"));
    MenuController::OpenBookPreview(book.Id(), "test");
    game.RunFor(1);
    game.Picture("preview_pass");
    EXPECT_TRUE(game.Find("play"));
    EXPECT_THAT(game.Texts(), Contains("23h 59m"));
    Configure(keys::BookPassV7Data, "{}");
    AdvanceClock(24);
    EXPECT_TRUE(game.Find("payAndPlay"));
    EXPECT_FALSE(game.Find("bingeReadingPassBookPreviewLabel"));
    EXPECT_THAT(RunningPasses::GetRecommendedBooks(), IsEmpty());

    Configure(keys::BookPassV7Data, R"({"LastingHours": 1})");
    BookPassV7Service::ActivateBookPass(book);
    const int tickets = UserData::Get().currencyData.ticketsAmount;
    game.Tap("play");
    ASSERT_TRUE(game.RunUntil([] { return ScenesService::IsGameSceneActive(); }));
    EXPECT_EQ(UserData::Get().currencyData.ticketsAmount, tickets);
    AdvanceClock(1);
    EXPECT_EQ(book.Saves().lastPaidChapterIndex, 2);
    EXPECT_EQ(Count("balance_spent_2"), 1);
}

TEST_F(PassesTest, PassAtTheStartIsForTheBookWithTheMostProgress) {
    Book("rainy_street").Saves().currentChapterProgress.Set(2);
    Book("two_letters").Saves().currentChapterProgress.Set(2);
    Book("two_letters").Saves().lastOpenedDate.Set(now);
    Book("night_train").Saves().currentChapterProgress.Set(1);
    Book("old_theatre").Saves().currentChapterProgress.Set(Book("old_theatre").ChapterCount());
    Configure(keys::EnableBookPassV7, "1");
    BookPassV7Service service;
    UserData::Get().readerData.isPremiumUnlimitedReader.Set(true);
    EXPECT_EQ(service.ChooseBook(), nullptr) << "members with unlimited reading need no pass";
    UserData::Get().readerData.isPremiumUnlimitedReader.Set(false);
    EXPECT_EQ(service.ChooseBook(), &Book("two_letters"));
    EXPECT_EQ(service.ChooseBook(), nullptr) << "only once per start";
}

TEST_F(PassesTest, PassAfterReadingDependsOnTheLastBook) {
    UserData& data = UserData::Get();
    data.onboardingData.selectedBookId.Set("rainy_street");
    data.onboardingData.selectedGender.Set("female");
    data.progressionData.lastBookID.Set("rainy_street");
    Configure(keys::EnableBookPassV7, "1");
    const auto choose = [&](const std::string& gender, int from, int to, const std::string& books) -> std::string {
        const std::string node =
            R"({{"OnboardingBookIds": ["rainy_street"], "IsClosingOnboardingBook": true, "Gender": "{}",
            "MinOnboardingChapterInclusive": {}, "MaxOnboardingChapterInclusive": {}, "RecommendedBookIds": [{}]}})";
        Configure(keys::BookPassV7Data,
                  fmt::format(R"({{"LastingHours": 24, "ConditionNodes": [{}, {}]}})",
                              fmt::format(fmt::runtime(node), gender, from, to, books),
                              fmt::format(fmt::runtime(node), "female", 1, 9, R"("last_ferry")")));
        BookPassV7Service service;
        const GameBook* const book = service.ChooseBook();
        return book ? book->Id() : "";
    };
    ScenesService::Get().LoadGameScene();
    game.RunFor(1);
    ShowMenu();
    game.RunFor(1);
    Book("rainy_street").Saves().currentChapterProgress.Set(1);
    Book("night_train").Saves().bookWasRead.Set(true);
    EXPECT_EQ(choose("female", 2, 2, R"("", "nobody", "night_train", "two_letters")"), "two_letters");
    EXPECT_EQ(choose("female", 2, 2, R"("night_train")"), "") << "the first matching node counts, even without a book";
    EXPECT_EQ(choose("female", 3, 4, R"("two_letters")"), "last_ferry");
    EXPECT_EQ(choose("male", 2, 2, R"("two_letters")"), "last_ferry");
}

TEST_F(PassesTest, UnreadBooksGetOnePassPerSession) {
    UserData& data = UserData::Get();
    Configure(keys::EnableBookPassV8, "1");
    Configure(keys::BookPassV8Data,
              R"({"BookIds": ["nobody", "rainy_street", "night_train", "two_letters", "last_ferry"],
        "MaxBooksActiveSimultaneously": 2, "BookPassDurationInHours": 24, "MinSessionToGiveBookPass": 3})");
    Book("rainy_street").Saves().currentChapterProgress.Set(1);
    const auto givePass = [&](int session) -> std::string {
        data.retentionData.sessionCount.Set(session);
        GameBook* const book = BookPassV8Service::GetBookForActivation();
        if (book) BookPassV8Service::ActivateBookPass(*book);
        return book ? book->Id() : "";
    };
    EXPECT_EQ(givePass(2), "");
    EXPECT_EQ(givePass(3), "night_train");
    EXPECT_EQ(givePass(3), "");
    EXPECT_EQ(givePass(4), "two_letters");
    EXPECT_EQ(givePass(5), "") << "two passes are active";
    EXPECT_THAT(RunningPasses::GetRecommendedBooks(), ElementsAre("night_train", "two_letters"));
    AdvanceClock(24);
    EXPECT_EQ(givePass(6), "last_ferry") << "books that never had a pass come first";
    AdvanceClock(24);
    EXPECT_EQ(givePass(7), "night_train");
    Configure(keys::EnableBookPassV8, "0");
    EXPECT_FALSE(data.bookPassData.IsBookInPass("night_train"));
}

TEST_F(PassesTest, PassWindowOpensThePreviewOrTheBook) {
    Configure(keys::EnableBookPassV8, "1");
    UserData::Get().retentionData.sessionCount.Set(3);
    UserData::Get().readerData.keyFreeBooksStartDay.Set(now.PlusDays(-9));
    ShowMenu();
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<BookPassV8Window>(); }, 5));
    game.RunFor(1);
    EXPECT_FALSE(game.Find("exitButton")->IsInteractive());
    game.RunFor(4);
    game.Picture("book_pass_v8_window");
    EXPECT_TRUE(game.Find("exitButton")->IsInteractive());
    game.Tap("saveForLaterButton");
    game.RunFor(1);
    EXPECT_TRUE(WindowsManager::IsWindowOpen<BookPreviewWindow>());
    EXPECT_FALSE(WindowsManager::IsWindowOpen<BookPassV8Window>());
    game.Picture("preview_after_pass");
    game.Press(Key::Escape);
    game.RunFor(1);

    WindowsManager::OpenWindow<BookPassV7Window>({&Book("night_train"), 24}, "test");
    game.RunFor(1);
    game.Tap("readButton");
    ASSERT_TRUE(game.RunUntil([] { return ScenesService::IsGameSceneActive(); }));
    EXPECT_EQ(*UserData::Get().bookPassData.lastShownBook, "night_train");
    EXPECT_EQ(Count("reward_claimed_2"), 2);
    EXPECT_EQ(Count("balance_spent_2"), 1) << "also for a chapter that needs no ticket";
    EXPECT_THAT(game.EventValues("book_shown", "screen"), ElementsAre("ForYou")) << "the path begins in the library";
}

TEST_F(PassesTest, NoPopUpsFollowIfThePlayerReadsFromThePreview) {
    BookPassV7Service::ActivateBookPass(Book("night_train"));
    for (const auto& [button, expected] : {std::pair{"closeButton", 1}, {"play", 0}}) {
        int calls = 0;
        WindowsManager::OpenWindow<BookPassV7Window>({&Book("night_train"), 24}, "test", [&calls] { ++calls; });
        game.RunFor(1);
        game.Tap("saveForLaterButton");
        game.RunFor(1);
        game.Tap(button);
        game.RunFor(1);
        EXPECT_EQ(calls, expected) << button;
    }
}

TEST_F(PassesTest, NextBookIsOfferedUntilThePlayerClaimsIt) {
    UserData& data = UserData::Get();
    Configure(keys::EnableEmailSubscription, "0");
    Configure(keys::BookPassData, R"({"DurationInHours": 24, "Recommendations":
        {"rainy_street": ["nobody", "two_letters", "night_train"]}})");
    data.onboardingData.selectedBookId.Set("rainy_street");
    data.progressionData.lastBookID.Set("rainy_street");
    LocalSettings::ThisRun().storySceneWasOpened = true;
    BookSaveData& saves = Book("rainy_street").Saves();
    saves.currentChapterProgress.Set(1);
    EXPECT_FALSE(BingeReadingPassManager::IsDueInMenu()) << "between two chapters";
    saves.SetCurrentProgress("showDialog3", false);
    data.commonData.premiumAnswersCount.Set(1);
    EXPECT_FALSE(BingeReadingPassManager::IsDueInMenu()) << "paying players don't get a first pass";
    data.commonData.premiumAnswersCount.Set(0);

    const auto isOffered = [&] {
        const bool isShown = PopUpController::TryShowPopUpByCheckerType<BingeReadingPassWindowChecker>([] {});
        game.RunFor(1);
        return isShown;
    };
    ASSERT_TRUE(isOffered());
    game.Picture("binge_reading_pass_window");
    game.Tap("saveForLaterButton");
    game.RunFor(1);
    EXPECT_FALSE(isOffered()) << "postponed until tomorrow";
    AdvanceClock(25);
    ASSERT_TRUE(isOffered());
    game.Tap("claimButton");
    game.RunFor(1);
    EXPECT_TRUE(WindowsManager::IsWindowOpen<BookPreviewWindow>());
    EXPECT_TRUE(data.bookPassData.IsBookInPass("two_letters"));
    EXPECT_FALSE(isOffered());
    game.Picture("library_with_pass");
    data.purchasingData.madePurchase.Set(true);
    AdvanceClock(25);
    EXPECT_FALSE(data.bookPassData.IsBookInPass("two_letters"));
    ASSERT_TRUE(isOffered());
    game.Tap("claimButton");
    game.RunFor(1);
    AdvanceClock(-24 * 365);  // the clock was set back
    EXPECT_EQ(BingeReadingPassManager::GetCurrentBook(), &Book("night_train"));
    AdvanceClock(25);
    EXPECT_EQ(BingeReadingPassManager::GetCurrentBook(), nullptr);
    EXPECT_FALSE(isOffered()) << "there are no more books";
}

TEST_F(PassesTest, BookWithoutAnythingToUnlockGetsNoPass) {
    UserData::Get().onboardingData.selectedBookId.Set("rainy_street");
    Configure(keys::BookPassData, R"({"Recommendations": {"rainy_street": ["old_theatre", "two_letters"]}})");
    ASSERT_EQ(Book("old_theatre").ChapterCount(), 1);
    EXPECT_EQ(BingeReadingPassManager::GetNextBook(), &Book("two_letters"));
    Book("two_letters").Saves().lastPaidChapterIndex.Set(Book("two_letters").ChapterCount());
    EXPECT_EQ(BingeReadingPassManager::GetNextBook(), nullptr) << "all of its chapters are unlocked";
    Book("two_letters").Saves().lastPaidChapterIndex.Set(1);
    UserData::Get().retentionData.sessionCount.Set(3);
    KeyFreeService::Get().StartFirstSet();
    EXPECT_EQ(BingeReadingPassManager::GetNextBook(), nullptr) << "it is free today";
}

TEST_F(PassesTest, PassFromAnotherDeviceIsShownAndNotReplaced) {
    Configure(keys::EnableBookPassV7, "1");
    Book("night_train").Saves().currentChapterProgress.Set(1);
    BooksService::Get().RebuildLists();
    BookPassV7PopUpChecker checker;
    IPopUp& popUp = checker;
    ASSERT_TRUE(popUp.Check());
    BookPassV7SaveData& saves = UserData::Get().bookPassV7SaveData;
    saves.lastBookPassBookId.Set("two_letters");
    saves.bookPassExpirationDate.Set(now.PlusDays(1));
    EXPECT_FALSE(game.Find("passMark"));
    EventsManager::Get().Publish(PlayerDataMergedEvent());
    game.RunFor(0.5);
    EXPECT_TRUE(game.Find("passMark"));
    popUp.Show([] {});
    EXPECT_EQ(*saves.lastBookPassBookId, "two_letters");
}

TEST_F(PassesTest, OpenOfferDoesNotReplaceThePassOfAnotherDevice) {
    WindowsManager::OpenWindow<BingeReadingPassWindow>(&Book("two_letters"), "test");
    BingeReadingPassManager::StartNextBook(Book("night_train"));  // as if it came with the player's data
    game.Tap("claimButton");
    game.RunFor(1);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<BingeReadingPassWindow>());
    EXPECT_EQ(BingeReadingPassManager::GetCurrentBook(), &Book("night_train"));
}

TEST_F(PassesTest, PassMarkDisappearsWhenThePassEnds) {
    BookPassV7Service::ActivateBookPass(Book("two_letters"));
    TabBarController::ShowBooks({});
    game.RunFor(1);
    ASSERT_TRUE(game.Find("passMark"));
    AdvanceClock(25);
    EXPECT_FALSE(game.Find("passMark"));
}

TEST_F(PassesTest, LibraryIsUpdatedIfFreeReadingEndsInTheBackground) {
    UserData::Get().retentionData.sessionCount.Set(3);
    KeyFreeService::Get().StartFirstSet();
    BookPassV7Service::ActivateBookPass(Book("two_letters"));
    game.RunFor(1);
    ASSERT_TRUE(game.Find("KeyFree"));
    ASSERT_TRUE(game.Find("passMark"));
    FrameLoop::Get().SetFocused(false);
    now = now.PlusDays(2);
    game->engine.loop.SetNow(now);
    FrameLoop::Get().SetFocused(true);
    game.RunFor(2);
    EXPECT_FALSE(game.Find("KeyFree"));
    EXPECT_FALSE(game.Find("passMark"));
}

// The clock is ahead when the pass starts. The player corrects it while the game is paused.
TEST_F(PassesTest, OpenPreviewIsUpdatedAtTheEndEvenIfTheClockWasSetBack) {
    struct Case {
        const char* book;
        const char* button;
        std::function<void()> givePass;
    };
    for (const Case& c :
         {Case{"two_letters", "play", [] { BingeReadingPassManager::StartNextBook(Book("two_letters")); }},
          Case{"night_train", "keyFree", [] {
                   UserData::Get().retentionData.sessionCount.Set(3);
                   KeyFreeService::Get().StartFirstSet();
               }}}) {
        SCOPED_TRACE(c.book);
        c.givePass();
        FrameLoop::Get().SetFocused(false);
        AdvanceClock(-24 * 30);
        FrameLoop::Get().SetFocused(true);
        Book(c.book).Saves().currentChapterProgress.Set(1);
        MenuController::OpenBookPreview(c.book, "test");
        game.RunFor(1);
        ASSERT_TRUE(game.Find(c.button));
        AdvanceClock(49);
        EXPECT_FALSE(game.Find(c.button));
        WindowsManager::GetOpenWindow<BookPreviewWindow>()->Close();
        game.RunFor(1);
    }
}

TEST_F(PassesTest, EventsNameThePassWindowEvenIfItHasOpenedABook) {
    game.RunFor(8);  // until earlier events have been sent
    WindowsManager::OpenWindow<BookPassV7Window>({&Book("night_train"), 24}, "test");
    game.RunFor(5);
    game.Tap("readButton");
    game.RunFor(0.5);
    for (const char* const name : {"message_shown", "reward_claimed_2"}) {
        json::object sent;
        for (const json::object& event : game.Events())
            if (event.at("event") == name) sent = event.at("parameters").as_object();
        EXPECT_EQ(sent["screen"], "test") << name;
        EXPECT_EQ(sent["screen1"], "BookPassV7Window") << name;
    }
}

}  // namespace
}  // namespace Quenvel
