#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "core/network/connectivity_service.h"
#include "engine/view/clipboard.h"
#include "platform/cloud_accounts.h"
#include "tests/helpers/test_game.h"
#include "ui/settings/settings_window.h"
#include "ui/sound/sound_settings.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::Not;

class SettingsTest : public testing::Test {
  protected:
    TestGame game;
    std::string opened;  // the pages of other features that were opened

    void SetUp() override {
        game.Start();
        game.RunFor(0.5);
        SettingsPages& pages = SettingsPages::Get();
        pages.getHelp = [this](Node&) { opened += "help "; };
        pages.deleteAccount = [this](Node&) { opened += "delete "; };
        Show();
    }
    void Show() {
        WindowsManager::OpenWindow<SettingsWindow>("menu");
        game.RunFor(0.3);
    }
};

TEST_F(SettingsTest, SwitchesAreStoredAndStayInSync) {
    StoredSwitch& music = SoundSettings::Get().music;
    ASSERT_TRUE(music.IsOn());
    Toggle* const toggle = game.Find("darkWindows")->ParentNode()->ParentNode()->ParentNode()->FirstOf<Toggle>();
    game.Tap(*toggle);
    EXPECT_FALSE(music.IsOn());
    music.Set(true);  // for example in the panel of a chapter
    EXPECT_TRUE(toggle->IsOn());

    game.Tap("darkWindows");
    EXPECT_TRUE(Theme::Get().IsDark());
    game.Picture("settings_dark");
    game.Restart();
    EXPECT_TRUE(Theme::Get().IsDark());
    game.Start();
    Show();
    game.Tap("darkWindows");
    EXPECT_FALSE(Theme::Get().IsDark());
}

TEST_F(SettingsTest, RankTitlesUseTheCurrentLanguage) {
    UserData::Get().offerData.AddMotivationPoints(EmotionsType::HOT, 5000);
    WindowsManager::GetTopWindow()->Close();
    Show();
    for (const char* const language : {"en", "de"}) {
        Localization::SetLanguage(language);
        game.RunFor(0.1);
        EXPECT_THAT(game.Texts(), Contains(Localization::Translate("TXT_RANK_1")));
        EXPECT_THAT(game.Texts(), Contains(Localization::Translate("TXT_RANK_NEWCOMER")));
    }
}

TEST_F(SettingsTest, SeasonalLooksAreShownOnlyToTheirOwners) {
    EXPECT_EQ(game.Find("customization"), nullptr);
    WindowsManager::CloseAllWindows();
    CommonData& looks = UserData::Get().commonData;
    looks.firstDialogCustomization.Set(true);
    looks.loveSeasonCustomization.Set(true);
    Show();
    game.Picture("settings_looks");
    EXPECT_LT(game.Find("christmasCustomization")->GetPose().opacity, 1);
    game.Tap("christmasCustomization");  // disabled, because only one of its two parts is owned
    EXPECT_TRUE(looks.firstDialogCustomization);
    game.Tap("loveSeasonCustomization");
    EXPECT_FALSE(looks.loveSeasonCustomization);
    EXPECT_THAT(game.EventNames(), Not(Contains("free_cust_collected")));
    game.RunFor(0.3);
    game.Tap("loveSeasonCustomization");
    EXPECT_TRUE(
        game.RunUntil([this] { return std::ranges::count(game.EventNames(), "free_cust_collected") == 1; }, 10));
}

TEST_F(SettingsTest, ContactSectionExpandsAndCopiesTheAddress) {
    game.Tap("buttonContactUs");
    game.RunFor(0.5);
    game.Tap("buttonContactUsEmailCopy");
    game.RunFor(0.4);
    game.Picture("settings_contact");
    EXPECT_EQ(ClipboardText(), "support@example.com");
    EXPECT_THAT(game.Texts(), Contains("Copied"));
    game.RunFor(2);
    EXPECT_THAT(game.Texts(), Not(Contains("Copied")));
    game.Tap("userIdCopy");
    EXPECT_EQ(ClipboardText(), CloudAccounts::Get().UserId());
    EXPECT_NE(ClipboardText(), "");

    game.Tap("getHelpButton");
    game.RunFor(0.5);
    EXPECT_EQ(opened, "help ");
    EXPECT_EQ(game.Find("contact")->Place().h, 0);
}

TEST_F(SettingsTest, RestoringTellsWhetherThereWereAnyPurchases) {
    game.Tap("buttonRestore");
    game.RunFor(1);
    EXPECT_THAT(game.Texts(), Contains("Nothing to restore"));
    game.Tap("okayButton");
    game.RunFor(1);
    Memberships::Get().forced = Memberships::Forced{};
    MembershipPackage week{.offering = "week", .product = "week", .entitlement = "Quenvel Premium Club"};
    const Task<Memberships::Sale> elsewhere = Memberships::Get().Buy(week);
    game.RunFor(1);
    game.Tap("buttonRestore");
    game.RunFor(0.5);
    EXPECT_THAT(game.Texts(), Contains("Purchases restored"));
    EXPECT_THAT(game.Texts(), Not(Contains("Nothing to restore")));
    EXPECT_TRUE(UserData::Get().premiumData.isSubscriber);
    EXPECT_EQ(UserData::Get().premiumData.heartPerDay, 10);
}

TEST_F(SettingsTest, AccountDeletionIsRequestedOnceAndAfterACountdown) {
    EXPECT_EQ(game.Find("doNotSellData"), nullptr);  // shown only where the law requires it
    game.Tap("deleteAccount");
    game.RunFor(6);
    game.Tap("okayButton");
    game.RunFor(0.5);
    EXPECT_EQ(opened, "delete ");
    LocalSettings::deleteAccountRequestSent.Set(true);
    game.Tap("deleteAccount");
    game.RunFor(0.3);
    EXPECT_THAT(game.Texts(), Contains("Request sent"));
    EXPECT_EQ(opened, "delete ");

    RemoteConfigProvider::Get().Override(keys::EnableDeleteUser, "0");
    WindowsManager::GetTopWindow()->Close();
    Show();
    EXPECT_EQ(game.Find("deleteAccount"), nullptr);
}

TEST_F(SettingsTest, SettingsShowTheNoticeToCalifornians) {
    EXPECT_THAT(game.Texts(), Not(Contains("Notice for California")));
    WindowsManager::GetTopWindow()->Close();
    ConnectivityService::Get().testerAddress = [] { return IpResponseJson{.region = "California"}; };
    Show();
    EXPECT_THAT(game.Texts(), Contains("Notice for California"));
}

}  // namespace
}  // namespace Quenvel
