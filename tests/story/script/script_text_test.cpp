#include "story/script/script_text.h"

#include <gtest/gtest.h>

namespace Quenvel {
namespace {

// A script with comments and texts that look like code.
constexpr const char* tricky = R"lua(
-- function showDialog99() dialogs.StartMusic("comment") end
--[==[
function showDialog98()
  dialogs.StartMusic("long comment")
end
]==]
function start()
  dialogs.SaveProgress("start") -- dialogs.StartMusic("after")
  await(dialogs.ShowMiddleDialog("Say dialogs.StartMusic(\"spoken\") -- or (not"))
  await( dialogs . StartMusic ( 'calm' ) )
  return showDialog2()
end

function showDialog2()
  await(dialogs.ShowDialog([[long
function text]], "Adam", "", "Right", {
    { id=1, text="(", tags={ mood="sad" }, nextBlock=function() dialogs.Vibrate() return start() end },
  }))
  dialogs.HideAll()
end
)lua";

TEST(ScriptTextTest, IgnoresCodeInCommentsAndTexts) {
    const ScriptText text(tricky);
    ASSERT_EQ(text.Blocks().size(), 2u);
    EXPECT_EQ(text.Blocks()[0].name, "start");
    EXPECT_EQ(text.Blocks()[0].number, -1);
    EXPECT_EQ(text.Blocks()[1].number, 2);
    EXPECT_EQ(text.Find("showDialog1"), nullptr);

    const ScriptBlock& start = *text.Find("start");
    ASSERT_EQ(start.calls.size(), 3u);
    EXPECT_EQ(start.calls[1].texts[0], "Say dialogs.StartMusic(\"spoken\") -- or (not");
    EXPECT_EQ(text.FindCall("StartMusic")->FirstText(), "calm");
    EXPECT_TRUE(start.text.starts_with("function start()") && start.text.ends_with("end"));

    const std::vector<ScriptCall>& calls = text.Find("showDialog2")->calls;
    ASSERT_EQ(calls.size(), 3u);
    EXPECT_EQ(calls[0].texts, (std::vector<std::string>{"long\nfunction text", "Adam", "", "Right", "(", "sad"}));
    EXPECT_EQ(calls[1].command, "Vibrate");
    EXPECT_EQ(text.FindCall("HideAll", 1), nullptr);
}

TEST(ScriptTextTest, DoesNotCrashOnBrokenCode) {
    for (const char* const broken : {"", "function", "function start(", "function start()\n dialogs.X(\"open",
                                     "--[[ never closed", "dialogs.", "[==[", "function f()\n dialogs.A(('", "\\"})
        ScriptText text(broken);
}

}  // namespace
}  // namespace Quenvel
