#include "story/chapter/cheat_lua_command_runner.h"

#include "tests/story/story_test.h"

namespace Quenvel {
namespace {

class CheatLuaCommandRunnerTest : public StoryTest {
  protected:
    static std::string Worn() {
        return BooksService::Get().SelectedBook()->FindHeroByKey("MAINHERO")->Clothes()->Name();
    }
    // Reads a script with twelve blocks, in which the hero changes clothes twice and finally back.
    void ReadTwelveBlocks() {
        std::vector<std::string> blocks;
        for (int i = 1; i <= 12; ++i) blocks.push_back(Say("Line", i + 1));
        blocks[1] = R"(dialogs.HeroClothChange("MAINHERO", "main_dress_red") )" + blocks[1];
        blocks[10] = R"(-- dialogs.HeroClothChange("MAINHERO", "main_dress_red")
                        dialogs.HeroClothChange("MAINHERO", "main_casual") )" +
                     blocks[10];
        blocks[11] = "dialogs.RollBackOldClothes() " + blocks[11];
        Read(blocks);
    }
};

TEST_F(CheatLuaCommandRunnerTest, HeroWearsTheClothesOfTheSkippedBlocks) {
    ReadTwelveBlocks();
    const std::string before = Worn();
    EXPECT_TRUE(CheatLuaCommandRunner::RunTo("showDialog2"));
    EXPECT_EQ(Worn(), before) << "the target block itself changes the clothes";
    EXPECT_TRUE(CheatLuaCommandRunner::RunTo("showDialog10"));
    EXPECT_EQ(Worn(), "main_dress_red");
    EXPECT_TRUE(CheatLuaCommandRunner::RunTo("showDialog12"));
    EXPECT_EQ(Worn(), "main_casual");
    EXPECT_TRUE(CheatLuaCommandRunner::RunTo("showDialog13"));
    EXPECT_EQ(Worn(), "main_dress_red");
    EXPECT_FALSE(CheatLuaCommandRunner::RunTo("showDialog120")) << "an unknown block ends the chapter";
    EXPECT_TRUE(game.RunUntil([] { return Save().currentChapterProgress == 1; }, 10));
}

TEST_F(CheatLuaCommandRunnerTest, EachJumpToAPlaceChangesTheClothesThere) {
    ReadTwelveBlocks();
    for (const auto& [position, clothes] : {std::pair{"showDialog2", "main_dress_red"},
                                            {"showDialog11", "main_casual"},
                                            {"showDialog2", "main_dress_red"}}) {
        EXPECT_TRUE(CheatLuaCommandRunner::RunTo(position));
        Save().SetCurrentProgress(position, false);
        OpenScene();
        EXPECT_EQ(Worn(), clothes);
    }
}

}  // namespace
}  // namespace Quenvel
