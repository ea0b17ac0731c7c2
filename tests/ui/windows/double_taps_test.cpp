#include <gtest/gtest.h>

#include "tests/helpers/test_game.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {
namespace {

std::string log;             // the windows that were tapped, such as "Plain Sheet "
std::function<void()> next;  // called at the next tap

// A window that is one large button.
template <class Kind>
class Large : public Kind {
    void OnCreated() override {
        Button& button = this->Root().template AddChild<Button>();
        button.ChangeRules().w = button.ChangeRules().h = Length::Fill;
        button.Tapped.Connect(this, [this] {
            log += this->analyticName + " ";
            if (const auto act = std::exchange(next, {})) act();
        });
    }
};
class Plain : public Large<DefaultWindow> {};
class Faded : public Large<DefaultAnimatedWindow> {};
class Sheet : public Large<DefaultAnimatedWindow>, public IOverlayWindow {};
class Sudden : public Large<DefaultAnimatedWindow> {
  public:
    Sudden() { openWithoutAnimation = closeWithoutAnimation = true; }
};
class Kept : public Large<DefaultAnimatedWindow>, public ICachedWindow, public IOverlayWindow {
    void SetHidden(bool) override {}
};

template <class T>
void Open() {
    WindowsManager::OpenWindow<T>();
}
const struct {
    const char* name;
    void (*open)();
} kinds[] = {{"Plain", Open<Plain>},
             {"Faded", Open<Faded>},
             {"Sheet", Open<Sheet>},
             {"Sudden", Open<Sudden>},
             {"Kept", Open<Kept>}};

class DoubleTapsTest : public testing::Test {
  protected:
    void SetUp() override { log.clear(); }
    void Tap(Vec at = {540, 960}) { game->engine.stage.input.Tap(at); }
    void Press(Key key) { game->engine.stage.input.PressKey({.key = key}); }
    std::string Answers() { return std::exchange(log, {}); }

    TestGame game{0.1f};
};

TEST_F(DoubleTapsTest, SecondTapIsIgnoredWhileAWindowOpensOrCloses) {
    for (const auto& lower : kinds)
        for (const auto& upper : kinds)
            for (const double between : {0., 0.03, 0.15, 0.26}) {
                SCOPED_TRACE(fmt::format("{} over {}, {} s between the taps", upper.name, lower.name, between));
                const auto tapTwice = [&] {
                    Tap();
                    game.RunFor(between);
                    Tap();
                    game.RunFor(1);
                };
                lower.open();
                game.RunFor(1);
                next = upper.open;
                tapTwice();
                EXPECT_EQ(Answers(), fmt::format("{} ", lower.name));
                next = [] { WindowsManager::GetTopWindow()->Close(); };
                tapTwice();
                EXPECT_EQ(Answers(), fmt::format("{} ", upper.name));
                Tap();
                EXPECT_EQ(Answers(), fmt::format("{} ", lower.name)) << "the lower window must react again";
                WindowsManager::CloseAllWindows();
                game.RunFor(0.5);
            }
}

TEST_F(DoubleTapsTest, NoInputIsHandledWhileAWindowOpensOrCloses) {
    Open<Plain>();
    game.RunFor(1);
    for (const auto& [name, open] : kinds) {
        SCOPED_TRACE(name);
        const auto tapAround = [this](double seconds) {
            for (double time = 0; time < seconds; time += 1. / 30) {
                Tap({time < seconds / 2 ? 200.f : 900.f, 200 + 6000 * static_cast<float>(time)});
                Press(Key::Escape);
                game.RunFor(1. / 30);
            }
        };
        game->engine.stage.input.PointerDown({540, 960});
        open();
        Press(Key::Escape);  // in the same frame
        game->engine.stage.input.PointerUp({540, 960});
        tapAround(0.2);
        EXPECT_EQ(Answers(), "");
        EXPECT_EQ(WindowsManager::GetOpenWindows().size(), 2u);
        game.RunFor(0.5);
        Tap();
        EXPECT_EQ(Answers(), fmt::format("{} ", name));
        WindowsManager::GetTopWindow()->Close();
        if (WindowsManager::GetOpenWindows().size() > 1) tapAround(0.15);
        EXPECT_EQ(Answers(), "");
        game.RunFor(0.5);
        EXPECT_EQ(WindowsManager::GetOpenWindows().size(), 1u);
    }
}

}  // namespace
}  // namespace Quenvel
