#include "engine/text/strings.h"
#include "story/customization/customization_window.h"
#include "story/customization/item_selection_window.h"
#include "story/customization/name_windows.h"
#include "tests/story/chapter/reader.h"
#include "tests/story/story_test.h"

namespace Quenvel {
namespace {

std::string Worn(const char* hero = "MAINHERO") {
    GameBook& book = GameController::Instance()->Book();
    return book.FindHeroByKey(hero)->Clothes()->Name();
}

TEST(NewBook, BeginsWithALookAndAName) {
    StoryGame game;
    Reader reader(game);
    reader.Open("rainy_street", 0);
    ASSERT_TRUE(game.RunUntil([] { return WindowsManager::IsWindowOpen<CustomizationWindowV2>(); }));
    game.RunFor(2);
    game.Picture("wardrobe_body");
    const auto choose = [&game](int cell) {
        std::vector<Node*> cells;
        for (Node* const node : game.Find("cells")->Nodes())
            if (node->name == "cell" && node->FindNode("thing")) cells.push_back(node);
        ASSERT_GT(static_cast<int>(cells.size()), cell);
        game.Tap(*cells[static_cast<std::size_t>(cell)]);
        game.RunFor(1);
    };
    choose(1);
    game.Tap("confirmFree");
    game.RunFor(3);
    choose(3);
    game.Picture("wardrobe_hair");
    game.Tap("confirmFree");
    game.RunFor(3);
    choose(3);
    game.Picture("wardrobe_clothes_paid");
    choose(1);
    game.Picture("wardrobe_clothes");
    game.Tap("confirmFree");
    game.RunFor(0.8);
    game.Picture("wardrobe_chosen");
    game.RunFor(2);
    game.Picture("wardrobe_question");
    game.Tap("yes");
    game.RunFor(1.5);
    ASSERT_TRUE(WindowsManager::IsWindowOpen<NameInputWindowV2>());
    game.Picture("wardrobe_name");
    game.Tap("confirm");
    game.RunFor(4);
    game.Picture("wardrobe_stage");
    EXPECT_EQ(Worn(), "main_dress_red");
    const auto hero = GameController::Instance()->Book().FindHeroByKey("MAINHERO");
    EXPECT_EQ(hero->Body()->Name(), "main_female_latino");
    EXPECT_EQ(hero->Hair()->Name(), "front_main_braid");
    EXPECT_FALSE(GameController::Instance()->Book().Saves().playerName->empty());

    game.Restart();
    game.Begin();
    const auto& looks = *StoryGame::Book("rainy_street").Saves().heroSavedDatas;
    ASSERT_NE(looks.find("hero_main"), looks.end());
    EXPECT_EQ(looks.find("hero_main")->second.ClothesName, "main_dress_red");
}

using Selections = StoryTest;

constexpr const char* clothes =
    R"(await(dialogs.HeroClothBranch("MAINHERO", {
        { name="current", desc="As you are", price=0, nextBlock=showDialog3 },
        { name="main_evening_emerald", desc="For an evening", price=20, nextBlock=showDialog4, rem="emerald" } })))";
constexpr const char* hello = R"(await(dialogs.ShowDialog("Hello.", "Adam", "smile", "Right")) return showDialog2())";
std::string Says(const char* text) {
    return fmt::format(R"(await(dialogs.ShowDialog("{}", "Adam", "smile", "Right")))", text);
}

TEST_F(Selections, APaidDressIsPaidOnceAndLeadsOn) {
    Read({hello, clothes, Says("Free"), Says("Paid")});
    Currency().diamondsAmount.Set(10);
    TapOn();
    CustomizationWindowV2* const window = WindowsManager::GetOpenWindow<CustomizationWindowV2>();
    ASSERT_TRUE(window);
    Node& strip = *game.Find("cells");
    game.Tap(*strip.Nodes().at(1));
    game.RunFor(1);
    game.Tap("confirmPaid");
    game.RunFor(3);
    EXPECT_TRUE(WindowsManager::IsWindowOpen<CustomizationWindowV2>()) << "too few diamonds: the reader stays";
    Currency().diamondsAmount.Set(50);
    game.RunFor(0.1);
    game.Tap("confirmPaid");
    game.RunFor(4);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<CustomizationWindowV2>());
    EXPECT_EQ(Line(), "Paid");
    EXPECT_EQ(*Currency().diamondsAmount, 30);
    EXPECT_EQ(Worn(), "main_evening_emerald");
    GameBook& book = GameController::Instance()->Book();
    EXPECT_TRUE(book.HasRemData("emerald"));
    EXPECT_TRUE(book.IsPaidChoiceBought(0, "showDialog2", PaidChoiceKind::Cloth, "1"));
}

// However a selection ends, the story goes on.
TEST_F(Selections, EachOneAnswers) {
    struct Case {
        const char* command;
        const char* line;
    };
    std::vector<std::string> blocks{hello};
    const std::vector<Case> cases{
        {R"(await(dialogs.HeroClothBranch("MAINHERO", { { name="no_such_dress", nextBlock=%s } })))", "unknown thing"},
        {R"(await(dialogs.HeroClothBranch("MAINHERO", { { name="main_casual", nextBlock=%s } })))", "a single one"},
        {R"(await(dialogs.HeroHairSelection("MAINHERO", { { name="front_main_bob" } })) return %s())", "no next block"},
        {R"(await(dialogs.HeroLayerSelection("MAINHERO", 4, { { name="main_hat", nextBlock=%s } })))", "put on"},
        {R"(await(dialogs.HeroClothSelection("Adam", {"adam_coat_camel"}, %s, %s)))", "somebody else"},
        {R"(await(dialogs.ShowItemSelection({ { id="glove", nextBlock=%s } })))", "a single thing"},
    };
    for (const Case& one : cases) {
        const std::string next = fmt::format("showDialog{}", blocks.size() + 2);
        blocks.push_back(ReplaceAll(one.command, "%s", next));
        blocks.push_back(
            fmt::format(R"(await(dialogs.ShowDialog("{}", "Adam", "smile", "Right")) return showDialog{}())", one.line,
                        blocks.size() + 2));
    }
    Read(blocks);
    for (const Case& one : cases) {
        TapOn();
        EXPECT_TRUE(game.RunUntil([&] { return Line() == one.line; }, 10)) << one.line << " after " << Line();
    }
    EXPECT_EQ(Worn("Adam"), "adam_coat_camel");
}

TEST_F(Selections, AWindowThatClosesWithoutAChoiceLetsTheStoryGoOn) {
    Read({hello, std::string(clothes) + " return showDialog3()", Says("On")});
    TapOn();
    ASSERT_TRUE(WindowsManager::IsWindowOpen<CustomizationWindowV2>());
    WindowsManager::GetOpenWindow<CustomizationWindowV2>()->Close();
    game.RunFor(2);
    EXPECT_EQ(Line(), "On");
}

TEST_F(Selections, ThingsAreBoughtByTheirPlace) {
    Read(
        {hello,
         R"(await(dialogs.ShowItemSelection({ { id="glove", nextBlock=showDialog3 }, { id="timetable", nextBlock=showDialog3 },
                { id="opera_glasses", nextBlock=showDialog4, rem="glasses" } })))",
         Says("Free"), Says("Paid")});
    Currency().diamondsAmount.Set(20);
    TapOn();
    game.RunFor(1);
    game.Picture("items_free");
    game.Tap("rightArrow");
    game.RunFor(0.5);
    game.Tap("rightArrow");
    game.RunFor(1);
    game.Picture("items_paid");
    game.Tap("confirmPaid");
    game.RunFor(2);
    EXPECT_EQ(Line(), "Paid");
    EXPECT_EQ(*Currency().diamondsAmount, 8);
    EXPECT_TRUE(GameController::Instance()->Book().IsPaidChoiceBought(0, "showDialog2", PaidChoiceKind::Item, "2"));
}

TEST_F(Selections, SomebodyElseGetsAnotherName) {
    Read({hello, R"(await(dialogs.ChangeHeroName("Adam")) return showDialog3())", Says("On")});
    TapOn();
    ASSERT_TRUE(WindowsManager::IsWindowOpen<ChangeNameInputWindow>());
    game.RunFor(1);
    game->engine.stage.input.TypeText("Ben ");
    game.RunFor(0.5);
    game.Picture("rename");
    game.Tap("confirm");
    game.RunFor(2);
    EXPECT_EQ(Line(), "On");
    EXPECT_EQ(Save().changedNamesSavedDatas->find("Adam")->second, "Ben ");
}

}  // namespace
}  // namespace Quenvel
