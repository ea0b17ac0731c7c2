#include "story/script/custom_lua_script.h"

#include <gtest/gtest.h>

#include "tests/story/script/read_table.h"

namespace Quenvel {
namespace {

// Runs scripts with three commands: `Say` records a text, `Wait` waits for a number of frames, and `Go` starts a
// thread.
class LuaScriptTest : public testing::Test {
  protected:
    struct Listener : Owner {};

    void Say(std::string text, ScriptClosure next) {
        output.push_back(text);
        kept = std::move(next);
    }
    Task<> WaitFrames(int frames) {
        if (frames < 0) throw std::runtime_error("no such wait");
        for (; frames > 0; --frames) co_await NextFrame();
        output.push_back("waited");
    }
    void Go(ScriptClosure next) { script->RunClosure(std::move(next)); }
    void Play(const std::string& lua, const std::string& entry = "start", int frames = 10) {
        script.emplace(std::vector<ScriptCommand>{MakeCommand("Say", this, &LuaScriptTest::Say),
                                                  MakeCommand("Wait", this, &LuaScriptTest::WaitFrames),
                                                  MakeCommand("Go", this, &LuaScriptTest::Go)});
        script->Failed.Connect(&owner, [this](const std::string& problem) { output.push_back("failed " + problem); });
        script->Run("book_1", lua, entry);
        for (; frames > 0; --frames) loop.Step(0.1);
    }

    FrameLoop loop;
    std::vector<std::string> output;
    ScriptClosure kept;
    Listener owner;
    std::optional<CustomLuaScript> script;
};

TEST_F(LuaScriptTest, RunsBlocksAndWaits) {
    Play(R"(
        function start() dialogs.Say("a") await(dialogs.Wait(3)) return two() end
        function two() dialogs.Wait(1) await(nil) dialogs.Say("b", three) end
        function three() dialogs.Say("c") end)");
    EXPECT_EQ(output, (std::vector<std::string>{"a", "waited", "b"}));
    script->RunClosure(kept);
    script->RunClosure(kept);
    EXPECT_EQ(output.size(), 3u) << "a closure runs at the end of the frame";
    loop.Step(0.1);
    EXPECT_EQ(output.size(), 5u);
}

TEST_F(LuaScriptTest, StartsOnlyAtBlocksOfTheScript) {
    const std::string lua = "function start() dialogs.Say('start') end function showDialog4() dialogs.Say('four') end";
    for (const char* const entry : {"showDialog4", "showDialog9", "", "dialogs", "start() dialogs.Say('code')"})
        Play(lua, entry);
    EXPECT_EQ(output, (std::vector<std::string>{"four", "start", "start", "start", "start"}));
}

TEST_F(LuaScriptTest, FaultyAndForbiddenCodeFailsWithAMessage) {
    const std::vector<std::pair<std::string, std::string>> cases{
        {"function start() while true do end end", "without an end"},
        {"while true do end", "without an end"},
        {"function start() local t = 'x' while true do t = t .. t end end", "memory"},
        {"function start() local s = ('x'):rep(1e9) end", "memory"},
        {"function start() io.open('/etc/passwd') end", "io"},
        {"function start() os.exit() end", "os"},
        {"function start() load('return 1')() end", "load"},
        {"function start() pcall(start) end", "pcall"},
        {"function start() string.dump(start) end", "dump"},
        {"function start() return start() .. 'x' end", ""},
        {"function start() dialogs.Sing('la') end", "Sing"},
        {"function start() local t = {} t.t = t dialogs.Say(t) end", "contains itself"},
        {"function start()\n\n await(dialogs.Wait(-1)) end", "book_1:3: no such wait"},
        {"function start() await('now') end", "sequence"},
        {"await(dialogs.Wait(2))", "outside of its blocks"},
        {"function begin() end", "no block to start with"},
        {"function start( end", "expected"},
        {"\x1bLua", "binary"},
    };
    for (const auto& [lua, problem] : cases) {
        output.clear();
        Play(lua);
        ASSERT_EQ(output.size(), 1u) << lua;
        EXPECT_NE(output[0].find(problem), std::string::npos) << lua << "\n" << output[0];
    }
    output.clear();
    Play("function start() dialogs.Say('still well') end");
    EXPECT_EQ(output, std::vector<std::string>{"still well"});
}

TEST_F(LuaScriptTest, EndlessShortWaitsDoNotBlockTheGame) {
    Play("function start() dialogs.Say('a') while true do await(dialogs.Wait(0)) end end");
    EXPECT_LT(output.size(), 2000u);
}

TEST_F(LuaScriptTest, EndlessForkingIsStopped) {
    Play("function start() dialogs.Go(start) dialogs.Go(start) end", "start", 30);
    EXPECT_EQ(output, std::vector<std::string>{"failed goes too many ways at once"});
}

TEST_F(LuaScriptTest, StoppedScriptDoesNotContinue) {
    Play("function start() dialogs.Say('a', start) await(dialogs.Wait(20)) dialogs.Say('never') end");
    script->Stop();
    script->RunClosure(kept);
    for (int i = 0; i < 30; ++i) loop.Step(0.1);
    EXPECT_EQ(output, std::vector<std::string>{"a"});
}

TEST(ScriptRecordTest, ValuesOfTheWrongTypeAreEmpty) {
    const ScriptRecord entry = ReadTable(R"({
        text = 5, id = "x", price = 12.9, huge = 1e300, sold = true, rnd = 1, none = "true",
        tags = { mood = "sad", level = 2 }, list = { { n = 1 }, "no table", { n = 2 } }, next = function() end })");
    EXPECT_EQ(entry.Text("text"), "");
    EXPECT_EQ(entry.Text("absent"), "");
    EXPECT_EQ(entry.Number("id"), 0);
    EXPECT_EQ(entry.Number("price"), 12);
    EXPECT_EQ(entry.Number("huge"), 2147483647);
    EXPECT_EQ(entry.Number("sold"), 1);
    EXPECT_TRUE(entry.Flag("rnd"));
    EXPECT_FALSE(entry.Flag("none"));
    EXPECT_TRUE(entry.Block("next"));
    EXPECT_FALSE(entry.Block("text"));
    EXPECT_FALSE(entry.Record("text"));
    EXPECT_EQ(entry.Texts("tags").find("level")->second, "2");
    EXPECT_EQ(entry.Record("list").Entries().at(1).Number("n"), 2);
}

}  // namespace
}  // namespace Quenvel
