#include <sys/resource.h>

#include <csignal>

#include "books/chapters/chapter_backgrounds.h"
#include "tests/content/content_test.h"

namespace Quenvel {
namespace {

class PackerTest : public ContentTest {
  protected:
    PackerTest() {
        Write("books/catalogue/bundle.json", R"({"Books": {"NewBooks": [{"ID": "night",
            "ChaptersData": [{"Name": "One", "BundleName": "night_chapter_0"}]}]}})");
        Write("books/night_preview/bundle.json", R"({"BookImage": {"BookID": "night", "Sprite": "night"}})");
        Write("books/night_preview/night.svg", "<svg/>");
        Write("books/night_chapter_0/bundle.json", R"({"BookChapter": {"Lua": "night_0", "HeroBundles":
            [{"Ids": ["MAINHERO"], "BundleName": "ida"}], "BackgroundBundle": "places"}})");
        Write("books/night_chapter_0/night_0.lua", "function start() end");
        Write("books/ida/bundle.json", R"({"ChapterHero": {"ID": "ida", "Names": ["MAINHERO"],
            "Bodies": [{"Item": "body", "Emotions": ["body_default"]}], "Clothes": [{"Item": "coat hat"}]}})");
        for (const char* const name : {"body", "body_default", "coat", "hat"})
            Write(fmt::format("books/ida/{}.svg", name), "<svg/>");
        Write("books/places/bundle.json",
              R"({"ChapterBackgrounds": {"Backgrounds": ["ida/hat"], "PresetName": ["warm-dark-inside"]}})");
        Write("audio/rain.ogg", "sound");
        Write("featured/night.svg", "<svg/>");
    }
};

TEST_F(PackerTest, EqualSourcesGiveEqualFiles) {
    EXPECT_EQ(Pack(server), "");
    EXPECT_EQ(Pack(folder / "again"), "");
    int files = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(server)) {
        if (!entry.is_regular_file()) continue;
        ++files;
        const std::filesystem::path place = std::filesystem::relative(entry.path(), server);
        EXPECT_EQ(ReadFile(entry.path()), ReadFile(folder / "again" / place)) << place;
    }
    EXPECT_EQ(files, 13);
    // A picture from another bundle is copied into this one, and the record refers to the copy.
    UseServer(FileUrl(server));
    const AssetBundlePtr opened = Await(AssetBundleStorage::Get().Load("places", "sample1"));
    EXPECT_EQ(opened->Load<ChapterBackgrounds>()->backgrounds.at(0)->Name(), "hat");
}

TEST_F(PackerTest, WarnsOfBookThatIsNotInAnyRow) {
    Write("config/remote_defaults.json", R"({"MenuGenresData": {"romance": {"BookIds": ["day"]}}})");
    EXPECT_EQ(Pack(server), "Warning: night isn't in the row of any genre (MenuGenresData)\n");
}

TEST_F(PackerTest, WarnsOfTranslationThatIsNeverShown) {
    Write("books/night_chapter_0/bundle.json",
          R"({"BookChapter": {"Lua": "night_0", "LocalizedLuas": [{"key": "es", "lua": "night_0"}]}})");
    EXPECT_EQ(Pack(server),
              "Warning: night_chapter_0 isn't shown in \"es\", which is missing in Locales in the catalogue\n");
}

TEST_F(PackerTest, ReportsErrorsInTheSources) {
    struct Case {
        std::string file, text, message;
    };
    const std::string chapter = "books/night_chapter_0/bundle.json";
    const std::string hero = "books/ida/bundle.json", catalog = "books/catalogue/bundle.json";
    const std::vector<Case> cases{
        {"books/Night/bundle.json", "{}", "Night: names may contain only a-z, 0-9, _ and -"},
        {"audio/ida.ogg", "", "ida: there are two bundles with this name"},
        {"books/ida/scarf.svg", "", "ida: no record refers to the file scarf.svg"},
        {"books/ida/bundle.json", "{", "ida: "},
        {"books/places/bundle.json", R"({"Places": {}})", "places: there are no records of type Places"},
        {"books/places/bundle.json", R"({"ChapterBackgrounds": {"Backgrounds": ["roof"]}})",
         "places: backgrounds[0]: there is no file roof"},
        {"books/places/bundle.json", R"({"ChapterBackgrounds": {"Backgrounds": ["ida/hat"]}})",
         "places: PresetName must have an entry for each background: there are 0 for 1"},
        {"books/places/bundle.json", R"({"ChapterBackgrounds": {"Backgrounds": ["ida/hat"], "PresetName": ["warm"]}})",
         "places: there is no preset warm"},
        {chapter, R"({"BookChapter": {"Lua": "night_0", "BackgroundBundle": "ida"}})",
         "night_chapter_0: the bundle ida has no ChapterBackgrounds"},
        {chapter, R"({"BookChapter": {"Lua": "night_0", "HeroBundles": [{"Ids": ["Ida"], "BundleName": "ida"}]}})",
         "night_chapter_0: ida has the Names MAINHERO, but its Ids are Ida"},
        {chapter, R"({"BookChapter": {"Lua": "night_0", "HeroBundles": [{"Ids": ["Leo"], "BundleName": "leo"}]}})",
         "night_chapter_0: there is no bundle leo"},
        {hero, R"({"ChapterHero": {"ID": "ida", "Names": ["Ida"], "Bodies": [{"Item": "body", "Emotions": []}],
            "Clothes": [{"Item": "body_default coat hat"}]}})",
         "ida: the body body has no default expression"},
        {chapter, R"({"BookChapter": {"Lua": "night_0", "Index": 1}})",
         "catalogue: night_chapter_0 has the Index 1 instead of 0"},
        {catalog, R"({"Books": {"NewBooks": [{"ID": "day"}]}})", "catalogue: there is no bundle day_preview"},
        {catalog, R"({"Books": {"NewBooks": [{"ID": "night"}, {"ID": "night"}]}})",
         "catalogue: there are two books with the ID night"},
        {catalog, R"({"Books": {"NewBooks": [{"ID": "night", "Genre": ["Romance"]}]}})",
         "catalogue: there is no member NewBooks[0].Genre"},
        {"chats/ann/ann_1.json", R"({"main": {"100": {"type": 2 "chat_type": 1}}})", "ann_1.json: "},
    };
    for (const Case& test : cases) {
        const std::filesystem::path file = folder / "sources" / test.file;
        const std::optional<std::string> before = ReadFile(file);
        WriteFile(file, test.text);
        const std::string message = Pack(server);
        EXPECT_THAT(message, testing::StartsWith(test.message)) << test.file;
        EXPECT_EQ(std::ranges::count(message, '\n'), 1);
        if (before)
            WriteFile(file, *before);
        else
            std::filesystem::remove_all(test.file == "books/Night/bundle.json" ? file.parent_path() : file);
    }
    EXPECT_EQ(Pack(server), "");
}

// Small files reach the disk only when they are closed.
TEST_F(PackerTest, ReportsFileThatCannotBeWrittenCompletely) {
    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    const rlimit small{100, usual.rlim_max};  // bytes per file
    const auto handler = signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &small);
    const std::string message = Pack(server);
    setrlimit(RLIMIT_FSIZE, &usual);
    signal(SIGXFSZ, handler);
    EXPECT_THAT(message, testing::HasSubstr(server.string()));
}

TEST_F(ContentTest, PackerWarnsOfBookWithoutCover) {
    Write("books/catalogue/bundle.json", R"({"Books": {"NewBooks": [{"ID": "night"}, {"ID": "day"}]}})");
    for (const std::string book : {"night", "day"}) {
        Write("books/" + book + "_preview/bundle.json",
              fmt::format(R"({{"BookImage": {{"BookID": "{}", "Sprite": "preview"}}}})", book));
        Write("books/" + book + "_preview/preview.svg", "<svg/>");
    }
    Write("books/book_images/bundle.json", R"({"BookImages": {"Images": [{"BookID": "day", "Sprite": "day"}]}})");
    Write("books/book_images/day.svg", "<svg/>");
    EXPECT_THAT(Pack(server), testing::HasSubstr("night has no cover"));
}

}  // namespace
}  // namespace Quenvel
