#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "core/game_config.h"
#include "core/network/connectivity_service.h"
#include "engine/storage/files.h"
#include "engine/view/attributes.h"
#include "platform/cloud_server.h"
#include "tests/helpers/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "ui/legal/consent_windows.h"
#include "ui/legal/legal_attributes.h"
#include "ui/legal/web_page_window.h"
#include "ui/links.h"
#include "ui/localization/localization.h"
#include "ui/settings/settings_window.h"
#include "userdata/local_settings.h"
#include "userdata/sections/common_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

const EveryWindow windows[] = {
    {"WebPageWindow", [] { WindowsManager::OpenWindow<WebPageWindow>("privacy"); }},
    {"DoNotSellMyDataWindow", [] { WindowsManager::OpenWindow<DoNotSellMyDataWindow>(); }},
    {"WeValueYourPrivacyWindow", [] { WindowsManager::OpenWindow<WeValueYourPrivacyWindow>(); }, false},
    {"AgreeToContinueWindow", [] { WindowsManager::OpenWindow<AgreeToContinueWindow>(); }, false},
};

class LegalTest : public testing::Test {
  protected:
    TestGame game;
    std::vector<std::string> opened;

    void SetUp() override {
        game.Start();
        WindowsManager::CloseAllWindows();
        game.RunFor(0.5);
        Links::Get().Opening.Connect([this](const std::string& address) { opened.push_back(address); });
    }
    // Sets the player's region and whether the notice is switched on.
    static void PutPlayerIn(const std::string& region, bool isNoticeOn = true) {
        LocalSettings::ThisRun().isTester = true;
        LocalSettings::ThisRun().testerSysData = ToJson(IpResponseJson{.ip = "192.0.2.1", .region = region});
        RemoteConfigProvider::Get().Override(keys::EnableCaliforniaNoticeAtCollection, isNoticeOn ? "1" : "0");
    }
    Text& Show(const std::string& markup) {
        Text& text = game->engine.stage.Root().AddChild<Text>();
        text.SetText(markup);
        return text;
    }
};

TEST_F(LegalTest, LegalDocumentsShipInAllLanguages) {
    for (const std::string& address :
         {LegalLinks::PrivacyPolicy(), LegalLinks::TermsOfUse(), LegalLinks::SubscriptionTerms(),
          LegalLinks::CaliforniaNoticeAtCollection(), std::string("https://example.org/survey?user=1")}) {
        std::set<std::string> titles;
        for (const char* const language : {"en", "es", "de"}) {
            Localization::SetLanguage(language);
            bool isBack = false;
            EXPECT_TRUE(Links::Open(address, [&isBack] { isBack = true; }));
            game.RunFor(0.5);
            ASSERT_TRUE(WindowsManager::IsWindowOpen<WebPageWindow>()) << address;
            titles.insert(dynamic_cast<Text&>(*game.Find("title")).GetText());
            for (const std::string& text : game.Texts()) EXPECT_THAT(text, Not(HasSubstr("{")));
            EXPECT_FALSE(isBack);
            game.Press(Key::Escape);
            game.RunFor(0.5);
            EXPECT_TRUE(isBack);
        }
        EXPECT_EQ(titles.size(), 3) << address << " is the same in two languages";
    }
}

TEST_F(LegalTest, PrivacyPageTellsWhereDataIsStored) {
    const auto read = [] {
        std::string text;
        for (const WebPage::Section& section : WebPage::Read("privacy").sections) text += section.text;
        return text;
    };
    const std::string here = "nothing leaves the device", there = "On our server";
    EXPECT_THAT(read(), AllOf(HasSubstr(here), Not(HasSubstr(there)), Not(HasSubstr("{"))));
    const CloudServer server("http://server.invalid", game.folder / "session.json");
    EXPECT_THAT(read(), AllOf(HasSubstr(there), Not(HasSubstr(here)), Not(HasSubstr("{"))));
}

TEST_F(LegalTest, OtherPagesOpenInTheBrowserIfTheyUseHttps) {
    int back = 0;
    EXPECT_TRUE(Links::Open("https://example.com/a b;ls", [&back] { ++back; }));
    for (const char* const address :
         {"http://example.org/privacy", "file:///etc/passwd", "javascript:alert(1)", "-h", ""})
        EXPECT_FALSE(Links::Open(address, [&back] { ++back; })) << address;
    EXPECT_THAT(opened, ElementsAre("https://example.com/a b;ls"));
    EXPECT_EQ(back, 6);
    EXPECT_FALSE(WindowsManager::IsWindowOpen<WebPageWindow>());
}

TEST_F(LegalTest, LinksInATextOpenTheirPages) {
    Node& holder = game->engine.stage.Root().AddChild<Node>();
    Text& text = holder.AddChild<Text>();
    text.ChangeRules().w = 700;
    text.ChangeStyle().align = TextAlign::Center;
    text.SetText(
        "Please read &amp; keep <a privacy>our long notice on privacy</a> and, if you like, <a terms>the terms</a>.");
    (*FindBehaviour("links"))(text, true);
    game.RunFor(0.1);
    const std::string plain = "Please read & keep our long notice on privacy and, if you like, the terms.";
    const auto tap = [&](std::string_view word) {
        opened.clear();
        const Rect caret = text.CaretBefore(static_cast<int>(plain.find(word)) + 1);
        const Rect place = text.OnStage();
        game->engine.stage.input.Tap(Vec{place.x + caret.x + 3, place.y + caret.Middle().y});
        game.RunFor(0.5);
        WindowsManager::CloseAllWindows();
        game.RunFor(0.5);
        return opened;
    };
    EXPECT_THAT(tap("Please"), IsEmpty());
    EXPECT_THAT(tap("our long"), ElementsAre(LegalLinks::PrivacyPolicy()));
    EXPECT_THAT(tap("privacy"), ElementsAre(LegalLinks::PrivacyPolicy()));
    EXPECT_THAT(tap("if you"), IsEmpty());
    EXPECT_THAT(tap("terms"), ElementsAre(LegalLinks::TermsOfUse()));
}

TEST_F(LegalTest, OpeningADocumentFromTheSettingsIsReported) {
    PutPlayerIn("Bavaria");
    WindowsManager::OpenWindow<SettingsWindow>("menu");
    game.RunFor(0.5);
    EXPECT_EQ(game.Find("doNotSellData"), nullptr);
    game.Tap("termsOfUse");
    game.RunFor(0.5);
    EXPECT_THAT(opened, ElementsAre(LegalLinks::TermsOfUse()));
    game.RunFor(10);
    EXPECT_THAT(game.EventValues("link_pressed", "link_name"), ElementsAre("TermsOfUseInSettings"));
}

TEST_F(LegalTest, CaliforniaNoticeDependsOnTheRegion) {
    const auto isShown = [this](const std::string& region, bool isOn) {
        PutPlayerIn(region, isOn);
        WindowsManager::OpenWindow<AgreeToContinueWindow>();
        game.RunFor(0.5);
        const bool hasNotice = game.Find("californiaNoticeButton");
        game.Tap("continueButton");
        game.RunFor(0.5);
        EXPECT_FALSE(WindowsManager::IsWindowOpen<AgreeToContinueWindow>());
        return hasNotice;
    };
    EXPECT_TRUE(isShown("California", true));
    EXPECT_TRUE(isShown("Baja California Sur", true));
    EXPECT_FALSE(isShown("California", false));
    EXPECT_FALSE(isShown("Nevada", true));
    EXPECT_FALSE(isShown("", true));
    EXPECT_TRUE(UserData::Get().commonData.policyAgreementAccepted);
}

TEST_F(LegalTest, RefusingTheSaleOfDataHidesTheQuestion) {
    CommonData& answers = UserData::Get().commonData;
    WindowsManager::OpenWindow<WeValueYourPrivacyWindow>();
    game.RunFor(0.5);
    game.Tap("doNotSellMyDataButton");
    game.RunFor(0.5);
    game.Tap("acceptButton");  // enabled, because the whole page fits the screen
    game.Tap("acceptButton");
    EXPECT_TRUE(answers.doNotSellMyDataAccepted);
    game.Tap("closeButton");
    game.RunFor(0.5);
    EXPECT_FALSE(answers.doNotSellMyDataWindowShown);
    EXPECT_EQ(game.Find("continueButton"), nullptr) << "a yes would contradict the refusal";
    game.Picture("privacy_refused");
    game.Tap("goOnButton");
    game.RunFor(0.5);
    EXPECT_TRUE(answers.doNotSellMyDataWindowShown);
    EXPECT_TRUE(game.RunUntil([this] { return std::ranges::count(game.EventNames(), "setting_changed") == 1; }, 10));
}

TEST_F(LegalTest, AcceptButtonIsDisabledUntilTheEndOfThePage) {
    WindowsManager::OpenWindow<DoNotSellMyDataWindow>();
    Scroll& page = dynamic_cast<Scroll&>(*game.Find("scrollRect"));
    page.ChangeRules().h = 600;
    game.RunFor(0.5);
    Button& accept = dynamic_cast<Button&>(*game.Find("acceptButton"));
    EXPECT_FALSE(accept.IsEnabled());
    page.SetOffset(page.Limit());
    game.RunFor(0.1);
    EXPECT_TRUE(accept.IsEnabled());
}

TEST_F(LegalTest, LegalFooterFollowsConfigurationAndLanguage) {
    Text& footer = Show("as designed");
    RemoteConfigProvider::Get().Override(keys::AndroidLegalUIData, R"({"SubscriptionFooters": true})");
    (*FindBehaviour("legalFooter"))(footer, true);
    EXPECT_EQ(footer.GetText(), Localization::Translate("TXT_AUTO_RENEWABLE"));
    EXPECT_FALSE(AndroidLegalUIDataHub::SubscriptionManagement());
    Localization::SetLanguage("de");
    EXPECT_THAT(footer.GetText(), HasSubstr("Abo"));
    RemoteConfigProvider::Get().Override(keys::AndroidLegalUIData, "{}");
    Localization::SetLanguage("en");
    EXPECT_EQ(footer.GetText(), Localization::Translate("TXT_AUTO_RENEWAL_STREIGHT"));
}

}  // namespace
}  // namespace Quenvel
