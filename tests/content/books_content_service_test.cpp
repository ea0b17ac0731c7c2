#include "content/books_content_service.h"

#include "content/book_cover_sprite.h"
#include "core/game_manager.h"
#include "core/scenes/scenes_service.h"
#include "tests/content/content_test.h"
#include "ui/localization/localization.h"
#include "userdata/local_settings.h"

namespace Quenvel {
namespace {

// Records what the player would see.
struct SeenWindows : ContentWindows {
    explicit SeenWindows(std::vector<std::string>& seen) : seen(seen) {}
    void OpenLoading(const std::string& place) override { seen.push_back("loading " + place); }
    void SetBackground(const PicturePtr&) override {}
    void SetBook(const std::string& bookId) override { seen.push_back("book " + bookId); }
    void SetProgress(float) override {}
    void CloseLoading() override { seen.push_back("closed"); }
    void ShowError(std::function<void()> onConfirm) override {
        seen.push_back("error");
        confirm = std::move(onConfirm);
    }
    std::vector<std::string>& seen;
    std::function<void()> confirm;
};

// A web server with one book of two chapters.
class BooksContentServiceTest : public ContentTest {
  protected:
    BooksContentServiceTest() {
        Write("books/catalogue/bundle.json", R"({"Books": {"NewBooks": [{"ID": "night", "Name": "Night",
            "ChaptersData": [{"BundleName": "night_chapter_0"}, {"BundleName": "night_chapter_1"}]}]}})");
        WriteCover("night_preview");
        WriteCover("night_preview_es", "green");
        Write("books/book_images/bundle.json",
              R"({"BookImages": {"Images": [{"BookID": "night", "Sprite": "night_preview/cover"}]}})");
        for (const std::string name : {"night_chapter_0", "night_chapter_1"}) {
            Write("books/" + name + "/bundle.json", R"({"BookChapter": {"Index": )" + name.substr(name.size() - 1) +
                                                        R"(, "Lua": "script", "HeroBundles": [
                {"Ids": ["MAINHERO"], "BundleName": "heroine"}, {"Ids": ["Ida"], "BundleName": "ida"}]}})");
            Write("books/" + name + "/script.lua", "function start() end");
        }
        Write("books/heroine/bundle.json", R"({"ChapterHero": {"ID": "heroine", "Names": ["MAINHERO"]}})");
        Write("books/ida/bundle.json", R"({"ChapterHero": {"ID": "ida", "Names": ["Ida"]}})");
        EXPECT_EQ(Pack(server), "");
        UseServer(web.Address());
        scenes.RegisterScene(ScenesService::menuScene, [] { return std::make_unique<SceneObject>("menu"); });
        auto seenWindows = std::make_unique<SeenWindows>(seen);
        windows = seenWindows.get();
        content.windows = std::move(seenWindows);
        Await(content.EnsureStarted());
    }

    void LoadBooks() {
        content.LoadBooksFromBundle(
            {.place = "Books"}, [this](const auto& loaded) { books = loaded; }, [this] { seen.push_back("retry"); });
    }
    void LoadChapter(const std::string& bundle, bool isBookNew = false) {
        content.chapterAssetsLoader.LoadChapter(
            {.bookId = "night", .bundleName = bundle, .place = "Books", .isBookNew = isBookNew},
            [this, bundle](const std::shared_ptr<BookChapter>& chapter) {
                seen.push_back(bundle + " " + chapter->lua->name);
            });
    }
    bool RunUntilSeen(const std::string& what) {
        return RunUntil([&] { return std::ranges::find(seen, what) != seen.end(); });
    }
    void Damage(const std::string& bundle) { std::ofstream(server / "sample1" / bundle, std::ios::app) << "more"; }

    FolderServer web{server};
    Scene scene;
    ScenesService& scenes = GameServices::Add<ScenesService>();
    BooksContentService& content = GameServices::Add<BooksContentService>();
    SeenWindows* windows;
    std::vector<std::string> seen;
    std::shared_ptr<Books> books;
};

TEST_F(BooksContentServiceTest, CatalogIsLoadedWithItsCovers) {
    LoadBooks();
    std::shared_ptr<Books> joined;
    content.AwaitBooks([&joined](const auto& loaded) { joined = loaded; }, "Books");
    ASSERT_TRUE(RunUntil([this] { return books != nullptr; }));
    EXPECT_EQ(joined, books);
    ASSERT_TRUE(books->newBooks.at(0).menuImage) << "half a second was too short";
    EXPECT_EQ(books->newBooks.at(0).menuImage->Name(), "cover");
    EXPECT_FALSE(content.IsLoading());
    EXPECT_THAT(seen, testing::ElementsAre("loading Books", "closed"));
}

TEST_F(BooksContentServiceTest, BookThatIsPublishedLaterHasItsCover) {
    LoadBooks();
    ASSERT_TRUE(RunUntil([this] { return books != nullptr; }));
    WriteCover("day_preview");
    Write("books/catalogue/bundle.json", R"({"Books": {"NewBooks": [{"ID": "night"}, {"ID": "day"}]}})");
    Write("books/book_images/bundle.json", R"({"BookImages": {"Images": [
        {"BookID": "night", "Sprite": "night_preview/cover"}, {"BookID": "day", "Sprite": "night_preview/cover"}]}})");
    EXPECT_EQ(Pack(server), "");
    books.reset();
    LoadBooks();
    ASSERT_TRUE(RunUntil([this] { return books != nullptr; }));
    EXPECT_TRUE(books->newBooks.at(1).menuImage);
}

TEST_F(BooksContentServiceTest, MissingCoversDoNotDelayTheCatalog) {
    web.Silence("sample1/book_images.manifest");
    LoadBooks();
    ASSERT_TRUE(RunUntil([this] { return books != nullptr; }));
    EXPECT_FALSE(books->newBooks.at(0).menuImage);
}

TEST_F(BooksContentServiceTest, CoverThatIsPublishedLateIsStillLoaded) {
    std::filesystem::rename(server / "sample1/night_preview.manifest", server / "late");
    LatePicture cover;
    BookCoverSprite preview("night", {}, cover);
    struct : Owner {
    } screen;
    preview.RequestSprite(&screen, [](const PicturePtr&) {});
    ASSERT_TRUE(RunUntil([this] { return web.Requests("sample1/night_preview.manifest") == 2; }));
    EXPECT_FALSE(preview.CurrentSprite());
    std::filesystem::rename(server / "late", server / "sample1/night_preview.manifest");
    EXPECT_TRUE(RunUntil([&preview] { return preview.CurrentSprite() != nullptr; }));
}

TEST_F(BooksContentServiceTest, DamagedCatalogShowsAnErrorAndCanBeRetried) {
    const std::string good = *ReadFile(server / "sample1/catalogue");
    Damage("catalogue");
    LoadBooks();
    ASSERT_TRUE(RunUntilSeen("error"));
    EXPECT_THAT(seen, testing::ElementsAre("loading Books", "closed", "error"));
    EXPECT_FALSE(content.IsLoading());
    WriteFile(server / "sample1/catalogue", good);
    windows->confirm();
    EXPECT_EQ(seen.back(), "retry");
    LoadBooks();
    EXPECT_TRUE(RunUntil([this] { return books != nullptr; }));
}

TEST_F(BooksContentServiceTest, NewBookOpensBeforeAllHeroesAreLoaded) {
    web.Silence("sample1/ida.manifest");
    LoadChapter("night_chapter_0", true);
    ASSERT_TRUE(RunUntilSeen("night_chapter_0 script"));
    EXPECT_TRUE(content.chapterAssetsLoader.IsLoading());
    EXPECT_TRUE(AssetBundleStorage::Get().Find("heroine"));

    // The home button cancels the load, and nothing follows.
    windows->HomePressed.Raise();
    EXPECT_FALSE(content.chapterAssetsLoader.IsLoading());
    EXPECT_THAT(seen, testing::ElementsAre("loading Books", "book night", "night_chapter_0 script", "closed"));
}

TEST_F(BooksContentServiceTest, ChapterThatIsBeingPreloadedIsNotLoadedTwice) {
    bool isComplete = false;
    content.chapterAssetsLoader.ChapterAssetsLoaded.Connect([&isComplete] { isComplete = true; });
    content.chapterAssetsLoader.PreloadNextChapter("night_chapter_1");
    EXPECT_FALSE(content.chapterAssetsLoader.IsLoading());
    LoadChapter("night_chapter_0");
    LoadChapter("night_chapter_1");
    ASSERT_TRUE(RunUntil([&isComplete] { return isComplete; }));
    loop.Step(0.02);
    EXPECT_THAT(seen, testing::ElementsAre("loading Books", "book night", "book night", "night_chapter_1 script"));
    EXPECT_EQ(web.Requests("sample1/night_chapter_1"), 1);
    EXPECT_TRUE(AssetBundleStorage::Get().Find("ida"));
}

// Neither a stalled preload nor a cancelled load may block a later one.
TEST_F(BooksContentServiceTest, StalledChapterDoesNotBlockOthers) {
    web.Silence("sample1/ida");
    content.chapterAssetsLoader.PreloadNextChapter("night_chapter_1");
    ASSERT_TRUE(RunUntil([this] { return web.Requests("sample1/ida") == 1; }));
    LoadChapter("night_chapter_0");
    ASSERT_TRUE(RunUntil([this] { return web.Requests("sample1/ida") == 2; }));
    Task<bool> waiting = content.chapterAssetsLoader.WaitUntilLoaded();
    windows->HomePressed.Raise();
    EXPECT_FALSE(Await(std::move(waiting)));
    web.Answer("sample1/ida");
    LoadChapter("night_chapter_1");
    EXPECT_TRUE(RunUntilSeen("night_chapter_1 script"));
    EXPECT_TRUE(Await(content.chapterAssetsLoader.WaitUntilLoaded()));
}

TEST_F(BooksContentServiceTest, BackgroundLoadFailsSilently) {
    Damage("catalogue");
    content.LoadBooksFromBundle({.place = "start", .showLoading = false}, {}, [this] { seen.push_back("retry"); });
    ASSERT_TRUE(RunUntil([this] { return !content.IsLoading(); }));
    EXPECT_THAT(seen, testing::IsEmpty());
    EXPECT_TRUE(LocalSettings::ThisRun().loadBooksBundleFailed) << "new players get more time for the next attempt";
}

TEST_F(BooksContentServiceTest, FailedChapterReturnsToTheMenu) {
    Damage("ida");
    LoadChapter("night_chapter_0");
    ASSERT_TRUE(RunUntilSeen("error"));
    EXPECT_FALSE(content.chapterAssetsLoader.IsLoading());
    EXPECT_FALSE(AssetBundleStorage::Get().Find("night_chapter_0"));
    windows->confirm();
    EXPECT_EQ(seen.back(), "closed");
    EXPECT_TRUE(RunUntil([] { return ScenesService::IsMenuSceneActive(); }));
}

TEST_F(BooksContentServiceTest, PreviewIsLoadedOncePerLanguage) {
    LatePicture cover;
    BookCoverSprite preview("night", {{"es", "night_preview_es"}}, cover);
    struct : Owner {
    } screen;
    std::vector<std::string> shown;
    const auto show = [&shown](const PicturePtr& picture) { shown.push_back(picture->Name()); };
    cover.Set(LoadPicture("menu"));
    preview.RequestSprite(&screen, show);
    EXPECT_THAT(shown, testing::ElementsAre("menu"));
    ASSERT_TRUE(RunUntil([&shown] { return shown.size() == 2; }));
    const PicturePtr english = preview.CurrentSprite();
    preview.RequestSprite(&screen, show);
    EXPECT_EQ(shown.size(), 3u);
    EXPECT_EQ(web.Requests("sample1/night_preview"), 1);

    Localization::SetLanguage("es");
    ASSERT_TRUE(RunUntil([&] { return preview.CurrentSprite() != english; }));
    EXPECT_EQ(web.Requests("sample1/night_preview_es"), 1);
    EXPECT_EQ(shown.size(), 5u);
}

}  // namespace
}  // namespace Quenvel
