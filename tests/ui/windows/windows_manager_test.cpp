#include "ui/windows/windows_manager.h"

#include <gtest/gtest.h>

#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "tests/helpers/test_game.h"
#include "ui/windows/messages/message_windows.h"

namespace Quenvel {
namespace {

// Windows without a layout file: each is an empty page with a button that closes it.
class Plain : public DefaultWindow {};
class Overlay : public DefaultWindow, public IOverlayWindow {};
class Blurring : public DefaultWindow {
    void OnCreated() override { Root().ChangeLook().blur = 9; }
};
class Lasting : public DefaultWindow, public IPersistentWindow {};
class Kept : public DefaultWindow, public ICachedWindow {
  public:
    void SetHidden(bool isHidden) override { log += isHidden ? "hide " : "show "; }
    std::string log;
};
class Offer : public DefaultAnimatedWindow, public IOfferWindow {
  public:
    bool PurchaseMade() const override { return bought; }
    void SendOfferClosed() override { ++reported; }
    bool bought = false;
    inline static int reported = 0;
};

class WindowsManagerTest : public testing::Test {
  protected:
    TestGame game;

    // The open windows from back to front with their orders: "Plain 0, Overlay 2". Hidden windows are in brackets.
    static std::string Stack() {
        std::vector<std::string> windows;
        for (const DefaultWindow* const window : WindowsManager::GetOpenWindows())
            windows.push_back(fmt::format(fmt::runtime(window->Root().IsVisible() ? "{} {}" : "[{} {}]"),
                                          window->analyticName, *window->Root().Order()));
        return fmt::format("{}", fmt::join(windows, ", "));
    }
};

TEST_F(WindowsManagerTest, OpeningAndClosingKeepsTheStackInOrder) {
    const auto close = [](auto* window) { window->Close(); };
    const struct {
        const char* name;
        std::function<void()> act;
        const char *stack, *events;
    } steps[] = {
        {"first window opens", [] { WindowsManager::OpenWindow<Plain>(); }, "Plain 0", "top Plain, opened Plain"},
        {"overlay opens", [] { WindowsManager::OpenWindow<Overlay>(); }, "Plain 0, Overlay 2",
         "top Overlay, opened Overlay"},
        {"second overlay opens", [] { WindowsManager::OpenWindow<Overlay>(); }, "Plain 0, Overlay 2, Overlay 4",
         "top Overlay, opened Overlay"},
        {"first overlay closes", [&] { close(WindowsManager::GetOpenWindow<Overlay>()); }, "Plain 0, Overlay 4",
         "closed Overlay, top Overlay"},
        {"full-screen window opens", [] { WindowsManager::OpenWindow<Kept>(); }, "[Plain 0], Overlay 4, Kept 6",
         "top Kept, opened Kept"},
        {"it closes and is cached", [&] { close(WindowsManager::GetTopWindow()); }, "Plain 0, Overlay 4",
         "closed Kept, top Overlay"},
        {"it opens again", [] { WindowsManager::OpenWindow<Kept>("shop"); }, "[Plain 0], Overlay 4, Kept 6",
         "top Kept, opened Kept"},
        {"persistent window opens", [] { WindowsManager::OpenWindow<Lasting>(); },
         "[Plain 0], [Overlay 4], [Kept 6], Lasting 8", "top Lasting, opened Lasting"},
        {"scene closes", [] { EventsManager::Get().Publish(SceneClosingEvent()); }, "Lasting 8",
         "closed Kept, top Lasting, closed Overlay, top Lasting, closed Plain, top Lasting"},
        {"last window closes", [&] { close(WindowsManager::GetTopWindow()); }, "", "closed Lasting, top none"},
        {"new window opens", [] { WindowsManager::OpenWindow<Kept>(); }, "Kept 0", "top Kept, opened Kept"},
        {"blurred window stays visible", [] { WindowsManager::OpenWindow<Blurring>(); }, "Kept 0, Blurring 2",
         "top Blurring, opened Blurring"},
    };
    std::vector<std::string> events;
    WindowsManager& manager = WindowsManager::Get();
    manager.TopWindowChanged.Connect(
        [&](DefaultWindow* top) { events.push_back("top " + (top ? top->analyticName : "none")); });
    manager.WindowOpened.Connect([&](DefaultWindow& window) { events.push_back("opened " + window.analyticName); });
    manager.WindowClosed.Connect([&](const std::string& name) { events.push_back("closed " + name); });
    for (const auto& step : steps) {
        SCOPED_TRACE(step.name);
        events.clear();
        step.act();
        game.RunFor(0.1);
        EXPECT_EQ(Stack(), step.stack);
        EXPECT_EQ(fmt::format("{}", fmt::join(events, ", ")), step.events);
    }
}

TEST_F(WindowsManagerTest, CachedWindowIsReusedWithoutItsOldCallback) {
    int calls = 0;
    Kept& first = WindowsManager::OpenWindow<Kept>("library", [&calls] { ++calls; });
    first.Close();
    first.Close();
    Kept& second = WindowsManager::OpenWindow<Kept>("shop");
    EXPECT_EQ(&first, &second);
    EXPECT_EQ(second.log, "show hide show ");
    EXPECT_EQ(WindowsManager::GetTopWindowPath(), "shop/Kept");
    game.Tap("closeButton");
    EXPECT_EQ(calls, 1);
    WindowsManager::OpenWindow<Kept>();
    EXPECT_NE(&WindowsManager::OpenWindow<Kept>(), &first);  // the cached one is already open
}

TEST_F(WindowsManagerTest, AnimatedWindowFadesWithinAFifthOfASecond) {
    const Ref<DefaultWindow> window(WindowsManager::OpenWindow<Offer>());
    game.RunFor(0.1);
    EXPECT_NEAR(window->Root().GetPose().opacity, 0.5, 0.2);
    game.RunFor(0.13);
    EXPECT_EQ(window->Root().GetPose().opacity, 1);
    window->Close();
    game.RunFor(0.1);
    ASSERT_TRUE(window);
    EXPECT_NEAR(window->Root().GetPose().opacity, 0.5, 0.2);
    game.RunFor(0.13);
    EXPECT_FALSE(window);
}

TEST_F(WindowsManagerTest, DoubleTapClosesAWindowOnce) {
    for (const bool bought : {false, true}) {
        std::string order;
        Offer& offer = WindowsManager::OpenWindow<Offer>("", [&order] {
            order += fmt::format("{} ", Offer::reported);
            WindowsManager::OpenWindow<Plain>();
        });
        offer.bought = bought;
        game.RunFor(0.5);
        Offer::reported = 0;
        for (int i = 0; i < 2; ++i) game->engine.stage.input.Tap(*offer.closeButton);
        offer.Close();
        EXPECT_EQ(order, "");
        game.RunFor(0.5);
        EXPECT_EQ(order, bought ? "0 " : "1 ");
        EXPECT_EQ(Stack(), "Plain 2");
        WindowsManager::GetTopWindow()->Close();
    }
}

}  // namespace
}  // namespace Quenvel
