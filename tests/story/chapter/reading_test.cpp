#include <gmock/gmock.h>

#include "core/scenes/scenes_service.h"
#include "tests/story/chapter/reader.h"
#include "ui/sound/sound_manager.h"
#include "userdata/sections/challenges_data.h"
#include "userdata/sections/currency_data.h"

namespace Quenvel {
namespace {

using testing::AllOf, testing::IsEmpty, testing::IsSubsetOf, testing::Not;

// All chapters, by the names of their folders, such as rainy_street_chapter_0.
class EveryChapterTest : public testing::TestWithParam<std::string> {
  public:
    static std::vector<std::string> Names() {
        std::vector<std::string> names;
        for (const auto& folder : std::filesystem::directory_iterator(GameProcess::ResourceFolder() / "content/books"))
            if (folder.path().filename().string().find("_chapter_") != std::string::npos)
                names.push_back(folder.path().filename());
        std::ranges::sort(names);
        return names;
    }
};

TEST_P(EveryChapterTest, CanBeReadToTheEndOnEveryPath) {
    StoryGame game(0.1f);
    UserData::Get().currencyData.AddDiamonds(100000);
    const std::size_t middle = GetParam().find("_chapter_");
    const int chapter = std::stoi(GetParam().substr(middle + 9));
    GameBook& book = StoryGame::Book(GetParam().substr(0, middle));
    Reader reader(game);
    do {
        reader.choseSomethingNew = false;
        reader.Open(book.Id(), chapter);
        ASSERT_TRUE(reader.ReadOn()) << book.Saves().CurrentProgress();
    } while (reader.choseSomethingNew);
    EXPECT_EQ(book.ChapterProgress(), chapter + 1);
}

INSTANTIATE_TEST_SUITE_P(All, EveryChapterTest, testing::ValuesIn(EveryChapterTest::Names()),
                         [](const auto& tested) { return tested.param; });

// Whether `names` contains `expected` in this order, possibly with other names in between.
bool HasInOrder(const std::vector<std::string>& names, const std::vector<std::string>& expected) {
    auto next = expected.begin();
    for (const std::string& name : names)
        if (next != expected.end() && name == *next) ++next;
    return next == expected.end();
}

TEST(ReadingTest, PaidAnswersAreChargedRememberedAndReported) {
    StoryGame game(0.1f);
    CurrencyData& currency = UserData::Get().currencyData;
    currency.AddDiamonds(100);
    const int before = currency.diamondsAmount;
    GameBook& book = StoryGame::Book("rainy_street");
    Reader reader(game);
    reader.Open("rainy_street", 0);
    ASSERT_TRUE(reader.ReadOn());
    reader.Open("rainy_street", 0);  // takes the other answers
    ASSERT_TRUE(reader.ReadOn());

    EXPECT_LT(currency.diamondsAmount, before);
    const int rewards = 2 * 2;  // for finishing the chapter twice
    EXPECT_EQ(currency.diamondsSpentAmount, before + rewards - currency.diamondsAmount);
    EXPECT_FALSE(book.Saves().remDatas->empty());
    EXPECT_EQ(book.ChapterProgress(), 1);
    EXPECT_EQ(book.Saves().CurrentProgress(), "start");
    EXPECT_FALSE(book.Saves().playerName->empty());
    EXPECT_TRUE(game.RunUntil([&] {
        return HasInOrder(game.EventNames(), {"chapter_opened", "lua_started", "choices_selected_2", "chapter_ended",
                                              "chapter_finished", "chapter_closed_2"});
    })) << fmt::format("{}", fmt::join(game.EventNames(), " "));
}

// The player chooses the point of view once. The main hero keeps her name and look.
TEST(ReadingTest, PointOfViewStaysForTheWholeBook) {
    StoryGame game(0.1f);
    GameBook& book = StoryGame::Book("two_letters");
    Reader reader(game);
    reader.Open(book.Id(), 0);
    ASSERT_TRUE(reader.ReadOn("whoseEvening"));
    for (int taps = 0; taps < 20 && !game.Find("1"); ++taps) reader.Tap();
    game.Tap("1");
    ASSERT_TRUE(game.RunUntil([&book] { return book.Saves().CurrentProgress() == "showDialog1"; }, 10));
    for (int chapter = 0; chapter < 3; ++chapter) {
        SCOPED_TRACE(chapter);
        ASSERT_TRUE(reader.ReadOn("showDialog3"));
        EXPECT_EQ(book.CurrentChapter()->LoadedScriptName(), fmt::format("two_letters_chapter_{}_second", chapter));
        ASSERT_TRUE(reader.ReadOn());
        EXPECT_EQ(book.ChapterProgress(), chapter + 1);
        if (chapter < 2) reader.Continue(book.Id());
    }
}

// Leaves and returns in every block. The player must see the same line, choice or chat again.
void ReturnToEveryBlock(const std::string& book, int chapter) {
    SCOPED_TRACE(book);
    StoryGame game(0.1f);
    UserData::Get().currencyData.AddDiamonds(1000);
    // Removes the countdown of new players' challenges, which would change the texts.
    UserData::Get().newChallengesData.tutorChallangesStarted.Set(true);
    UserData::Get().newChallengesData.tutorChallangesFinished.Set(true);
    Reader reader(game);
    reader.Open(book, chapter);
    std::string lastBlock;
    for (int blocks = 0; StoryGame::Book(book).ChapterProgress() == chapter; ++blocks) {
        game.RunFor(3);
        if (StoryGame::Book(book).ChapterProgress() != chapter) break;
        const std::string block = StoryGame::Book(book).Saves().CurrentProgress();
        if (GameController::Find() && block != lastBlock) {
            SCOPED_TRACE(block);
            lastBlock = block;
            const std::vector<std::string> before = game.Texts();
            const int diamonds = UserData::Get().currencyData.diamondsAmount;
            const auto isRaining = [] { return SoundManager::Get().IsPlaying("city_rain"); };
            const bool wasRaining = isRaining();
            if (blocks % 10 == 0) {
                game.Restart();
                game.Begin();  // the game continues the chapter by itself
                ASSERT_TRUE(game.RunUntil([] { return GameController::Find() != nullptr; }));
            } else {
                GameController::Get().ExitChapter(true);
                ASSERT_TRUE(game.RunUntil(ScenesService::IsMenuSceneActive));
                reader.Continue(book);
            }
            game.RunFor(3);
            // Badges and offers that were visible only for a moment may be missing.
            EXPECT_THAT(game.Texts(), AllOf(Not(IsEmpty()), IsSubsetOf(before)));
            EXPECT_EQ(UserData::Get().currencyData.diamondsAmount, diamonds);
            EXPECT_EQ(isRaining(), wasRaining);
        }
        if (GameController::Find()) reader.Tap();
    }
    EXPECT_TRUE(reader.ReadOn());
    EXPECT_EQ(StoryGame::Book(book).ChapterProgress(), chapter + 1);
}

TEST(ReadingTest, RepeatedTapsOpenOneChapter) {
    StoryGame game(0.1f);
    Reader reader(game);
    for (int taps = 0; taps < 3; ++taps) {
        GameBook& book = StoryGame::Book("rainy_street");
        BooksService::Get().SetSelectedBook(&book);
        BooksService::Get().LoadBookCurrentChapter(book, "test", "open");
        game->engine.loop.Step(0.01);
    }
    EXPECT_TRUE(game.RunUntil([] { return GameController::Find() != nullptr; }));
    EXPECT_TRUE(reader.ReadOn("showDialog3"));
}

TEST(ReadingTest, ReturnsToEveryBlockOfRainyStreet) { ReturnToEveryBlock("rainy_street", 2); }
TEST(ReadingTest, ReturnsToEveryBlockOfTwoLetters) { ReturnToEveryBlock("two_letters", 0); }
TEST(ReadingTest, ReturnsToEveryBlockOfNightTrain) { ReturnToEveryBlock("night_train", 1); }

}  // namespace
}  // namespace Quenvel
