#include <SDL2/SDL.h>

#include "engine/view/clipboard.h"
#include "tests/engine/view/view_test.h"

namespace Quenvel {
namespace {

class InputTest : public ViewTest {
  protected:
    std::string log;
    std::string TakeLog() { return std::exchange(log, {}); }
    void Listen(const std::string& name) {
        Find(name).Tapped.Connect([this, name] { log += name + " "; });
    }
};

TEST_F(InputTest, ForemostNodeGetsTheTap) {
    Show(
        R"(return Window { Button { "behind", w = 1080, h = 1920 }, Stack { w = 600, h = 600, fill = "paper", Text { text = "paper" } },
        Stack { w = 600, h = 600, dy = 600, blocks = false, fill = "paper" }, Button { "small", w = 40, h = 40, dx = 100, dy = 100 },
        Button { "off", w = 200, h = 200, dx = 800, is_enabled = false }, Stack { interactive = false, Button { "group", w = 200, h = 200, dx = 800, dy = 300 } },
        Box { order = -5, w = 1080, h = 1920, Button { "lowest", w = 1080, h = 1920 } } })");
    for (const char* name : {"behind", "small", "off", "group", "lowest"}) Listen(name);
    for (const auto& [at, tapped] : {std::pair{Vec{300, 300}, ""},  // the fill blocks it
                                     {Vec{300, 900}, "behind "},    // unless `blocks` is false
                                     {Vec{120, 120}, "small "},
                                     {Vec{170, 130}, "small "},  // small buttons get touches close to them
                                     {Vec{200, 130}, ""},
                                     {Vec{900, 100}, ""},  // a disabled button still blocks the ones behind it
                                     {Vec{900, 400}, ""},
                                     {Vec{900, 1800}, "behind "}}) {
        stage.input.Tap(at);
        EXPECT_EQ(TakeLog(), tapped) << at.x << " " << at.y;
    }
    std::string under;
    for (const Node* const node : stage.input.NodesAt({120, 120})) under += node->name.empty() ? "" : node->name + " ";
    EXPECT_EQ(under, "small behind stage lowest ") << "from front to back";
}

TEST_F(InputTest, MovedAndRotatedNodesAreTouchedWhereTheyAreDrawn) {
    Show(R"(return Window { Button { "button", w = 400, h = 120, dx = 200, dy = 200, turn = 90 } })");
    Listen("button");
    stage.input.Tap({250, 260});
    EXPECT_EQ(TakeLog(), "");
    stage.input.Tap({400, 420});
    EXPECT_EQ(TakeLog(), "button ");
    Find("button").ChangePose().offset = {0, 1000};
    stage.input.Tap({400, 1420});
    EXPECT_EQ(TakeLog(), "button ");
}

TEST_F(InputTest, SecondTapDoesNotHitANodeThatHasJustAppeared) {
    Show(R"(return Window { Row { Button { "buy", w = 300, h = 200 }, Button { "next", w = 300, h = 200 } },
        Button { "sell", w = 300, h = 200, active = false } })");
    for (const char* const name : {"buy", "next", "sell"}) Listen(name);
    Find("buy").Tapped.Connect([this] { Find("sell").SetActive(true); });
    const auto tap = [this](Vec at, double seconds) {
        RunFor(seconds);
        stage.input.Tap(at);
        return TakeLog();
    };
    EXPECT_EQ(tap({290, 100}, 1), "buy ");
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(tap({270, 110}, 0.2), "") << "it has just appeared, so all further taps are ignored";
    EXPECT_EQ(tap({270, 110}, 0.4), "sell ");
    EXPECT_EQ(tap({270, 110}, 0.1), "sell ");
    EXPECT_EQ(tap({310, 110}, 0.1), "next ") << "it has been there before";
    Find("sell").Destroy();
    EXPECT_EQ(tap({310, 110}, 0.1), "next ");
}

TEST_F(InputTest, QuickTapsContinueWhereAButtonHasGone) {
    Show(R"(return Window { Box { "story", w = 300, h = 200 }, Button { "close", abs = true, w = 300, h = 200 } })");
    for (const char* const name : {"story", "close"}) Listen(name);
    Find("close").Tapped.Connect([this] { Find("close").SetActive(false); });
    for (int i = 0; i < 4; ++i) {
        stage.input.Tap({150, 100});
        RunFor(0.2);
    }
    EXPECT_EQ(TakeLog(), "close story story ") << "only the second tap is ignored";
}

TEST_F(InputTest, DragIsNotATap) {
    Show(
        R"(return Window { Scroll { "list", w = 600, h = 400, Button { "a", h = 300 }, Button { "b", h = 300 }, Button { "c", h = 300 } } })");
    for (const char* name : {"a", "b"}) Listen(name);
    Scroll& list = Find<Scroll>("list");
    Drag({300, 290}, {300, 280}, 2);
    EXPECT_EQ(TakeLog(), "a ") << "a small movement is still a tap";
    EXPECT_EQ(list.Offset(), 0);
    Drag({300, 390}, {300, 290}, 20);
    EXPECT_EQ(TakeLog(), "");
    EXPECT_GT(list.Offset(), 60);
    RunFor(3);
    list.SetOffset(300);
    stage.input.Tap({300, 100});
    EXPECT_EQ(TakeLog(), "b ");
    Drag({300, 100}, {300, 390});
    RunFor(3);
    EXPECT_EQ(list.Offset(), 0) << "returns from beyond its end";
    stage.input.PointerDown({300, 100}, 1);
    stage.input.PointerDown({300, 350}, 2);
    stage.input.PointerUp({300, 350}, 2);
    EXPECT_EQ(TakeLog(), "") << "other fingers are ignored";
    stage.input.PointerUp({300, 100}, 1);
    EXPECT_EQ(TakeLog(), "a ");
}

TEST_F(InputTest, NestedScrollViewsShareADrag) {
    Show(R"(return Window { Scroll { "page", w = 600, h = 600, gap = 20,
        Scroll { "shelf", flow = "row", w = "fill", pages = true, Box { w = "fill", h = 300, fill = "paper" }, Box { w = "fill", h = 300 }, Box { w = "fill", h = 300 } },
        Scroll { "inner", w = "fill", h = 300, Box { w = 600, h = 400 } }, Box { w = 600, h = 900 } } })");
    Scroll& page = Find<Scroll>("page");
    Scroll& shelf = Find<Scroll>("shelf");
    Scroll& inner = Find<Scroll>("inner");
    EXPECT_EQ(shelf.Pages(), 3);
    Drag({500, 100}, {100, 120});
    RunFor(2);
    EXPECT_EQ(shelf.Offset(), 600) << "stops at the next whole page";
    EXPECT_EQ(page.Offset(), 0);
    Drag({300, 550}, {300, 350});
    RunFor(3);
    EXPECT_EQ(inner.Offset(), 100);
    EXPECT_EQ(page.Offset(), 0);
    Drag({300, 550}, {300, 450});
    RunFor(3);
    EXPECT_GT(page.Offset(), 50) << "at its end, a scroll view leaves the drag to the outer one";
    page.SetOffset(0);
    stage.input.Wheel({300, 100}, {0, -1});
    RunFor(2);
    EXPECT_GT(page.Offset(), 100);
}

TEST_F(InputTest, ShortSlowDragTurnsOnlyPagesWithEasyTurns) {
    for (const auto& [attribute, offset] : {std::pair{"", 0}, {"easyTurns = true,", 600}}) {
        Node& window = Show(fmt::format(R"(return Window {{ Scroll {{ "shelf", flow = "row", w = 600, pages = true, {}
            Box {{ w = "fill", h = 300, fill = "paper" }}, Box {{ w = "fill", h = 300 }} }} }})",
                                        attribute));
        Drag({500, 100}, {400, 100}, 60);
        RunFor(2);
        EXPECT_EQ(window.FindNode<Scroll>("shelf")->Offset(), offset) << attribute;
    }
}

TEST_F(InputTest, KeysArePassedFromFrontToBack) {
    Show(
        R"(return Window { fill = "page", Button { "home", hotkey = "escape" }, Button { "read", hotkey = "space" } })");
    for (const char* name : {"home", "read"}) Listen(name);
    Node& dialog = Show(R"(return Window { dim = .4, Button { "close", hotkey = "escape" } })");
    Listen("close");
    stage.input.PressKey({Key::Escape});
    stage.input.PressKey({Key::Space});
    EXPECT_EQ(TakeLog(), "close ") << "covered nodes don't get keys";
    dialog.Destroy();
    stage.input.PressKey({Key::Escape});
    stage.input.PressKey({Key::Space});
    EXPECT_EQ(TakeLog(), "home read ");
}

TEST_F(InputTest, WindowCanBeDestroyedFromAnyCallback) {
    for (const std::string when : {"pressed", "released", "tapped", "dragged", "scrolled", "changed", "key", "focus"}) {
        Node& window = Show(
            R"(return Window { Scroll { "list", w = 600, h = 600, Toggle { "button", w = 600, h = 300 }, Field { "field" }, Box { h = 900, w = 10 } } })");
        const Ref<Node> ref(window);
        const auto kill = [&](const std::string& now) {
            if (now == when && ref) ref->Destroy();
        };
        Toggle& button = Find<Toggle>("button");
        button.Pressed.Connect([&](const Touch&) { kill("pressed"); });
        button.Released.Connect([&](const Touch&) { kill("released"); });
        button.Tapped.Connect([&] { kill("tapped"); });
        button.Changed.Connect([&](bool) { kill("changed"); });
        button.KeyPressed.Connect([&](KeyPress&) { kill("key"); });
        if (when == "dragged") button.Dragged.Connect([&](const Touch&) { kill("dragged"); });
        Find<Scroll>("list").Scrolled.Connect([&](float) { kill("scrolled"); });
        Find<TextField>("field").FocusChanged.Connect([&](bool) { kill("focus"); });
        stage.input.PressKey({Key::Enter});
        stage.input.Tap({300, 100});
        stage.input.PressKey({Key::Enter});
        stage.input.Tap({300, 350});
        stage.input.TypeText("x");
        Drag({300, 200}, {300, 50});
        loop.Step(0.5);
        EXPECT_FALSE(ref) << when;
    }
}

TEST_F(InputTest, TextFieldCanBeEdited) {
    Show(R"(return Window { Field { "name", max_length = 8 } })");
    TextField& field = Find<TextField>("name");
    field.accepts = [](char32_t letter) { return letter != '!'; };
    std::string submitted;
    field.Submitted.Connect([&](const std::string& text) { submitted = text; });
    stage.input.Tap(field);
    const auto type = [this](const std::string& keys) {
        for (const char key : keys) switch (key) {
                case '<': stage.input.PressKey({Key::Left}); break;
                case '>': stage.input.PressKey({Key::Right}); break;
                case '[': stage.input.PressKey({Key::Left, false, true}); break;
                case '#': stage.input.PressKey({Key::Backspace}); break;
                case '~': stage.input.PressKey({Key::Delete}); break;
                case 'A': stage.input.PressKey({Key::A, true}); break;
                case 'C': stage.input.PressKey({Key::C, true}); break;
                case 'X': stage.input.PressKey({Key::X, true}); break;
                case 'V': stage.input.PressKey({Key::V, true}); break;
                case 'e': stage.input.TypeText("é"); break;
                default: stage.input.TypeText(std::string(1, key));
            }
    };
    for (const auto& [keys, text] : {std::pair{"ann", "ann"},
                                     {"!", "ann"},
                                     {"<<#o", "onn"},
                                     {"Ae", "é"},
                                     {"~#", ""},
                                     {"<b>&</b>", "<b>&</b>"},
                                     {"AX", ""},
                                     {"abV", "ab<b>&</"},  // as much as fits
                                     {"Aoe1[[X", "o"},
                                     {"VV", "oé1é1"},
                                     {"A#eee<#", "éé"}}) {
        if (std::string(keys) == "<b>&</b>")
            stage.input.TypeText(keys);
        else
            type(keys);
        EXPECT_EQ(field.GetText(), text) << keys;
    }
    stage.input.PressKey({Key::Enter});
    EXPECT_EQ(submitted, "éé");
    stage.input.Tap({500, 1500});
    stage.input.TypeText("x");
    EXPECT_EQ(field.GetText(), "éé");
    EXPECT_EQ(stage.input.Focus(), nullptr);
}

TEST_F(InputTest, InvalidCharactersAreNotPasted) {
    Show(R"(return Window { Field { "name" } })");
    stage.input.Tap(Find("name"));
    for (const char* const pasted : {"A\xC1\x81\xC1\x81", "n\xED\xA0\x80\xFF", "n\n\xE2\x82"}) {
        CopyToClipboard(pasted);
        stage.input.PressKey({.key = Key::V, .control = true});
    }
    stage.input.TypeText("é");
    EXPECT_EQ(Find<TextField>("name").GetText(), "Anné");
}

// The button is above the on-screen keyboard while the player types.
TEST_F(InputTest, TapCountsEvenIfTheButtonMovesWhenTheFieldLosesTheFocus) {
    Show(
        R"(return Window { Column { "card", dy = 800, Field { "name", w = 600 }, Button { "send", w = 600, h = 150 } } })");
    Listen("send");
    Find<TextField>("name").FocusChanged.Connect([this](bool hasFocus) {
        Animate(Find("card"), {Property::OffsetY, {}, hasFocus ? -400.f : 0.f, 0.2f});
    });
    stage.input.Tap(Find("name"));
    RunFor(0.5);
    const Vec button = Find("send").OnStage().Middle();
    stage.input.PointerDown(button);
    RunFor(0.15);
    stage.input.PointerUp(button);
    EXPECT_EQ(TakeLog(), "send ");
    EXPECT_EQ(stage.input.Focus(), nullptr);
}

TEST_F(InputTest, OnScreenKeyboardClosesWithTheWindow) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
    Node& window = Show(R"(return Window { Field { "name" } })");
    stage.input.Tap(Find("name"));
    EXPECT_TRUE(SDL_IsTextInputActive());
    window.Destroy();
    loop.Step(0);
    EXPECT_FALSE(SDL_IsTextInputActive());
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

TEST_F(InputTest, TabScrollsToTheNextField) {
    Show(
        R"(return Window { Scroll { "page", w = 800, h = 500, Field { "name" }, Box { h = 900 }, Field { "address" } } })");
    stage.input.Tap(Find("name"));
    stage.input.PressKey({Key::Tab});
    RunFor(1);
    const Rect address = Find("address").OnStage();
    EXPECT_LE(address.y + address.h, 500);
}

TEST_F(InputTest, PageStaysShownWhenTheWindowIsResized) {
    Show(R"(return Scroll { "shelf", flow = "row", w = "fill", h = 300, pages = true,
        Box { w = "fill", h = 300 }, Box { w = "fill", h = 300 }, Box { w = "fill", h = 300 } })");
    Scroll& shelf = Find<Scroll>("shelf");
    shelf.GoToPage(2);
    RunFor(2);
    for (const Vec window : {Vec{1440, 1920}, Vec{1080, 1920}}) {
        screen.Resize(window * 0.1f);
        loop.Step(0.01);
        EXPECT_EQ(shelf.Offset(), 2 * window.x);
    }
}

TEST_F(InputTest, ListThatShrinksWhileItScrollsEndsAtItsLastRow) {
    Show(
        R"(return Window { Scroll { "list", w = 600, h = 400, Box { w = 600, h = 900 }, Box { "more", w = 600, h = 900 } } })");
    Scroll& list = Find<Scroll>("list");
    list.GoTo(1400);
    RunFor(0.1);
    Find("more").SetActive(false);
    RunFor(2);
    EXPECT_EQ(list.Offset(), 500);
}

TEST_F(InputTest, UpAndDownKeysMoveTheCaret) {
    Show(R"(return Window { Field { "letter", multiline = true, w = 700, h = 400 }, Field { "name" } })");
    TextField& letter = Find<TextField>("letter");
    stage.input.SetFocus(&letter);
    const struct {
        const char* text;
        std::vector<Key> keys;  // from the end of the text
        const char* written;    // `|` marks the caret
    } cases[] = {
        {"lines\nof\nwords", {Key::Up}, "lines\nof|\nwords"},
        {"lines\nof\nwords", {Key::Up, Key::Up}, "lines|\nof\nwords"},
        {"lines\nof\nwords", {Key::Up, Key::Up, Key::Up}, "|lines\nof\nwords"},
        {"lines\nof\nwords", {Key::Up, Key::Up, Key::Down, Key::Down}, "lines\nof\nwords|"},
        {"lines\nof\nwords", {Key::Up, Key::Left, Key::Down, Key::Down}, "lines\nof\nwords|"},
        {"lines\nof\nwords", {Key::Home, Key::Down, Key::Down}, "lines\nof\n|words"},
        {"lines\n", {Key::Up}, "|lines\n"},
        {"lines\n", {Key::Up, Key::Down, Key::Down}, "lines\n|"},
        {"", {Key::Up, Key::Down}, "|"},
        // A line that is wrapped into two, of which the first one is shorter.
        {"iii WWWWWWWWWWWWWWW", {Key::Up}, "iii| WWWWWWWWWWWWWWW"},
    };
    for (const auto& [text, keys, written] : cases) {
        letter.SetText(text);
        loop.Step(0);
        for (const Key key : keys) EXPECT_TRUE(stage.input.PressKey({key}));
        stage.input.TypeText("|");
        EXPECT_EQ(letter.GetText(), written) << keys.size();
    }

    letter.SetText("one\ntwo");
    loop.Step(0);
    stage.input.PressKey({.key = Key::Up, .shift = true});
    stage.input.PressKey({Key::Delete});
    EXPECT_EQ(letter.GetText(), "one");
    stage.input.SetFocus(&Find("name"));
    EXPECT_FALSE(stage.input.PressKey({Key::Up})) << "a field with a single line doesn't use the key";
}

TEST_F(InputTest, TogglesAndSlidersReactToTouches) {
    Show(
        R"(return Window { Column { Toggle { "switch" }, Choice { group = "size", { "s", text = "S", is_on = true }, { "m", text = "M" } },
        Slider { "volume", filled = .5 } } })");
    stage.input.Tap(Find("switch"));
    stage.input.Tap(Find("switch"));
    stage.input.Tap(Find("m"));
    EXPECT_TRUE(Find<Toggle>("switch").IsOn()) << "a double tap switches once";
    EXPECT_FALSE(Find<Toggle>("s").IsOn());
    stage.input.Tap(Find("m"));
    EXPECT_TRUE(Find<Toggle>("m").IsOn()) << "one of a group stays on";
    Slider& volume = Find<Slider>("volume");
    float heard = -1;
    volume.Changed.Connect([&](float value) { heard = value; });
    const Rect rect = volume.OnStage();
    Drag(rect.Middle(), {rect.x + rect.w + 300, rect.Middle().y + 10});
    EXPECT_EQ(heard, 1);
    loop.Step(0);
    EXPECT_EQ(volume.FindNode("knob")->OnStage().x, rect.x + rect.w - 60);
}

}  // namespace
}  // namespace Quenvel
