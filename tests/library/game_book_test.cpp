#include "library/books_service.h"
#include "library/preview/book_labels.h"
#include "library/preview/book_preview_model.h"
#include "library/rem_position_store.h"
#include "tests/helpers/test_game.h"
#include "userdata/sections/currency_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

class GameBookTest : public testing::Test {
  protected:
    GameBookTest() {
        game.Start();
        game.RunUntil([] { return BooksService::Get().IsLoaded(); });
    }
    GameBook& Book(const std::string& id = "rainy_street") { return *BooksService::Get().TryGetBook(id); }
    BookSaveData& Save() { return Book().Saves(); }
    // Saves an answer like the story does.
    void Answer(const std::string& block, const std::string& rem) {
        Save().SetCurrentProgress(block, true);
        Book().AddRemData(rem);
    }

    TestGame game;
};

TEST_F(GameBookTest, CompletedChaptersAndBooksCanBeRestarted) {
    Save().playerName.Set("Ann");
    Answer("showDialog12", "took the umbrella");
    Save().SetCurrentProgressPercent(1, false);
    Save().heroSavedDatas.Put("hero_main", {.ID = "hero_main", .HairIndex = 2});
    Save().RegisterPaidChoiceShown(0);
    Book().CompleteChapter();
    Save().RegisterPaidChoiceShown(1);
    EXPECT_EQ(Book().ChapterProgress(), 1);
    EXPECT_EQ(Save().CurrentProgress(), "start");
    EXPECT_EQ(Save().CurrentProgressPercent(), 0) << "the new chapter hasn't been started";
    EXPECT_TRUE(Book().HasRemData("took the umbrella"));

    Save().SaveHeroesAtChapterStart();
    Save().heroSavedDatas.Put("hero_main", {.ID = "hero_main", .HairIndex = 4});
    Answer("showDialog3", "went to the theatre");
    Book().RestartChapter();
    EXPECT_EQ(Book().ChapterProgress(), 1);
    EXPECT_EQ(Save().heroSavedDatas.Find("hero_main")->HairIndex, 2);
    EXPECT_FALSE(Book().HasRemData("went to the theatre"));
    EXPECT_TRUE(Book().HasRemData("took the umbrella")) << "it belongs to another chapter";
    game.RunFor(0.1);
    EXPECT_TRUE(Save().WasChapterRestarted(1));

    Book().CompleteChapter();
    Book().CompleteChapter();
    EXPECT_TRUE(Book().IsEndBookProgress());
    EXPECT_TRUE(Save().bookWasRead);
    Book().RestartChapter();
    EXPECT_EQ(Book().ChapterProgress(), 2) << "a finished book restarts its last chapter";

    Book().AddPaidChoice(0, "showDialog12", PaidChoiceKind::Dialog, "1");
    Book().RestartBook();
    EXPECT_EQ(Book().ChapterProgress(), 0);
    EXPECT_EQ(*Save().playerName, "");
    EXPECT_TRUE(Save().heroSavedDatas->empty());
    EXPECT_FALSE(Book().HasRemData("took the umbrella"));
    EXPECT_EQ(Save().restartTimes, 1);
    EXPECT_EQ(*Save().chapterTotalPaidDialods, (std::map{std::pair(0, 1)})) << "later chapters are counted anew";
    EXPECT_TRUE(Book().IsPaidChoiceBought(0, "showDialog12", PaidChoiceKind::Dialog, "1"));

    game.RunFor(1);
    game.Restart();
    game.Start();
    game.RunUntil([] { return BooksService::Get().IsLoaded(); });
    EXPECT_EQ(Save().restartTimes, 1);
    EXPECT_TRUE(Book().IsPaidChoiceBought(0, "showDialog12", PaidChoiceKind::Dialog, "1"));
}

TEST_F(GameBookTest, TooLargeChapterNumberCountsAsTheEnd) {
    Save().currentChapterProgress.Set(std::numeric_limits<int>::max());
    EXPECT_TRUE(Book().IsEndBookProgress());
    EXPECT_EQ(BookListHelper::FormatBookProgress(&Book()), "book_rainy_street_ch4_d-1");
}

TEST_F(GameBookTest, BoughtAnswerIsFoundAtNearbyPositions) {
    Book().AddPaidChoice(1, "showDialog20", PaidChoiceKind::Cloth, "2");
    Book().AddPaidChoice(1, "start", PaidChoiceKind::Cloth, "5");
    const auto isBought = [&](const std::string& block, PaidChoiceKind kind = PaidChoiceKind::Cloth,
                              const std::string& answer = "2") {
        return Book().IsPaidChoiceBought(1, block, kind, answer);
    };
    for (int position = 13; position < 28; ++position)
        EXPECT_EQ(isBought("showDialog" + std::to_string(position)), position >= 16 && position <= 25) << position;
    EXPECT_TRUE(isBought("start", PaidChoiceKind::Cloth, "5"));
    EXPECT_FALSE(isBought("showDialog20", PaidChoiceKind::Hair));
    Save().paidChoiseDatas.Put("1_showDialog40_7", {1, "showDialog40", "7"});
    EXPECT_TRUE(isBought("showDialog40", PaidChoiceKind::Dialog, "7")) << "older saves don't contain the kind";
}

TEST_F(GameBookTest, GoingBackForgetsOnlyLaterAnswers) {
    Answer("start", "first");
    Answer("showDialog5", "second");
    Answer("showDialog9", "third");
    RemPositionStore::RollBack(Book(), 0, 5);
    EXPECT_TRUE(Book().HasRemData("first"));
    EXPECT_FALSE(Book().HasRemData("second"));
    EXPECT_FALSE(Book().HasRemData("third"));

    Answer("showDialog5", "another");
    RemPositionStore::RollBack(Book(), 0, 5);
    EXPECT_FALSE(Book().HasRemData("another")) << "its position was free again";

    Answer("showDialog5", "old");
    BookPreviewModel(Book(), "test").RestartBook();
    Answer("showDialog5", "new");
    RemPositionStore::RollBack(Book(), 0, 5);
    EXPECT_FALSE(Book().HasRemData("new")) << "the restart has deleted the positions, too";

    Answer("showDialog5", "old");
    Save().remDatas.Clear();  // the player has restarted the book on another device
    Answer("showDialog5", "newer");
    RemPositionStore::RollBack(Book(), 0, 5);
    EXPECT_FALSE(Book().HasRemData("newer"));
}

TEST_F(GameBookTest, ChapterIsUnlockedWithOneTicket) {
    EXPECT_EQ(Save().lastPaidChapterIndex, 1) << "the first chapter is free";
    Save().currentChapterProgress.Set(1);
    UserData::Get().currencyData.AddTickets(1);
    const BookPreviewModel model(Book(), "test");
    EXPECT_EQ(model.ButtonState(), PlayButtonState::PayAndPlay);
    EXPECT_TRUE(model.TryPayForChapter());
    EXPECT_EQ(UserData::Get().currencyData.ticketsAmount, 0);
    EXPECT_EQ(model.ButtonState(), PlayButtonState::Play);
    Book().AdvanceLastPaidChapter();
    EXPECT_EQ(Save().lastPaidChapterIndex, 2) << "the next chapter stays locked";

    Save().currentChapterProgress.Set(2);
    EXPECT_EQ(model.ButtonState(), PlayButtonState::PlayForAd);
    EXPECT_FALSE(model.TryPayForChapter());
    Save().currentChapterProgress.Set(3);
    EXPECT_EQ(model.ButtonState(), PlayButtonState::Restart);
    EXPECT_EQ(BookPreviewModel(Book("harbour_lights"), "test").ButtonState(), PlayButtonState::ComingSoon);
}

TEST_F(GameBookTest, LabelsDescribeTheBook) {
    const auto labels = [this](const char* id) {
        std::string all;
        for (const BookLabel& label : GetBookLabels(Book(id))) all += label.text + "; ";
        return all;
    };
    auto& record = Book("salt_and_smoke").record;
    record.extra = {"with music", "Signed by Otto"};
    record.isFinished = false;
    record.chaptersData.resize(1);
    EXPECT_EQ(labels("salt_and_smoke"), "Chapter 1 of 1 so far; Romance; Drama; With music; Signed by Otto; ");
    EXPECT_EQ(labels("fantasy_winter_court"), "Chapter 1 of 1; Fairy tale; Romance; Fantasy; Complete; With music; ");
    EXPECT_EQ(BookListHelper::GenreLine(Book("fantasy_winter_court")), "Fairy tale");
    EXPECT_EQ(BookListHelper::GenreLine(Book("rainy_street")), "Romance • Mystery");
}

TEST(PlayButton, StateFollowsThePriorities) {
    using enum PlayButtonState;
    struct Case {
        bool keyFree, inPass, open;
        int tickets;
        PlayButtonState state;
    };
    for (const Case& c :
         {Case{true, true, true, 5, KeyFree}, Case{false, true, false, 0, Play}, Case{false, false, true, 0, Play},
          Case{false, false, false, 0, PlayForAd}, Case{false, false, false, 1, PayAndPlay}})
        EXPECT_EQ(ChoosePlayButton(c.keyFree, c.inPass, c.open, c.tickets), c.state);
}

}  // namespace
}  // namespace Quenvel
