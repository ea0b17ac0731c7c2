#include "ui/windows/base_window.h"

#include "tests/ui/widgets/widget_test.h"

namespace Quenvel {
namespace {

class LightHint : public BaseWindow {
  public:
    explicit LightHint(std::string hint) : text(std::move(hint)) {}

  private:
    void OnCreated() override { Root().SetText(text); }
    std::string text;
};

TEST_F(WidgetTest, BaseWindowIsIndependentAndClosesOnATap) {
    std::ofstream(game.folder / "light_hint.lua")
        << "return Window { order = 30000, fill = 'page', Text {}, Tappable { 'locker', w = 'fill', h = 'fill' } }";
    Show("Box {}");  // registers the folder with the layout
    EXPECT_EQ(BaseWindow::GetTopPath(), "");
    LightHint& hint = BaseWindow::Create<LightHint>("Swipe to turn the page");
    int closed = 0;
    hint.Closed.Connect([&closed](BaseWindow&) { ++closed; });
    game.RunFor(0.1);
    EXPECT_EQ(hint.Root().FirstOf<Text>()->GetText(), "Swipe to turn the page");
    EXPECT_NE(BaseWindow::GetTopPath(), "");
    hint.Hide();
    EXPECT_FALSE(hint.Root().IsVisible());
    hint.Show();
    game.Tap("locker");
    game.RunFor(0.1);
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(BaseWindow::GetTopPath(), "");
}

}  // namespace
}  // namespace Quenvel
