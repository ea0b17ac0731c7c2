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

TEST_F(NamesInLinesTest, AreInsertedWithoutMarkupAndOuterSpaces) {
    ASSERT_TRUE(Start());
    BookSaveData& save = Data().booksSaves.SaveOf("rainy_street");
    save.playerName.Set("[phone]<b>{0}Ann ");
    save.changedNamesSavedDatas.Put("Adam", "{1}Bo");
    EXPECT_EQ(FillNames("{0} and MAIN777 and Adam. {2}", save), "phoneb0Ann and phoneb0Ann and 1Bo. {2}");
}

}  // namespace
}  // namespace Quenvel
