#include "tests/story/chapter/reader.h"

namespace Quenvel {
namespace {

TEST(ReadingTest, EveryPathOfEveryChapterCanBeReadToItsEnd) {
    StoryGame game(0.1f);
    UserData::Get().currencyData.AddDiamonds(100000);
    const BookList books = GameServices::Get<BooksService>()->Catalog().allBooks;
    for (GameBook* const book : books)
        for (int chapter = 0; chapter < book->ChapterCount(); ++chapter) {
            SCOPED_TRACE(fmt::format("{} {}", book->Id(), chapter));
            Reader reader(game);
            do {
                reader.choseSomethingNew = false;
                reader.Open(book->Id(), chapter);
                ASSERT_TRUE(reader.ReadOn()) << book->Saves().CurrentProgress();
            } while (reader.choseSomethingNew);
            EXPECT_EQ(book->ChapterProgress(), chapter + 1);
        }
}

}  // namespace
}  // namespace Quenvel
