#include <future>

#include "engine/loop/jobs.h"
#include "engine/render/picture.h"
#include "engine/view/attributes.h"
#include "engine/view/pic.h"
#include "tests/engine/logged.h"
#include "tests/engine/view/view_test.h"

namespace Quenvel {
namespace {

struct LayoutCase {
    const char* about;
    const char* code;
    std::vector<Rect> places;  // of the elements a, b, c, on the stage
};

class LayoutCases : public ViewTest, public testing::WithParamInterface<LayoutCase> {};

TEST_P(LayoutCases, ElementsHaveTheExpectedPositions) {
    Show(GetParam().code);
    char name = 'a';
    for (const Rect& place : GetParam().places) {
        const Rect rect = Find(std::string(1, name)).OnStage();
        EXPECT_EQ(rect, place) << name << " is at " << rect.x << " " << rect.y << ", " << rect.w << " x " << rect.h;
        ++name;
    }
}

class ListTextTest : public ViewTest {};

TEST_F(ListTextTest, EntriesThatDoNotFitAreLeftOut) {
    Show(
        R"(return Window { Column { w = 200, Text { "few", lines = 1, size = 32, list = " - ", text = "Romance - Comedy - Mystery" },
             Text { "one", lines = 1, size = 32, list = " - ", text = "A very long name of a genre - Mystery" } },
             Text { "all", lines = 1, size = 32, list = " - ", text = "Romance - Comedy - Mystery" } })");
    EXPECT_EQ(Find<Text>("few").Letters(), 7);
    EXPECT_EQ(Find<Text>("one").Letters(), 27);
    EXPECT_EQ(Find<Text>("all").Letters(), 26);
}

INSTANTIATE_TEST_SUITE_P(
    All, LayoutCases,
    testing::Values(
        LayoutCase{
            "row: grow shares the rest, fill takes the row's height",
            R"(return Window { Row { w = 460, gap = 20, p = 10, Box { "a", w = 100, h = 60 }, Box { "b", grow = 1, h = 20 },
                      Box { "c", grow = 2, h = "fill" } } })",
            {{10, 10, 100, 60}, {130, 30, 100, 20}, {250, 10, 200, 60}}},
        LayoutCase{
            "column: the edge belongs to the height, justify between",
            R"(return Window { Column { w = 200, h = 300, justify = "between", edge = "edge", edge_h = 10, align = "end",
                      Box { "a", w = 50, h = 50 }, Box { "b", w = "fill", h = 50 }, Box { "c", w = 50, h = 50, dx = 5, dy = -5 } } })",
            {{150, 0, 50, 50}, {0, 120, 200, 50}, {155, 235, 50, 50}}},
        LayoutCase{
            "stack: anchors inside the padding, abs outside of it",
            R"(return Window { Stack { w = 400, h = 400, p = 40, Box { "a", w = 100, h = 100, anchor = "bottom right" },
                      Box { "b", w = 100, h = 100, anchor = "center" }, Box { "c", w = 100, h = 100, abs = true, anchor = "top right", dy = -30 } } })",
            {{260, 260, 100, 100}, {150, 150, 100, 100}, {300, -30, 100, 100}}},
        LayoutCase{
            "shares of the available space, and a minimum",
            R"(return Window { Stack { w = 400, h = 400, Box { "a", w = "50%", h = "25%", anchor = "bottom right" },
                      Box { "b", w = 10, h = "10%", min_h = 80 } } })",
            {{200, 300, 200, 100}, {0, 0, 10, 80}}},
        LayoutCase{
            "boxes fit their content, within minimum and maximum",
            R"(return Window { Column { "a", px = 10, py = 5, Column { "b", min_w = 300, min_h = 80, Box { w = 20, h = 20 } },
                      Row { "c", max_w = 100, Box { w = 500, h = 10 } } } })",
            {{0, 0, 320, 100}, {10, 5, 300, 80}, {10, 85, 100, 10}}},
        LayoutCase{
            "grid: equal columns, rows as high as their highest element",
            R"(return Window { Grid { w = 320, columns = 2, gap = 20, Box { "a", w = "fill", h = 30 }, Box { w = "fill", h = 70 },
                      Box { "b", w = "fill", ratio = 2 }, Box { "c", w = 50, h = "fill" } } })",
            {{0, 0, 150, 30}, {0, 90, 150, 300}, {170, 90, 50, 300}}},
        LayoutCase{
            "wrap: an element without enough space begins a new row",
            R"(return Window { Column { Box { flow = "wrap", w = 320, gap = 20, Box { "a", w = 150, h = 30 }, Box { w = 150, h = 70 },
                      Box { "b", w = 500, h = 10 }, Box { w = 10, h = 10 } }, Box { "c", w = 10, h = 10 } } })",
            {{0, 0, 150, 30}, {0, 90, 500, 10}, {0, 130, 10, 10}}},
        LayoutCase{
            "an invisible box takes up space, an inactive one doesn't",
            R"(return Window { Column { Box { w = 10, h = 50, active = false }, Box { w = 10, h = 50, visible = false },
                      Box { "a", w = 10, h = 50 } } })",
            {{0, 50, 10, 50}}}),
    [](const auto& tested) { return "Case" + std::to_string(tested.index); });

class LayoutTest : public ViewTest {};

TEST_F(LayoutTest, ChangedNodesMoveTheOthers) {
    Show(R"(return Window { Column { w = 500,
        Text { "text", w = "fill", text = "short" }, Box { "below", w = 10, h = 10 } } })");
    const float before = Find("below").OnStage().y;
    Text& text = Find<Text>("text");
    text.SetText("A text that is so long that it needs more than the one line that it had before");
    EXPECT_GT(text.NaturalSize(500).y, before);  // known before anything is laid out or drawn
    loop.Step(0);
    EXPECT_EQ(Find("below").OnStage().y, text.Place().h);
    text.SetActive(false);
    loop.Step(0);
    EXPECT_EQ(Find("below").OnStage().y, 0);
    // Changed while it was inactive.
    text.SetText("short");
    text.SetActive(true);
    loop.Step(0);
    EXPECT_EQ(Find("below").OnStage().y, before);
}

TEST_F(LayoutTest, TextIsAsWideAsItsCurrentContent) {
    Show("return Window { Column { w = 700, align = .5, Text { \"share\" } } }");
    Text& share = Find<Text>("share");
    for (int percent = 0; percent < 40; ++percent) {
        share.SetText(std::to_string(percent) + "%");
        if (percent % 3 == 0) share.NaturalSize();  // measuring it in between must not matter
        loop.Step(0);
        EXPECT_EQ(share.Lines(), 1) << percent;
        EXPECT_EQ(share.Place().w, share.NaturalSize().x) << percent;
    }
}

TEST_F(LayoutTest, LastLineHasMoreThanOneWordUnlessThePlayerTypes) {
    Show("return Window { Text { \"text\", w = 700 }, Field { \"field\", multiline = true, w = 700, h = 400 } }");
    for (const char* const name : {"text", "field"}) {
        Text& text = std::string_view(name) == "text" ? Find<Text>(name) : *Find(name).FirstOf<Text>();
        const auto wordsInLastLine = [&](std::string words) {
            Find(name).SetText(words);
            loop.Step(0);
            const float last = text.CaretBefore(text.Letters()).y;
            int count = 0;
            for (int i = 0; i < text.Letters(); ++i)
                if ((i == 0 || words[static_cast<std::size_t>(i - 1)] == ' ') && text.CaretBefore(i).y == last) ++count;
            return count;
        };
        std::string words = "ferry";
        while (text.Lines() < 2) wordsInLastLine(words += " ferry");
        EXPECT_EQ(wordsInLastLine(words), std::string_view(name) == "text" ? 2 : 1) << name;
        const std::string wide(words.size() / 2, 'x');
        EXPECT_EQ(wordsInLastLine("a " + wide + "x " + wide + "x"), 1) << "both together are too wide";
        EXPECT_EQ(wordsInLastLine(wide + wide + " y"), 1) << "the first line would be empty";
    }
}

TEST_F(LayoutTest, LastLineOfWordsThatStayTogetherIsNotLengthened) {
    Show("return Window { Text { \"text\", w = 430, style = \"strong\" } }");
    Text& text = Find<Text>("text");
    const std::string words = "2 Gratisantworten am\u00a0Tag";
    text.SetText(words);
    loop.Step(0);
    const auto lineOf = [&](const char* word) { return text.CaretBefore(static_cast<int>(words.find(word))).y; };
    EXPECT_EQ(lineOf("Gratis"), lineOf("2"));
    EXPECT_GT(lineOf("am"), lineOf("2"));
}

TEST_F(LayoutTest, CentredTextHasBalancedLinesAndBreaksNoWord) {
    Show("return Window { Text { \"left\" }, Text { \"center\", text_align = \"center\" } }");
    const auto width = [&](const char* text, const char* words, float space) {
        Find<Text>(text).SetText(words);
        return Find<Text>(text).NaturalSize(space).x;
    };
    constexpr const char* sentence = "Nobody knows what the last ferry carries over";
    EXPECT_LT(width("center", sentence, 800), 0.8f * width("left", sentence, 800));
    const float longest = width("left", "Hintereinandergehen", 1000);
    EXPECT_GE(width("center", "Das Hintereinandergehen ist zu lernen", longest + 20), longest);
}

TEST_F(LayoutTest, IconsDifferInTheDarkTheme) {
    Write("icon", "return Icon { src = 'close' }");
    const std::unique_ptr<Node> icon = layouts.Build("icon");
    const PicturePtr usual = static_cast<Pic&>(*icon).Shown();
    layouts.theme.SetDark(true);
    EXPECT_NE(static_cast<Pic&>(*icon).Shown(), usual);
}

TEST_F(LayoutTest, StateAttributesAreAppliedInOrder) {
    for (int run = 0; run < 20; ++run) {  // the order of Lua tables is different each time
        Write("off", "return Button { is_enabled = false }");
        const std::unique_ptr<Node> button = layouts.Build("off");
        EXPECT_EQ(button->GetLook().edge.Get(), button->GetLook().fill.Get())
            << "the edge of a disabled button is invisible";
    }
}

TEST_F(LayoutTest, InvalidLayoutIsLoggedOnceAndCanBeClosed) {
    for (const auto& [code, said] :
         {std::pair{"return Window {\n  Text { text = 'unfinished }", "faulty.lua:2"},
          {"return Window {\n  Text { style = 'nonsense' } }", "faulty.lua:2: no such text style: nonsense"},
          {"return Window {\n\n  { w = 5 } }", "a table that isn't a node"},
          {"while true do end", "runs without end"},
          {"return os.remove('x')", "faulty.lua:1"},
          {"return Layout 'faulty'", "faulty"},
          {"", "returns no layout"}}) {
        Write("faulty", code);
        Node* node = nullptr;
        const std::string log = Logged([&] {
            node = &static_cast<Node&>(stage.Root().Adopt(layouts.Build("faulty")));
            layouts.Build("faulty");
        });
        EXPECT_NE(log.find(said), std::string::npos) << code << " said " << log;
        EXPECT_EQ(std::ranges::count(log, '\n'), 1) << log;
        loop.Step(0);
        bool closed = false;
        Find<Button>("closeButton").Tapped.Connect([&closed] { closed = true; });
        EXPECT_TRUE(stage.input.PressKey({Key::Escape}));
        EXPECT_TRUE(closed);
        node->Destroy();
    }
    // An invalid value doesn't affect the rest.
    const std::string log = Logged([&] { Show("return Window {\n Box { 'a', w = 'wide', h = 40 } }"); });
    EXPECT_NE(log.find("shown.lua:2: w: no such value: wide"), std::string::npos) << log;
    EXPECT_EQ(Find("a").Place().h, 40);
}

// --- Panels ----------------------------------------------------------------------------------------------------------

class Row : public Panel {
  public:
    Element<Text> label{this, "label"};
};

class TestWindow : public Panel {
  public:
    Element<Text> title{this, "title"};
    Element<Button> missing{this, "missing"};
    Element<Row> first{this, "first"};
    Element<Row> missingRow{this, "missingRow", Optional};
    Setting<float> delay{this, "delay", 0.5f};
    Setting<std::string> source{this, "source", "menu"};
    Copies<Row> rows{this, "row"};
    Copies<Row> missingRows{this, "missingRows"};
    std::string atCreation;

  private:
    void OnCreated() override { atCreation = title->GetText(); }
};

TEST_F(LayoutTest, PanelMembersAreBoundByName) {
    Write("test_window",
          R"(return Window { delay = 2, Text { "title", text = "Hello" }, Column { "list", Text { "before" },
        Row { "row", template = true, Text { "label", text = "?" } }, Text { "after" } }, Stack { "first", Text { "label" } } })");
    TestWindow* opened = nullptr;
    const std::string log = Logged([&] { opened = &Open<TestWindow>(stage.Root()); });
    EXPECT_NE(log.find("Layout test_window.lua: no element missing for"), std::string::npos) << log;
    EXPECT_EQ(log.find("missingRow "), std::string::npos) << log;
    TestWindow& window = *opened;
    EXPECT_EQ(window.atCreation, "Hello");
    EXPECT_EQ(window.delay, 2);
    EXPECT_EQ(*window.source, "menu");
    window.first->label->SetText("bound");
    EXPECT_EQ(Find("first").FirstOf<Text>()->GetText(), "bound");

    window.missing->SetText("invisible");
    window.missing->Tapped.Connect(&window, [] {});
    window.missingRow->label->SetText("invisible");
    window.missingRows.Add().label->SetText("invisible");
    EXPECT_FALSE(window.missing.Exists());

    const auto show = [&window](const std::vector<std::string>& texts) {
        window.rows.Show(texts, [](Row& row, const std::string& text) { row.label->SetText(text); });
    };
    const auto shown = [this] {
        std::string names;
        for (const Node* const node : Find("list").Nodes())
            if (node->IsActive())
                names += (node->FirstOf<Text>() ? node->FirstOf<Text>()->GetText() : node->name) + " ";
        return names;
    };
    show({"1", "2", "3"});
    EXPECT_EQ(shown(), "before 1 2 3 after ");
    const Ref<Row> kept(window.rows[0]);
    show({"4"});
    EXPECT_EQ(shown(), "before 4 after ");
    EXPECT_EQ(kept->label->GetText(), "4");
    window.rows[0].Destroy();
    show({"5", "6"});
    EXPECT_EQ(shown(), "before 5 6 after ");
}

class Countdown : public Component {
  public:
    explicit Countdown(const boost::json::value& value) : from(Attribute::Number(value, "from", 3)) {}
    float from;
};

TEST_F(LayoutTest, AttributeAddsItsBehaviour) {
    RegisterAttribute<Countdown>("countdown");
    Show(R"(return Window { Text { "a", countdown = { from = 7 } }, Text { "b", countdown = true } })");
    EXPECT_EQ(Find("a").Find<Countdown>()->from, 7);
    EXPECT_EQ(Find("b").Find<Countdown>()->from, 3);
}

TEST_F(LayoutTest, PostponedDrawingHappensInTheNextFrame) {
    const auto middle = [this] { return screen.ReadPixels().At(54, 96); };
    Show(R"(return Window { Box { fill = "teal", w = 1080, h = 1920 } })");
    const auto before = middle();
    stage.PostponeDrawing();
    Show(R"(return Window { Box { fill = "inlay", w = 1080, h = 1920 } })");
    EXPECT_EQ(middle(), before);
    stage.PostponeDrawing();
    loop.Step(0);
    EXPECT_NE(middle(), before);
}

TEST_F(LayoutTest, PostponedDrawingWaitsBrieflyForPictures) {
    Jobs jobs{2};
    Node& page = Show(R"(return Window { Box { w = "fill", h = "fill", fill = "inlay" },
        Stack { "new", w = "fill", h = "fill", fill = "teal", active = false, Pic { "picture", w = 10, h = 10 } } })");
    const auto middle = [this] { return screen.ReadPixels().At(54, 96); };
    const auto isOldFrame = [&, before = middle()] { return middle() == before; };
    std::promise<std::string> content;
    const auto show = [&](const std::string& name) {
        page.FindNode<Pic>("picture")->SetPicture(
            LoadPicture({PictureSource{name, [file = content.get_future().share()] { return file.get(); }}}));
        stage.PostponeDrawing();
        page.FindNode("new")->SetActive(true);
        loop.Step(0.01);
        loop.Step(0.01);
    };
    show("quick");
    EXPECT_TRUE(isOldFrame());
    content.set_value(R"(<svg xmlns="http://www.w3.org/2000/svg" width="10" height="10"/>)");
    jobs.WaitUntilIdle();
    loop.Step(0.01);
    EXPECT_FALSE(isOldFrame());

    page.FindNode("new")->SetActive(false);
    loop.Step(0.01);
    content = {};
    show("slow");
    EXPECT_TRUE(isOldFrame());
    RunFor(0.2);
    EXPECT_FALSE(isOldFrame()) << "the picture takes too long";
    content.set_value("");
}

}  // namespace
}  // namespace Quenvel
