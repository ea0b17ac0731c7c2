#include "tests/story/chapter/reader.h"

namespace Quenvel {
namespace {

TEST(ReadingTest, EveryPathOfEveryChapterCanBeReadToItsEnd) {
    StoryGame game;
    UserData::Get().currencyData.AddDiamonds(100000);
    const BookList books = GameServices::Get<BooksService>()->Catalog().allBooks;
    for (GameBook* const book : books)
        for (int chapter = 0; chapter < book->ChapterCount(); ++chapter) {
            SCOPED_TRACE(fmt::format("{} {}", book->Id(), chapter));
            fmt::print(stderr, "{} {} {}\n", book->Id(), chapter, clock() / 1000000);
            Reader reader(game);
            if (std::getenv("ONLY") && book->Id() + std::to_string(chapter) != std::getenv("ONLY")) continue;
            do {
                reader.choseSomethingNew = false;
                reader.Open(book->Id(), chapter);
                const bool done = reader.ReadOn();
                if (!done) game.Picture("stuck");
                ASSERT_TRUE(done) << book->Saves().CurrentProgress();
            } while (reader.choseSomethingNew);
            EXPECT_EQ(book->ChapterProgress(), chapter + 1);
        }
}

}  // namespace
}  // namespace Quenvel
