#include "core/config/remote_config_provider.h"
#include "economy/memberships/subscription_service.h"
#include "economy/offers/top_up_liveops_window.h"
#include "story/buttons/floating_button.h"
#include "story/phone/smartphone_window.h"
#include "tests/story/story_test.h"
#include "userdata/local_settings.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/retention_data.h"

namespace Quenvel {
namespace {

const std::string paidChoice = R"(await(dialogs.ShowDialog("Shall we?", "Adam", "smile", "Right", {
    { id=1, type="Free", text="Later.", nextBlock=showDialog2 },
    { id=2, type="Premium", priceDiamond=15, text="At once!", nextBlock=showDialog2 } })))";

// The button offers premium access after the first paid answer. It disappears when the player becomes a member.
TEST_F(StoryTest, PremiumButtonAppearsAfterTheFirstPaidAnswer) {
    game.Start();
    game.RunFor(1);
    RemoteConfigProvider::Get().Override(keys::EnablePremiumSubscription, "1");
    Read({paidChoice});
    ContinueStory();
    EXPECT_FALSE(game.Find("Premium"));
    const Rect answer = game.Find("1")->OnStage();
    struct : Owner {
    } test;
    std::optional<Vec> from;
    LocalSettings::ThisRun().MadePaidAnswerChanged.Connect(&test, [&](float x, float y) { from = Vec{x, y}; });
    Take("1");
    ASSERT_TRUE(from);
    EXPECT_TRUE(answer.Contains(*from));
    game.RunFor(1);
    EXPECT_TRUE(game.Find("Premium"));
    game.Picture("floating_club");
    game.Tap("Premium");
    game.RunFor(1);
    const DefaultWindow* const offer = WindowsManager::GetTopWindow();
    EXPECT_EQ(offer ? offer->analyticName : "", "PremiumWindow");
    WindowsManager::CloseAllWindows();
    SubscriptionService::Get().AccessChanged.Raise(AccessKind::PremiumAccess, true);
    EXPECT_FALSE(game.Find("Premium"));
}

// The player becomes a member during the chapter, before the first paid answer.
TEST_F(StoryTest, MemberGetsNoPremiumButton) {
    game.Start();
    game.RunFor(1);
    RemoteConfigProvider::Get().Override(keys::EnablePremiumSubscription, "1");
    Read({paidChoice});
    ContinueStory();
    UserData::Get().premiumData.SetIsSubscriber(true);
    SubscriptionService::Get().AccessChanged.Raise(AccessKind::PremiumAccess, true);
    Take("1");
    EXPECT_FALSE(game.Find("Premium"));
}

TEST_F(StoryTest, OfferButtonStartsHiddenAfterItsFirstAppearance) {
    for (const bool isFirst : {true, false}) {
        Read({R"(await(dialogs.ShowDialog("Hello.", "Adam", "smile", "Left")) return showDialog2())"});
        ASSERT_TRUE(game.Find("Vip"));
        EXPECT_EQ(game.Find("Vip")->Find<FloatingButton>()->IsHidden(), !isFirst);
    }
}

TEST_F(StoryTest, HiddenButtonSlidesOutBeforeItsWindowOpens) {
    game.Start();
    UserData::Get().retentionData.sessionCount.Set(2);
    Read({R"(await(dialogs.ShowDialog("Hello.", "Adam", "smile", "Left")) return showDialog2())"});
    const FloatingButton& button = *game.Find("TopUp")->Find<FloatingButton>();
    ASSERT_TRUE(button.IsHidden());
    const Rect place = game.Find("TopUp")->OnStage();
    game->engine.stage.input.Tap({place.x + 10, place.Middle().y});
    game.RunFor(0.9);
    EXPECT_FALSE(button.IsHidden());
    EXPECT_FALSE(WindowsManager::IsWindowOpen<TopUpLiveopsWindow>());
    game.RunFor(0.3);
    EXPECT_TRUE(WindowsManager::IsWindowOpen<TopUpLiveopsWindow>());
    EXPECT_TRUE(button.IsHidden());
}

TEST_F(StoryTest, TopUpButtonAlsoWorksInFrontOfThePhone) {
    game.Start();
    UserData::Get().retentionData.sessionCount.Set(2);
    Read({Say("Hello.", 2), R"(await(dialogs.ShowDialog("[phone]Hello?", "Mia", "", "None")))"});
    ContinueStory();
    ASSERT_TRUE(WindowsManager::IsWindowOpen<SmartphoneWindow>());
    const Rect place = game.Find("TopUp")->OnStage();
    game->engine.stage.input.Tap({place.x + 10, place.Middle().y});
    game.RunFor(1.5);
    EXPECT_TRUE(WindowsManager::IsWindowOpen<TopUpLiveopsWindow>());
}

TEST_F(StoryTest, OneWindowOpensIfTwoButtonsAreTapped) {
    game.Start();
    UserData::Get().retentionData.sessionCount.Set(2);
    Read({R"(await(dialogs.ShowDialog("Hello.", "Adam", "smile", "Left")) return showDialog2())"});
    for (const char* const hidden : {"TopUp", "Challenges"}) {
        const Rect place = game.Find(hidden)->OnStage();
        game->engine.stage.input.Tap({place.x + 10, place.Middle().y});
        game.RunFor(0.1);
        game.Tap("Vip");
        game.RunFor(1.5);
        EXPECT_EQ(WindowsManager::GetOpenWindows().size(), 1u) << hidden;
        WindowsManager::CloseAllWindows();
        game.RunFor(1);
    }
}

}  // namespace
}  // namespace Quenvel
