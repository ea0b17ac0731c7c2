#include <lua.hpp>

#include "books/chapters/chapter_backgrounds.h"
#include "content/books_content_service.h"
#include "content/content_address.h"
#include "content/downloads.h"
#include "engine/storage/files.h"
#include "engine/text/strings.h"
#include "library/early_access_book_check.h"
#include "source_folder.h"
#include "story/customization/chapter_item.h"
#include "tests/content/content_test.h"

// Checks the books that ship with the game.
namespace Quenvel {
namespace {

// Runs every block of a chapter and lists the content that its commands use, as "kind name", or as "kind hero name" for
// faces, clothes and accessories.
constexpr const char* lister = R"lua(
local text, list = ...
local arguments = {
    ShowBackground = "place", StartMusic = "sound", StartAmbient = "sound", PlayMusicOnce = "sound",
    ChangePov = "hero", GiveLovePoints = "hero", StartChatDialog = "hero hero", ShowHero = "hero face",
    ShowDialog = "- hero face", ShowDialogTime = "- hero face", HeroClothChange = "hero clothes",
    HeroLayerChange = "hero - extra", HeroClothBranch = "hero clothes:name", ShowLoverPath = "hero:hero",
    ShowItemSelection = "thing:id", ShowItemSelectionWithDesc = "thing:name",
    SendHeroPhoto = "hero place face", SendItemPhoto = "hero place thing",
}
local function command(name, ...)
    local given, hero, place = { ... }, "", 0
    for kind, key in (arguments[name] or ""):gmatch("([%a-]+):?(%a*)") do
        place = place + 1
        local value = given[place]
        if kind == "hero" and key == "" then hero = value end
        for _, entry in ipairs(key == "" and { value } or value) do
            local found = key == "" and entry or entry[key]
            local isWorn = kind == "face" or kind == "clothes" or kind == "extra"
            if kind ~= "-" and found ~= "" then list(kind, isWorn and hero .. " " .. found or found) end
        end
    end
end
local blocks = {}
local library = { string = string, table = table, math = math, ipairs = ipairs, pairs = pairs, await = function() end,
    dialogs = setmetatable({}, { __index = function(_, name) return function(...) command(name, ...) end end }) }
assert(load(text, "=chapter", "t", setmetatable({}, {
    __index = function(_, name) return library[name] or function() end end,
    __newindex = function(_, _, block) blocks[#blocks + 1] = block end })))()
for _, block in ipairs(blocks) do block() end
)lua";

std::set<std::string> NamesIn(const TextAsset& script) {
    const std::unique_ptr<lua_State, decltype(&lua_close)> lua{luaL_newstate(), lua_close};
    luaL_openlibs(lua.get());
    std::set<std::string> names;
    EXPECT_EQ(luaL_loadstring(lua.get(), lister), LUA_OK);
    lua_pushlstring(lua.get(), script.text.data(), script.text.size());
    lua_pushlightuserdata(lua.get(), &names);
    const lua_CFunction list = [](lua_State* from) {
        auto& all = *static_cast<std::set<std::string>*>(lua_touserdata(from, lua_upvalueindex(1)));
        all.insert(fmt::format("{} {}", luaL_checkstring(from, 1), luaL_checkstring(from, 2)));
        return 0;
    };
    lua_pushcclosure(lua.get(), list, 1);
    if (lua_pcall(lua.get(), 2, 0, 0) != LUA_OK) ADD_FAILURE() << script.name << ": " << lua_tostring(lua.get(), -1);
    return names;
}

class LibraryTest : public ContentTest {
  protected:
    LibraryTest() { UseServer(FileUrl(BuildFolder() / "content_server")); }

    template <class Translation>
    static bool Has(const std::vector<Translation>& translations, const std::string& language) {
        return std::ranges::find(translations, language, &Translation::key) != translations.end();
    }
    template <class T>
    std::shared_ptr<T> Load(const std::string& bundle) {
        const AssetBundlePtr opened = Await(AssetBundleStorage::Get().Load(bundle, ContentFolder()));
        std::shared_ptr<T> record = opened ? opened->Load<T>() : nullptr;
        EXPECT_TRUE(record) << bundle;
        return record;
    }

    // Returns everything that the chapter's scripts may use. Items without a translation don't count in other
    // languages.
    std::set<std::string> NamesFor(const BookChapter& chapter, const std::string& language) {
        std::set<std::string> names;
        for (const HeroInfo& info : chapter.heroBundles) {
            const std::shared_ptr<ChapterHero> hero = Load<ChapterHero>(info.bundleName);
            for (const std::string& key : hero->names) {
                names.insert("hero " + key);
                for (const PicturePtr& face : hero->bodies.at(0).emotions)
                    names.insert(fmt::format("face {} {}", key, face->Name().substr(face->Name().rfind('_') + 1)));
                for (const ChapterHeroClothes& clothes : hero->clothes)
                    names.insert(fmt::format("clothes {} {}", key, clothes.Name()));
                for (const ChapterHeroExtraItem& extra : hero->extraItems)
                    names.insert(fmt::format("extra {} {}", key, extra.Name()));
            }
        }
        for (const PicturePtr& place : Load<ChapterBackgrounds>(chapter.backgroundBundle)->backgrounds)
            names.insert("place " + place->Name());
        if (!chapter.chapterItemsBundle.empty())
            for (const ChapterItem& thing : Load<ChapterItems>(chapter.chapterItemsBundle)->items)
                if (language == "en" || Has(thing.localizedNames, language)) names.insert("thing " + thing.id);
        for (const auto& sound : std::filesystem::directory_iterator(BuildFolder() / "content_server/audio"))
            names.insert("sound " + sound.path().stem().string());
        return names;
    }
};

// The names that the game suggests to the player for the main hero.
std::vector<std::string> SuggestedNames() {
    const std::string layout = *ReadFile(QUENVEL_SOURCE_DIR "/src/story/customization/name_input_window_v2.lua");
    const std::size_t start = layout.find("potentialNames");
    const std::vector<std::string> parts = Split(layout.substr(start, layout.find('}', start) - start), '"');
    std::vector<std::string> names;
    for (std::size_t i = 1; i < parts.size(); i += 2) names.push_back(parts[i]);
    return names;
}

TEST_F(LibraryTest, ChaptersContainEverythingTheirScriptsUse) {
    const std::vector<std::string> suggested = SuggestedNames();
    EXPECT_GT(suggested.size(), 5);
    const std::shared_ptr<Books> books = Load<Books>("catalogue");
    EXPECT_FALSE(books->newBooks.empty());
    for (const Book& book : books->newBooks) {
        for (const ChapterData& data : book.chaptersData) {
            const std::shared_ptr<BookChapter> chapter = Load<BookChapter>(data.bundleName);
            EXPECT_EQ(chapter->index, &data - book.chaptersData.data());
            for (const std::string& language : data.locales)
                EXPECT_TRUE(language == "en" || Has(chapter->localizedLuas, language)) << data.bundleName;
            std::vector<LocalizedLua> scripts{{"en", chapter->lua}, {"en", chapter->secondPovLua}};
            for (const TextAssetPtr& variant : chapter->abTestLua) scripts.push_back({"en", variant});
            std::ranges::copy(chapter->localizedLuas, std::back_inserter(scripts));
            std::ranges::copy(chapter->localizedSecondPovLuas, std::back_inserter(scripts));
            for (const auto& [language, script] : scripts) {
                if (!script) continue;
                const std::set<std::string> known = NamesFor(*chapter, language);
                const std::set<std::string> named = NamesIn(*script);
                EXPECT_THAT(named, testing::Not(testing::IsEmpty())) << script->name;
                std::vector<std::string> unknown;
                std::ranges::set_difference(named, known, std::back_inserter(unknown));
                EXPECT_THAT(unknown, testing::IsEmpty()) << script->name;
                for (const std::string& name : suggested)
                    EXPECT_EQ(script->text.find(name), std::string::npos)
                        << name << " is a character in " << script->name;
            }
        }
    }
}

// The game tells the player that they are among the first readers and that the story goes on.
TEST_F(LibraryTest, EarlyAccessBooksAreUnfinished) {
    using Limits = std::map<std::string, EarlyAccessBook>;
    const std::shared_ptr<Books> books = Load<Books>("catalogue");
    for (const auto& [id, limit] : RemoteConfigProvider::GetOrDefault<Limits>(keys::EarlyAccessBooksData)) {
        const auto book = std::ranges::find(books->newBooks, id, &Book::id);
        ASSERT_NE(book, books->newBooks.end()) << id;
        EXPECT_FALSE(book->isFinished) << id;
    }
}

TEST_F(LibraryTest, PicturesInTheConfigurationExist) {
    using Featured = std::map<std::string, std::vector<std::map<std::string, std::string>>>;
    using Covers = std::map<std::string, std::vector<std::string>>;
    std::vector<std::string> addresses;
    for (const auto& [player, books] : RemoteConfigProvider::GetOrDefault<Featured>(keys::FeaturedBooksData))
        for (const auto& book : books) addresses.push_back(ContentAddress(book.begin()->second));
    for (const auto& [book, covers] : RemoteConfigProvider::GetOrDefault<Covers>(keys::AlternativeBookCoversData))
        for (const std::string& cover : covers) addresses.push_back(ContentAddress("covers", cover));
    EXPECT_GE(addresses.size(), 5u);
    for (const std::string& address : addresses) EXPECT_TRUE(Await(DownloadSprite(address))) << address;
    EXPECT_FALSE(Await(DownloadSprite(ContentAddress("covers", "nothing.svg"))));
    EXPECT_FALSE(Await(DownloadSprite(ContentAddress("sample1", "catalogue.manifest")))) << "it isn't a picture";
}

}  // namespace
}  // namespace Quenvel
