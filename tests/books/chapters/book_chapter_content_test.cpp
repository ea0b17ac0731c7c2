#include "books/chapters/book_chapter_content.h"

#include "core/config/remote_config_provider.h"
#include "tests/userdata/player_test.h"
#include "userdata/books/books_save_data.h"
#include "userdata/local_settings.h"

namespace Quenvel {
namespace {

TextAssetPtr Script(const std::string& name) { return std::make_shared<TextAsset>(TextAsset{name, ""}); }

class ScriptChoiceTest : public PlayerTest {
  protected:
    ScriptChoiceTest() {
        EXPECT_TRUE(Start());
        chapter.index = 1;
        chapter.lua = Script("main");
        chapter.secondPovLua = Script("second");
        chapter.localizedLuas = {{"es", Script("main_es")}};
        chapter.localizedSecondPovLuas = {{"es", Script("second_es")}};
        chapter.luaFileNamesJson = R"({"main_es.lua": "lluvia.lua"})";
    }
    std::string Choose(std::string_view language) {
        BookChapterContent content(std::make_shared<BookChapter>(chapter));
        content.ChooseScript(Save(), "rainy_street", language, {"en", "es"});
        key = content.LanguageKey();
        source = content.GetLuaFileName();
        return content.LoadedScriptName();
    }

    BookChapter chapter;
    static BookSaveData& Save() { return Data().booksSaves.SaveOf("rainy_street"); }
    std::string key, source;
};

TEST_F(ScriptChoiceTest, FollowsLanguageAndPointOfView) {
    EXPECT_EQ(Choose("de"), "main");
    EXPECT_EQ(key, "en");
    EXPECT_EQ(source, "");
    EXPECT_EQ(Choose("es"), "main_es");
    EXPECT_EQ(key, "es");
    EXPECT_EQ(source, "lluvia");
    Save().selectSecondHero.Set(true);
    EXPECT_EQ(Choose("es"), "second_es");
    EXPECT_EQ(Choose("de"), "second");
    chapter.secondPovLua = nullptr;
    EXPECT_EQ(Choose("de"), "main");
}

TEST_F(ScriptChoiceTest, PlayerKeepsTheFirstVariant) {
    RemoteConfigProvider& remote = RemoteConfigProvider::Get();
    const auto setVariant = [&](int variant) {
        remote.Override(
            keys::BooksLua,
            fmt::format(R"({{"luaNodes": {{"rainy_street": [{{"chapter": 1, "luaNumber": {}}}]}}}})", variant));
    };
    chapter.abTestLua = {Script("a"), Script("b")};
    setVariant(2);
    EXPECT_EQ(Choose("es"), "main_es") << "only the main script has variants";
    EXPECT_EQ(Choose("en"), "b");
    setVariant(1);
    EXPECT_EQ(Choose("en"), "b");
    chapter.abTestLua.pop_back();
    EXPECT_EQ(Choose("en"), "main") << "the variant no longer exists";

    chapter.index = 2;
    Save().SetCurrentProgress("showDialog7", false);
    EXPECT_EQ(Choose("en"), "main") << "no new variant in the middle of a chapter";
    chapter.index = 3;
    Save().aBTestLua.Set(1);
    EXPECT_EQ(Choose("en"), "a") << "forced for the whole book";
}

}  // namespace
}  // namespace Quenvel
