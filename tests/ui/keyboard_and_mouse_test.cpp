#include <chrono>

#include "engine/view/clipboard.h"
#include "story/customization/name_windows.h"
#include "tests/engine/view/view_test.h"
#include "tests/helpers/test_game.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {
namespace {

class TextInputTest : public ViewTest {};

TEST_F(TextInputTest, CaretStaysVisibleInALongText) {
    Show(R"(return Window { Field { "letter", multiline = true, w = 800, h = 300 } })");
    TextField& field = Find<TextField>("letter");
    Text& text = *field.FirstOf<Text>();
    stage.input.Tap(field);
    const auto expectToSeeTheCaret = [&](int character) {
        loop.Step(0.1);
        const Rect caret = text.CaretBefore(character);
        const float top = text.OnStage().y + caret.y;
        EXPECT_GE(top, field.OnStage().y) << character;
        EXPECT_LE(top + caret.h, field.OnStage().y + field.OnStage().h) << character;
    };
    for (int line = 1; line <= 12; ++line) {
        stage.input.TypeText("And then the ferry came, without a light.\n");
        expectToSeeTheCaret(text.Letters());
    }
    stage.input.PressKey({Key::Home});
    expectToSeeTheCaret(0);
}

TEST_F(TextInputTest, DraggingTheMouseSelectsText) {
    Show(R"(return Window { Scroll { w = "fill", h = 900, Field { "name", w = 800 }, Box { h = 2000 } } })");
    TextField& field = Find<TextField>("name");
    stage.input.Tap(field);
    stage.input.TypeText("Ann of the ferry");
    loop.Step(0.1);
    const Rect line = field.FirstOf<Text>()->OnStage();
    Drag({line.x + line.w, line.y + line.h / 2}, {line.x - 20, line.y + line.h / 2});
    stage.input.TypeText("Mia");
    EXPECT_EQ(field.GetText(), "Mia");
}

TEST_F(TextInputTest, TabMovesBetweenTheFieldsOfAWindow) {
    Show(R"(return Window { Field { "behind" } })");
    Show(R"(return Window { order = 1, Column { Field { "address", w = 800 },
        Field { "hidden", active = false }, Field { "letter", multiline = true, w = 800, h = 300 } } })");
    stage.input.Tap(Find("address"));
    stage.input.TypeText("ann");
    stage.input.PressKey({Key::Tab});
    stage.input.TypeText("Hello");
    stage.input.PressKey({Key::Tab});
    stage.input.TypeText("@example.org");
    stage.input.PressKey({.key = Key::Tab, .shift = true});
    stage.input.TypeText("!");
    EXPECT_EQ(Find<TextField>("address").GetText(), "ann@example.org");
    EXPECT_EQ(Find<TextField>("letter").GetText(), "Hello!");
}

TEST_F(TextInputTest, PastingALongTextIsFast) {
    Show(R"(return Window { Field { "name", max_length = 20 } })");
    std::string article;
    for (int word = 0; word < 1500; ++word) article += "ferry ";
    CopyToClipboard(article);
    stage.input.Tap(Find("name"));
    const auto start = std::chrono::steady_clock::now();
    stage.input.PressKey({.key = Key::V, .control = true});
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(1));
    EXPECT_EQ(Find<TextField>("name").GetText(), "ferry ferry ferry fe");
}

class ScrollingTest : public ViewTest {};

// Mouse events trigger extra frames, so frames can follow each other immediately.
TEST_F(ScrollingTest, ScrollInertiaDoesNotDependOnFrameTimes) {
    const auto distanceAfterDrag = [this](double one, double other) {
        Node& window = Show(R"(return Window { Scroll { "list", w = 600, h = 900, Box { w = 600, h = 30000 } } })");
        Scroll& list = Find<Scroll>("list");
        stage.input.PointerDown({300, 800});
        for (int step = 1; step <= 40; ++step) {
            stage.input.PointerMove({300, 800 - 8 * static_cast<float>(step)});
            loop.Step(step % 2 == 1 ? one : other);
        }
        stage.input.PointerUp({300, 480});
        const float before = list.Offset();
        RunFor(4);
        const float rolled = list.Offset() - before;
        window.Destroy();
        loop.Step(0);
        return rolled;
    };
    const float usual = distanceAfterDrag(0.008, 0.008);
    EXPECT_GT(usual, 200);
    EXPECT_NEAR(distanceAfterDrag(0.0155, 0.0005), usual, usual / 2);
}

TEST_F(ScrollingTest, TouchpadSwipeTurnsOnePage) {
    Show(R"(return Window { Scroll { "looks", flow = "row", w = 600, pages = true, Box { w = "fill", h = 300 },
        Box { w = "fill", h = 300 }, Box { w = "fill", h = 300 }, Box { w = "fill", h = 300 } } })");
    for (int step = 0; step < 10; ++step) {
        stage.input.Wheel({300, 150}, {0, -1});
        RunFor(0.04);
    }
    RunFor(1);
    EXPECT_EQ(Find<Scroll>("looks").Page(), 1);
}

struct KeyboardTest : testing::Test {
    TestGame game{0.1f};
    void SetUp() override {
        game.Start();
        WindowsManager::CloseAllWindows();
        game.RunFor(0.5);
    }
};

TEST_F(KeyboardTest, SpaceAndEnterKeysCloseAStoryMessage) {
    for (const Key key : {Key::Space, Key::Enter}) {
        WindowsManager::OpenWindow<ImportantDialogWindow>("Later that day");
        game.RunFor(0.6);
        game.Press(key);
        game.RunFor(0.6);
        EXPECT_FALSE(WindowsManager::IsWindowOpen<ImportantDialogWindow>());
    }
}

TEST_F(KeyboardTest, MessageTakesTheKeyboardFromATextFieldBelow) {
    WindowsManager::OpenWindow<ChangeNameInputWindow>({.heroKey = "Ida"});
    game.RunFor(0.6);
    game->engine.stage.input.TypeText("Ann");
    WindowsManager::OpenWindow<ErrorMessageWindow>("saving");
    game.RunFor(0.6);
    game.Press(Key::Enter);
    game.RunFor(0.6);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<ErrorMessageWindow>());
    EXPECT_TRUE(WindowsManager::IsWindowOpen<ChangeNameInputWindow>());
}

TEST_F(KeyboardTest, NameOfSpacesIsRejected) {
    std::string named = "Ida";
    const auto rename = [&named](const std::string&, const std::string& name) { named = name; };
    WindowsManager::OpenWindow<ChangeNameInputWindow>({.heroKey = "Ida", .onNameEntered = rename});
    game.RunFor(0.6);
    game->engine.stage.input.TypeText("   ");
    game.Press(Key::Enter);
    EXPECT_EQ(named, "Ida");
}

}  // namespace
}  // namespace Quenvel
