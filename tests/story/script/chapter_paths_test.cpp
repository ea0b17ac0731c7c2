#include <gtest/gtest.h>

#include <filesystem>
#include <set>

#include "engine/storage/files.h"
#include "source_folder.h"
#include "story/script/custom_lua_script.h"
#include "story/script/script_text.h"

namespace Quenvel {
namespace {

// Runs a chapter without its scene. Records the blocks that have run, and also runs every block that a command refers
// to.
class ChapterWalk : public Owner {
  public:
    explicit ChapterWalk(const std::filesystem::path& file) : text(*ReadFile(file)), script(text) {
        std::vector<ScriptCommand> commands;
        std::set<std::string> used;
        for (const ScriptBlock& block : script.Blocks())
            for (const ScriptCall& call : block.calls) used.insert(call.command);
        names.assign(used.begin(), used.end());
        for (const std::string& name : names)
            commands.push_back(
                {name, [this, &name](const ScriptArguments& arguments) { return Call(name, arguments); }});
        runner = std::make_unique<CustomLuaScript>(std::move(commands));
        runner->Failed.Connect(this, [this](const std::string& problem) {
            if (!problem.ends_with(alreadyPlayed)) problems.push_back(problem);
        });
    }

    void Play() {
        runner->Run("chapter", text, "start");
        // Runs until no new block has started for 20 frames.
        for (int quiet = 0; quiet < 20; ++quiet) {
            const std::size_t before = played.size();
            loop.Step(0.1);
            if (played.size() != before) quiet = 0;
        }
    }

    FrameLoop loop;
    std::set<std::string> played;
    std::vector<std::string> problems;
    int ends = 0;
    const std::string text;
    const ScriptText script;

  private:
    static constexpr const char* alreadyPlayed = "this block leads where it led before";

    ScriptSequence Call(const std::string& name, const ScriptArguments& arguments) {
        if (name == "EndDialog") ++ends;
        if (name == "SaveProgress" && !played.insert(ToText(arguments.at(0))).second)
            throw std::runtime_error(alreadyPlayed);
        for (const ScriptValue& argument : arguments) Follow(argument);
        return [] { return Pass(); };
    }
    static Task<> Pass() { co_await NextFrame(); }

    void Follow(const ScriptValue& value) {
        if (const auto* const closure = std::get_if<ScriptClosure>(&value)) runner->RunClosure(*closure);
        if (const auto* const table = std::get_if<ScriptRecord>(&value))
            for (const auto& field : table->Fields()) Follow(field.second);
    }

    std::vector<std::string> names;
    std::unique_ptr<CustomLuaScript> runner;
};

TEST(ChapterPathsTest, EveryBlockOfEveryScriptCanBeReached) {
    int scripts = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(QUENVEL_SOURCE_DIR "/content/books")) {
        if (entry.path().extension() != ".lua") continue;
        SCOPED_TRACE(entry.path().filename());
        ChapterWalk walk(entry.path());
        walk.Play();
        EXPECT_EQ(walk.problems, std::vector<std::string>());
        EXPECT_EQ(walk.played.size(), walk.script.Blocks().size());
        EXPECT_GT(walk.ends, 0);
        ++scripts;
    }
    EXPECT_GT(scripts, 10);
}

}  // namespace
}  // namespace Quenvel
