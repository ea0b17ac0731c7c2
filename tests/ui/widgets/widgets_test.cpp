#include "core/config/remote_config_provider.h"
#include "engine/motion/motion.h"
#include "engine/view/clipboard.h"
#include "engine/view/node_kinds.h"
#include "tests/ui/widgets/widget_test.h"
#include "ui/localization/localization.h"
#include "ui/widgets/adaptive_slider.h"
#include "ui/widgets/counting_progress.h"
#include "ui/widgets/safe_area.h"
#include "ui/widgets/show_hide_button.h"
#include "ui/widgets/small_widgets.h"
#include "ui/widgets/time_filling_slider.h"
#include "ui/widgets/timer_text.h"
#include "ui/widgets/top_panel.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {
namespace {

class ComposedShopWindow : public DefaultWindow {};

TEST_F(WidgetTest, ToggleEndsInItsLastState) {
    Show("Toggle { 'sound', anchor = 'center' }");
    Toggle& toggle = Find<Toggle>("sound");
    const Node& knob = Find("knob");
    const float off = knob.OnStage().x;
    const auto settled = [&] {
        game.RunFor(0.3);
        return knob.OnStage().x - off;
    };
    toggle.SetOn(true);
    const float way = settled();
    EXPECT_GT(way, 20);

    toggle.Tap();
    toggle.Tap();
    EXPECT_TRUE(toggle.IsOn());
    EXPECT_EQ(settled(), way);

    toggle.SetOn(false);
    game.RunFor(0.04);
    const float before = knob.OnStage().x;
    toggle.SetOn(true);  // reverses from its current position
    game->engine.stage.LayOut();
    EXPECT_NEAR(knob.OnStage().x, before, 1);
    EXPECT_EQ(settled(), way);

    toggle.SetOn(false);
    game.RunFor(0.04);
    toggle.SetActive(false);
    game.RunFor(0.3);
    toggle.SetActive(true);
    EXPECT_EQ(settled(), 0);
    toggle.Tap();
    EXPECT_TRUE(toggle.IsOn());
}

TEST_F(WidgetTest, TimedBarStopsWhileItIsPaused) {
    Show(R"(Row { "timer", w = 600, fillTimer = { seconds = 4, drains = true },
        PageProgress { "bar", grow = 1 }, Text { "seconds" } })");
    TimeFillingSlider& timer = *Find("timer").Find<TimeFillingSlider>();
    int filled = 0;
    timer.StartFill([&filled] { ++filled; });
    EXPECT_EQ(TextOf("seconds"), "4");
    game.RunFor(3);
    EXPECT_EQ(TextOf("seconds"), "1");
    EXPECT_NEAR(Find("bar").Filled(), 0.25, 0.02);
    timer.SetPaused(true);
    game.RunFor(5);
    EXPECT_EQ(filled, 0);
    timer.SetPaused(false);
    game.RunFor(5);
    EXPECT_EQ(filled, 1);

    timer.StartFill([] { FAIL() << "it was reset"; });
    timer.ResetFill();
    game.RunFor(5);
}

TEST_F(WidgetTest, BubblesAreSortedAndLimited) {
    RemoteConfigProvider::Get().Override(keys::BubblesListData,
                                         R"({"Order": {"a": 2, "b": 1, "c": 0}, "MaxBubbles": 2})");
    const Node& row = *Show(R"(Row { "row", bubbles = true, Box { "a" }, Box { "c", hasTimer = true }, Box { "b" } })")
                           .FindNode("row");
    const auto shown = [&row] {
        std::string names;
        for (const Node* const bubble : row.Nodes()) names += bubble->IsActive() ? bubble->name : "-";
        return names;
    };
    EXPECT_EQ(shown(), "ba-");
    Find("c").SetActive(true);
    Find("b").SetActive(false);
    game.RunFor(1.1);
    EXPECT_EQ(shown(), "-ac");
}

TEST_F(WidgetTest, CopyButtonCopiesAndShowsANotice) {
    Show(
        R"(Text { "code", text = "Ann &amp; 7" }, Button { "copy", text = "Copy", anchor = "bottom", copies = "code", notice = "copied" },
        Toast { "copied", text = "Copied", flashes = true })");
    EXPECT_FALSE(Find("copied").IsVisible());
    game.Tap("copy");
    EXPECT_EQ(ClipboardText(), "Ann & 7");
    EXPECT_TRUE(Find("copied").IsVisible());
    game.RunFor(2.2);
    EXPECT_FALSE(Find("copied").IsVisible());
}

TEST_F(WidgetTest, LabelsOfAGroupShrinkToTheSameSize) {
    Show(R"(Column { w = 300, p = 20, Text { "short", text = "Yes", textGroup = "answers" } },
        Column { w = 300, p = 20, anchor = "bottom", Text { "long", textKey = "TXT_TRY_AGAIN_LATER", textGroup = "answers" } })");
    Text& shortOne = Find<Text>("short");
    Text& longOne = Find<Text>("long");
    longOne.SetText("A rather long answer");
    Localization::SetLanguage("de");
    game.RunFor(0.1);
    const float inGerman = shortOne.Style().size;
    EXPECT_EQ(longOne.Style().size, inGerman);
    EXPECT_EQ(longOne.Lines(), 1);
    EXPECT_LT(inGerman, 42);

    longOne.SetText("No");
    Localization::SetLanguage("en");
    game.RunFor(0.1);
    EXPECT_EQ(shortOne.Style().size, 42);
}

TEST_F(WidgetTest, ElementThatIsTooHighIsScaledDown) {
    Show(
        R"(Box { "frame", w = 400, h = 300, p = 0, Box { "tall", w = 100, h = 600, shrinkInto = true, fill = "lamp" } })");
    EXPECT_EQ(Find("tall").GetPose().scale.x, 0.5f);
    Find("tall").SetActive(false);
    Find("tall").SetActive(true);
    game.RunFor(0.1);
    EXPECT_EQ(Find("tall").GetPose().scale.x, 0.5f);
    Find("frame").ChangeRules().h = 700;
    game.RunFor(0.1);
    EXPECT_EQ(Find("tall").GetPose().scale.x, 1);
}

TEST_F(WidgetTest, EdgeShadesShowThatThereIsMoreToScroll) {
    Show(
        R"(Stack { w = 500, h = 200, Scroll { "row", flow = "row", w = "fill", h = "fill", edgeShades = .1, Box { w = 1500, h = 100, fill = "lamp" } },
        Box { "before", w = 60, h = 200, fill = "page" }, Box { "after", w = 60, h = 200, anchor = "right", fill = "page" } })");
    const auto shades = [this](float offset) {
        Find<Scroll>("row").SetOffset(offset);
        game.RunFor(0.1);
        return std::pair(Find("before").GetPose().opacity, Find("after").GetPose().opacity);
    };
    EXPECT_EQ(shades(0), std::pair(0.f, 1.f));
    EXPECT_EQ(shades(50), std::pair(0.5f, 1.f));
    EXPECT_EQ(shades(1000), std::pair(1.f, 0.f));
}

TEST_F(WidgetTest, ProgressCountsInItsOwnUnits) {
    Show(
        R"(Column { "steps", w = 400, counts = { range = { 0, 10 }, format = "{0} of {1}" }, Progress { "bar" }, Text { "label" } })");
    CountingProgress& steps = *Find("steps").Find<CountingProgress>();
    EXPECT_EQ(TextOf("label"), "0 of 10");
    steps.SetProgress(3);
    EXPECT_EQ(TextOf("label"), "3 of 10");
    EXPECT_FLOAT_EQ(Find("bar").Filled(), 0.3f);
    steps.AnimateTo(8, 2);  // half of the bar takes one second
    game.RunFor(0.5);
    EXPECT_NEAR(Find("bar").Filled(), 0.55, 0.03);
    steps.SetRange(0, 4);
    EXPECT_EQ(Find("bar").Filled(), 1);
    game.RunFor(1);
    EXPECT_EQ(Find("bar").Filled(), 1);
}

TEST_F(WidgetTest, BadgeCompletesAFadeBeforeTheNextOne) {
    Node& badge = *Show("Box { 'badge', w = 60, h = 60, fill = 'lamp' }").FindNode("badge");
    ItemChosenBadge& chosen = badge.Add<ItemChosenBadge>();
    EXPECT_EQ(badge.GetPose().opacity, 0);
    chosen.Show(0.2f);
    game.RunFor(0.3);
    bool isHidden = false;
    chosen.Hide(1, [&isHidden] { isHidden = true; });
    game.RunFor(0.2);
    chosen.Show(0.2f);
    EXPECT_TRUE(isHidden);
    game.RunFor(0.3);
    EXPECT_EQ(badge.GetPose().opacity, 1);
}

TEST_F(WidgetTest, ShowHideButtonMovesItsPanel) {
    Show(R"(Box { "panel", w = 200, h = 100, fill = "lamp" },
        Tappable { "more", w = 100, h = 100, anchor = "bottom", turnOnClick = { moves = "panel", distance = 300 } })");
    game.Tap("more");
    game.RunFor(0.3);
    EXPECT_EQ(Find("panel").GetPose().offset.y, 300);
    EXPECT_EQ(Find("more").GetPose().turn, 180);
    game.Tap("more");
    game.RunFor(0.3);
    EXPECT_EQ(Find("panel").GetPose().offset.y, 0);
    EXPECT_FALSE(Find("more").Find<ShowHideButton>()->Show());
}

TEST_F(WidgetTest, EnterKeyNeverPays) {
    const struct {
        const char* cost;
        int taps;
    } cases[] = {{"nil", 1}, {"{ 'advertisement' }", 1}, {"{ 'diamond', '5' }", 0}, {"{ nil, '$1.99' }", 0}};
    for (const auto& [cost, taps] : cases) {
        Node& window = Show(fmt::format("Button {{ 'confirm', text = 'Yes', hotkey = 'enter', cost = {} }}", cost));
        int tapped = 0;
        Find("confirm").Tapped.Connect([&tapped] { ++tapped; });
        game.Press(Key::Enter);
        EXPECT_EQ(tapped, taps) << cost;
        window.Destroy();
        game.RunFor(0.1);
    }
}

TEST_F(WidgetTest, WalletOpensTheShopOnce) {
    std::vector<std::string> opened;
    TopPanel::Shop::Get().open = [&opened](const std::string& place) { opened.push_back(place); };
    Node& wallet =
        *Show(R"(Wallet { "purse", owned = true, tickets = "", diamonds = "", anchor = "center" })").FindNode("purse");
    EXPECT_EQ(wallet.FindNode<Text>("diamonds")->GetText().empty(), false);
    wallet.Tapped.Raise();
    ASSERT_EQ(opened.size(), 1u);
    WindowsManager::OpenWindow<ComposedShopWindow>();
    wallet.Tapped.Raise();
    EXPECT_EQ(opened.size(), 1u);
}

TEST_F(WidgetTest, RewardsAreEvenlySpaced) {
    AdaptiveSlider& slider =
        Show("RewardTrack { 'track', anchor = 'center' }").FindNode("track")->Add<AdaptiveSlider>();
    int claimed = 0;
    slider.SetRewards({{"interface/diamond", 10, false, [&claimed] { ++claimed; }},
                       {"interface/ticket", 20, true, [&claimed] { ++claimed; }},
                       {"interface/diamond", 40}});
    for (const auto& [value, position] :
         {std::pair{0, 0.f}, {5, 1 / 6.f}, {10, 1 / 3.f}, {30, 5 / 6.f}, {40, 1.f}, {99, 1.f}})
        EXPECT_FLOAT_EQ(slider.ValueToPosition(value), position) << value;

    slider.SetValue(20);
    game.RunFor(0.6);
    const Rect middle = Find("track").Nodes()[2]->OnStage();  // the second reward; the fill ends beside it
    EXPECT_NEAR(Find("filled").OnStage().y, middle.Middle().y, 1);
    for (Node* const bar : Find("track").Nodes())
        if (Node* const button = bar->FindNode("collectRewardButton")) game.Tap(*button);
    EXPECT_EQ(claimed, 1);
}

TEST_F(WidgetTest, ContentStaysClearOfCoveredStrips) {
    Show(R"(Column { "content", w = "fill", h = "fill", pt = 20, safeArea = true, Box { "first", w = 100, h = 100 } },
        Box { "bar", w = "fill", safeBar = "bottom", anchor = "bottom" })");
    EXPECT_EQ(Find("first").OnStage().y, 20);
    SafeArea::Get().Set(108, 132);
    game.RunFor(0.1);
    EXPECT_EQ(Find("first").OnStage().y, 128);
    EXPECT_EQ(Find("bar").OnStage().h, 132);
}

TEST_F(WidgetTest, ScrollHandleMovesAlongItsTrack) {
    Show(
        R"(Stack { w = 500, h = 400, Scroll { "list", w = "fill", h = "fill", handleSize = 80, Box { w = 90, h = 1400 } },
        Box { "track", w = 12, h = 400, anchor = "right", Box { "handle", w = 12, fill = "lamp" } } })");
    for (const auto& [offset, top] : {std::pair{0.f, 0.f}, {500.f, 160.f}, {1000.f, 320.f}}) {
        Find<Scroll>("list").SetOffset(offset);
        game.RunFor(0.1);
        EXPECT_EQ(Find("handle").OnStage().y - Find("track").OnStage().y, top) << offset;
        EXPECT_EQ(Find("handle").Place().h, 80);
    }
}

TEST_F(WidgetTest, SmallWidgetsSwitchTheirElements) {
    Show(R"(Column { gap = 20, Toggle { "simple", hides = "details" }, Box { "details", w = 90, h = 90, fill = "lamp" },
        Row { "locks", gap = 8, Box { "one", w = 50, h = 50, fill = "lamp" }, Box { "two", w = 50, h = 50, fill = "mark" } },
        Row { "labels", gap = 8, Text { "left" }, Text { "right", outline = "deep", underlay = "lamp" } },
        Text { "short", text = "Trial", first = { active = true }, second = { active = false } },
        Text { "long", text = "Trial is over", active = false, first = { active = false }, second = { active = true } },
        NewBadge { "new", text = "" } })");
    game.Tap("simple");
    EXPECT_FALSE(Find("details").IsActive());
    game.RunFor(0.3);
    game.Tap("simple");
    EXPECT_TRUE(Find("details").IsActive());

    LocksSpriteSwitcher& locks = Find("locks").Add<LocksSpriteSwitcher>();
    const auto shown = [this] { return std::pair(Find("one").IsActive(), Find("two").IsActive()); };
    locks.DecreaseLocksWithAnimation(2);
    EXPECT_EQ(shown(), std::pair(false, true));
    locks.SetLocks(0);
    locks.SetLocks(3);
    EXPECT_EQ(shown(), std::pair(false, true));
    locks.SetLocks(1);
    EXPECT_EQ(shown(), std::pair(true, true));
    locks.DecreaseLocksWithAnimation(0);
    EXPECT_EQ(shown(), std::pair(false, false));

    Find("labels").Add<MultipleTexts>().SetText("Both");
    EXPECT_EQ(TextOf("left") + TextOf("right"), "BothBoth");

    for (const std::string layout : {"second", "first"}) {  // two states of the same box
        Find("short").ParentNode()->ShowState(layout);
        EXPECT_EQ(Find("short").IsActive(), layout == "first");
        EXPECT_EQ(Find("long").IsActive(), layout == "second");
    }

    HaveNewBadge& badge = Find("new").Add<HaveNewBadge>();
    const Color usual = Find("new").GetLook().fill.Get();
    badge.SetCount(12);
    badge.SetActive(false);
    EXPECT_EQ(Find("new").FirstOf<Text>()->GetText(), "12");
    EXPECT_NE(Find("new").GetLook().fill.Get(), usual);
    badge.SetActive(true);
    EXPECT_EQ(Find("new").GetLook().fill.Get(), usual);
    game.Picture("widgets_small");
}

TEST_F(WidgetTest, RectMotionChangesPositionAndSize) {
    Show(R"(Box { "card", w = 100, h = 50, fill = "lamp",
        motion = { kind = "rect", from = { 0, 0, 100, 50 }, to = { 40, 80, 300, 200 }, seconds = .2 } })");
    const auto place = [this] {
        game.RunFor(0.3);
        return Find("card").OnStage();
    };
    const Rect first = place();
    Motion& motion = *Find("card").Find<Motion>();
    motion.Play();
    EXPECT_EQ(place(), (Rect{first.x + 40, first.y + 80, 300, 200}));
    motion.PlayReverse();
    EXPECT_EQ(place(), first);
}

TEST_F(WidgetTest, WideWindowIsLandscape) {
    Show("Box {}");
    SafeArea& area = SafeArea::Get();
    int changes = 0;
    Connection following = area.ResolutionChanged.Connect([&changes] { ++changes; });
    area.SetWindow({2400, 1920});
    area.SetWindow({2400, 1920});
    EXPECT_TRUE(area.IsLandscape());
    EXPECT_EQ(changes, 1);
    following.Disconnect();  // it is raised again when the game closes
}

TEST_F(WidgetTest, PictureOfAllWidgets) {
    Show(R"(Column { w = "fill", px = 48, pt = 60, gap = 44,
        Wallet { owned = true, tickets = "", diamonds = "" },
        Row { gap = 24, Text { style = "heading", text = "Ends in" }, Text { "timer", style = "heading", countdown = { adaptive = true } } },
        Countdown { "answer", fillTimer = { seconds = 10, drains = true } },
        Column { "steps", w = "fill", gap = 12, counts = { range = { 0, 10 }, format = "{0} of {1} chapters" }, PageProgress { "bar" },
            Text { style = "small" } },
        Row { gap = 16, PageDot { "one" }, PageDot { "two" }, PageDot { "three" } },
        Row { w = "fill", gap = 24, Button { text = "Read", grow = 1, Glint {} }, Button { text = "Not now", style = "quiet", grow = 1 } },
        Card { RewardTrack { "track" } } })");
    Find("timer").Find<TimerText>()->StartCountdown(93000);
    Find("answer").Find<TimeFillingSlider>()->StartFill();
    Find("steps").Find<CountingProgress>()->SetProgress(3);
    Find("two").Add<VisualPoint>().Activate();
    AdaptiveSlider& slider = Find("track").Add<AdaptiveSlider>();
    slider.SetRewards({{"interface/diamond", 100, false, [] {}},
                       {"interface/ticket", 500, true, [] {}},
                       {"interface/diamond", 1500},
                       {"interface/diamond", 5000}});
    slider.SetValue(700);
    game.RunFor(0.35);
    game.Picture("widgets_glint");
    game.RunFor(3.6);
    game.Picture("widgets");
    EXPECT_EQ(TextOf("timer"), "1d 1h");
}

}  // namespace
}  // namespace Quenvel
