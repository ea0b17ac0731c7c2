#include "core/events/events_manager.h"
#include "core/scenes/scenes_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/shop/composed_shop_window.h"
#include "library/menu/category_menu_window.h"
#include "library/menu/menu_controller.h"
#include "library/passes/key_free_books_window.h"
#include "library/preview/book_preview_window.h"
#include "tests/library/menu_test.h"
#include "userdata/events.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::Not;

class PreviewTest : public MenuTest {
  protected:
    void OpenPreview(const char* id) {
        MenuController::OpenBookPreview(id, "test");
        game.RunFor(0.5);
    }
    // Counts the labels in the open preview that can be tapped.
    static std::ptrdiff_t CountLabels() {
        const Node& label = *WindowsManager::GetOpenWindow<BookPreviewWindow>()->Root().FindNode("label");
        return std::ranges::count_if(label.ParentNode()->Nodes(),
                                     [](const Node* node) { return node->IsActive() && node->IsInteractive(); });
    }
};

TEST_F(PreviewTest, UnstartedChapterCannotBeRestarted) {
    Start();
    UserData::Get().currencyData.ticketsAmount.Set(2);
    for (const int paid : {1, 2}) {
        Book("rainy_street").Saves().currentChapterProgress.Set(1);
        Book("rainy_street").Saves().lastPaidChapterIndex.Set(paid);
        OpenPreview("rainy_street");
        game.Tap("startOver");
        game.RunFor(0.5);
        EXPECT_TRUE(game.Find("restartBook"));
        EXPECT_FALSE(game.Find("restartChapter")) << "the ticket wouldn't even unlock the chapter";
        WindowsManager::GetTopWindow()->Close();
        game.RunFor(0.5);
    }
}

TEST_F(PreviewTest, FinishedBookCanBeRestartedOnlyOnce) {
    Start();
    GameBook& book = Book("glass_garden");
    book.CompleteChapter();
    WindowsManager::GetOpenWindow<BooksMenuWindow>()->SetLastReadBook(&book);
    OpenPreview("glass_garden");
    game.Tap("restart");
    game.RunFor(0.5);
    EXPECT_TRUE(game.Find("play"));
    EXPECT_FALSE(game.Find("startOver")) << "each time would take away a read chapter";
    game.Press(Key::Escape);
    game.RunFor(0.5);
    EXPECT_THAT(game.Texts(), Contains("Begin"));
}

TEST_F(PreviewTest, PageOnTopOfAPreviewCanOpenAnotherPreview) {
    Start();
    OpenPreview("rainy_street");
    WindowsManager::OpenWindow<CategoryMenuWindow>(CategoryMenuRequest());
    game.RunFor(0.5);
    OpenPreview("night_train");
    EXPECT_EQ(WindowsManager::GetTopWindow(), WindowsManager::GetOpenWindow<BookPreviewWindow>());
    EXPECT_TRUE(WindowsManager::GetTopWindow()->analyticName.ends_with("night_train"));
}

TEST_F(PreviewTest, TicketOpensTheNextChapter) {
    Start();
    Book("rainy_street").Saves().currentChapterProgress.Set(1);
    UserData::Get().currencyData.ticketsAmount.Set(3);
    OpenPreview("rainy_street");
    game.Tap("payAndPlay");
    EXPECT_TRUE(game.RunUntil([] { return !ScenesService::IsMenuSceneActive(); }));
    EXPECT_EQ(UserData::Get().currencyData.ticketsAmount, 2);
    EXPECT_EQ(Book("rainy_street").Saves().lastPaidChapterIndex, 2);
}

TEST_F(PreviewTest, TicketReceivedDuringThePreviewCanBeUsed) {
    Start();
    Book("rainy_street").Saves().currentChapterProgress.Set(1);
    UserData::Get().currencyData.ticketsAmount.Set(0);
    OpenPreview("rainy_street");
    ASSERT_TRUE(game.Find("playForAd"));
    UserData::Get().currencyData.AddTickets(1);
    game.RunFor(0.1);
    EXPECT_TRUE(game.Find("payAndPlay"));
}

TEST_F(PreviewTest, ChapterUnlockedOnAnotherDeviceNeedsNoTicket) {
    Start();
    BookSaveData& saves = Book("rainy_street").Saves();
    saves.currentChapterProgress.Set(1);
    UserData::Get().currencyData.ticketsAmount.Set(1);
    BooksService::Get().RebuildLists();
    OpenPreview("rainy_street");
    ASSERT_TRUE(game.Find("payAndPlay"));
    saves.lastPaidChapterIndex.Set(2);
    EventsManager::Get().Publish(PlayerDataMergedEvent());
    EXPECT_TRUE(game.Find("play"));
}

// The payment may be confirmed late. A member must not pay a ticket, and a former member must.
TEST_F(PreviewTest, ButtonFollowsTheMembership) {
    Start();
    Book("rainy_street").Saves().currentChapterProgress.Set(1);
    UserData::Get().currencyData.ticketsAmount.Set(1);
    OpenPreview("rainy_street");
    for (const bool isMember : {false, true, false}) {
        UserData::Get().readerData.SetPremiumUnlimitedReader(isMember);
        SubscriptionService::Get().AccessChanged.Raise(AccessKind::VipPass, isMember);
        EXPECT_EQ(game.Find("play") != nullptr, isMember);
        EXPECT_EQ(game.Find("payAndPlay") != nullptr, !isMember);
    }
}

TEST_F(PreviewTest, UnlimitedReadingBoughtFromThePreviewAppliesAtOnce) {
    Start();
    Book("rainy_street").Saves().currentChapterProgress.Set(1);
    UserData::Get().currencyData.ticketsAmount.Set(1);
    OpenPreview("rainy_street");
    game.Tap("ticketBadge");
    game.RunFor(0.5);
    ASSERT_TRUE(WindowsManager::IsWindowOpen<ComposedShopWindow>());
    UserData::Get().readerData.isUnlimitedReader.Set(true);  // as the purchase does
    game.Press(Key::Escape);
    game.RunFor(0.5);
    EXPECT_TRUE(game.Find("play"));
}

TEST_F(PreviewTest, RestartingAnUnfinishedBookNeedsAConfirmationButNoAd) {
    game.SetRemoteValue("EnableAdsAllIn", "1");
    Start();
    GameBook& book = Book("two_letters");
    ASSERT_FALSE(book.record.isFinished);
    book.Saves().currentChapterProgress.Set(book.ChapterCount());
    book.AddRemData("kept the letter");
    OpenPreview("two_letters");
    game.Tap("restart");
    game.RunFor(0.5);
    game.Tap("keepPlace");
    game.RunFor(0.5);
    EXPECT_TRUE(book.HasRemData("kept the letter"));
    game.Tap("restart");
    game.RunFor(0.5);
    game.Tap("restartBook");
    EXPECT_EQ(book.ChapterProgress(), 0);
}

TEST_F(PreviewTest, NumberOfReadChaptersNeverGetsNegative) {
    Start();
    Book("rainy_street").Saves().SetCurrentProgress("showDialog3", false);
    OpenPreview("rainy_street");
    game.Tap("startOver");
    game.Tap("restartBook");
    game.RunFor(1);
    game.Restart();
    Start();
    EXPECT_EQ(UserData::Get().readerData.numberOfReadChapters, 0);
}

TEST_F(PreviewTest, BookWithoutReleasedChaptersCannotBeRestarted) {
    game.SetRemoteValue("ContentReleaseData", boost::json::parse(R"({"Data": [
        {"book_id": "two_letters", "start_chapters": 0, "publishing_chapters": 1, "publishing_frequency": 3}]})"));
    Start();
    ASSERT_EQ(Book("two_letters").ChapterCount(), 0);
    Book("rainy_street").record.chaptersData.clear();  // the catalog may contain such books
    for (const char* const id : {"two_letters", "rainy_street"}) {
        OpenPreview(id);
        EXPECT_FALSE(game.Find("restart")) << id;
        EXPECT_TRUE(game.Find("comingSoon")) << id;
        EXPECT_THAT(game.Texts(), Not(Contains(testing::StartsWith("You’re all caught up"))));
        WindowsManager::GetTopWindow()->Close();
        game.RunFor(0.5);
    }
}

TEST_F(PreviewTest, BookThatWaitsForChaptersIsDimmed) {
    Start();
    GameBook& book = Book("salt_and_smoke");
    book.record.isFinished = false;
    book.record.chaptersData.resize(1);
    book.CompleteChapter();
    OpenPreview("salt_and_smoke");
    EXPECT_TRUE(game.Find("fader"));
    game.Picture("preview_waiting");
    book.RestartBook();
    EXPECT_FALSE(game.Find("fader"));
}

TEST_F(PreviewTest, LongDescriptionScrolls) {
    Start();
    std::string& description = Book("rainy_street").record.chaptersData.front().description;
    for (int i = 0; i < 20; ++i) description += " Two strangers share an awning in the rain.";
    OpenPreview("rainy_street");
    EXPECT_GT(game.Find("title")->OnStage().y, game.Find("closeButton")->OnStage().y + 500);
    game.Picture("preview_long_description");
}

TEST_F(PreviewTest, LabelClosesThePopUpBelowThePreviewButNotTheNextOne) {
    Start();
    int calls = 0;
    WindowsManager::OpenWindow<KeyFreeBooksWindow>("test", [&calls] { ++calls; });
    MenuController::OpenBookPreview("night_train", "test",
                                    [] { WindowsManager::OpenWindow<KeyFreeBooksWindow>("test"); });
    game.RunFor(0.5);
    game.Tap("label");
    game.RunFor(0.5);
    EXPECT_EQ(WindowsManager::GetOpenWindows().size(), 2);
    EXPECT_TRUE(WindowsManager::IsWindowOpen<CategoryMenuWindow>());
    EXPECT_TRUE(dynamic_cast<KeyFreeBooksWindow*>(WindowsManager::GetTopWindow()));
    EXPECT_EQ(calls, 1) << "other pop-ups wait for it";
}

TEST_F(PreviewTest, LabelsCanBeTappedOnlyInTheMenu) {
    Start();
    OpenPreview("night_train");
    EXPECT_EQ(CountLabels(), 3) << "two genres, with music";
    MenuController::OpenBook("rainy_street", "test");
    ASSERT_TRUE(game.RunUntil([] { return ScenesService::IsGameSceneActive(); }));
    game.RunFor(1);
    OpenPreview("night_train");  // like the pass window at the end of a chapter does
    EXPECT_EQ(CountLabels(), 0);
}

}  // namespace
}  // namespace Quenvel
