#include <gtest/gtest.h>

#include "economy/shop/editor_purchaser_window.h"
#include "engagement/wheel/daily_spin_wheel_window.h"
#include "tests/helpers/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "ui/widgets/safe_area.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

// The parameter is the height of the screen at a width of 1080: a tablet, a phone and a long phone.
class StoreDialogTest : public testing::TestWithParam<float> {
  protected:
    static constexpr float scale = 0.1f;
    TestGame game{scale};

    void SetUp() override {
        game.Start();
        if (GetParam() > 2000) SafeArea::Get().Set(100, 60);
        game->engine.screen.Resize(Vec{1080, GetParam()} * scale);
        AdsClient::Get().forced = AdsClient::Forced::LeftEarly;
    }

    static void FindButtons(Node& node, std::vector<Node*>& buttons) {
        if (!node.IsActive() || !node.IsVisible()) return;
        if (node.TakesTouches() && node.IsInteractive()) buttons.push_back(&node);
        for (Node* const inner : node.Nodes()) FindButtons(*inner, buttons);
    }

    // Opens the window and returns its buttons, or none if the window sells nothing.
    std::vector<Node*> OpenOffer(const EveryWindow& row) {
        WindowsManager::CloseAllWindows();
        game.RunFor(0.3);
        row.open();
        std::vector<Node*> buttons;
        const Ref<DefaultWindow> offer(WindowsManager::GetTopWindow());
        if (!dynamic_cast<IOfferWindow*>(offer.Get())) return buttons;
        game.RunFor(1);
        if (offer) FindButtons(offer->Root(), buttons);
        return buttons;
    }

    // Taps a button once a second, like players who don't read. Returns whether the store's dialog has opened.
    bool TapRepeatedly(Node& button) {
        game.Tap(button);
        const Vec spot = game->engine.stage.input.LastTapPosition();
        if (!game.RunUntil(WindowsManager::IsWindowOpen<EditorPurchaserWindow>, 1)) return false;
        for (int second = 0; second < 2; ++second) {
            game.RunFor(1);
            game->engine.stage.input.Tap(spot);
        }
        game.RunFor(1);
        return true;
    }
};

TEST_P(StoreDialogTest, TappingTheSameSpotNeverBuys) {
    for (const EveryWindow& row : EveryWindow::Rows()) {
        std::vector<Node*> buttons = OpenOffer(row);
        int dialogs = 0;
        for (std::size_t i = 0; i < buttons.size(); buttons = OpenOffer(row), ++i) {
            const std::string name = buttons[i]->name;
            dialogs += TapRepeatedly(*buttons[i]);
            ASSERT_FALSE(UserData::Get().purchasingData.madePurchase) << row.name << " " << name;
        }
        EXPECT_TRUE(dialogs > 0 || !dynamic_cast<IOfferWindow*>(WindowsManager::GetTopWindow())) << row.name;
    }
}

// The wheel is no offer window, but also costs money.
TEST_P(StoreDialogTest, TappingTheGoldenWheelAgainDoesNotBuy) {
    WindowsManager::OpenWindow<DailySpinWheelWindow>("menu");
    game.RunFor(1);
    game.Tap("moveToLuxuryButton");
    game.RunFor(1);
    EXPECT_TRUE(TapRepeatedly(*game.Find("goldenHolder")->FindNode("spin")));
    EXPECT_FALSE(UserData::Get().purchasingData.madePurchase);
}

INSTANTIATE_TEST_SUITE_P(AllShapes, StoreDialogTest, testing::Values(1440, 1920, 2400));

}  // namespace
}  // namespace Quenvel
