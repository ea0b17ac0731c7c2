#include "story/script/line_text.h"

#include "tests/userdata/player_test.h"
#include "userdata/books/books_save_data.h"

namespace Quenvel {
namespace {

TEST(LineTextTest, OnlyColorsBecomeMarkup) {
    const std::vector<std::pair<std::string, std::string>> lines{
        {"Tom & <#FF8080>you</#FF8080>", "Tom &amp; <span color=\"#FF8080\">you</span>"},
        {"<#FF8080>open", "<span color=\"#FF8080\">open</span>"},
        {"closed</#FF8080>", "closed"},
        {"1 < 2 <size=200> <#12345> <#GG0000>", "1 &lt; 2 &lt;size=200&gt; &lt;#12345&gt; &lt;#GG0000&gt;"},
        {"<", "&lt;"},
    };
    for (const auto& [line, markup] : lines) EXPECT_EQ(ToMarkup(line), markup);
}

class NamesInLinesTest : public PlayerTest {};

TEST_F(NamesInLinesTest, AreInsertedWithoutOuterSpaces) {
    ASSERT_TRUE(Start());
    BookSaveData& save = Data().booksSaves.SaveOf("rainy_street");
    save.playerName.Set("Ann <3 ");
    save.changedNamesSavedDatas.Put("Adam", "{0}Bo");
    EXPECT_EQ(FillNames("{0} and MAIN777 and Adam. {2}", save), "Ann <3 and Ann <3 and {0}Bo. {2}");
}

}  // namespace
}  // namespace Quenvel
