#include "support/contact_form.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "engine/net/json_lines.h"
#include "engine/storage/files.h"
#include "engine/view/text_field.h"
#include "platform/support_desk.h"
#include "tests/helpers/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "ui/settings/settings_window.h"
#include "userdata/local_settings.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

const EveryWindow windows[] = {
    {"RequestSubmittedPopup", [] { WindowsManager::OpenWindow<RequestSubmittedPopup>({.isSent = false}); }},
};

constexpr const char* address = "ann@example.org";
constexpr const char* words = "Where is the other slipper?";

class ContactFormTest : public testing::Test {
  protected:
    TestGame game;

    void SetUp() override { OpenSettings(); }
    void OpenSettings() {
        game.Start();
        game.RunFor(0.5);
        WindowsManager::OpenWindow<SettingsWindow>("menu");
        game.RunFor(0.5);
    }
    void OpenDeletion() {
        game.Tap("deleteAccount");
        game.RunFor(6);
        game.Tap("okayButton");
        game.RunFor(0.5);
    }
    void Type(std::string_view field, const std::string& text) {
        game.Tap(field);
        game->engine.stage.input.PressKey({.key = Key::A, .control = true});
        game->engine.stage.input.PressKey({.key = Key::Backspace});
        game->engine.stage.input.TypeText(text);
        game.RunFor(0.1);
    }
    std::string Typed(std::string_view field) { return dynamic_cast<TextField&>(*game.Find(field)).GetText(); }
    void Fill() {
        Type("emailInputField", address);
        Type("messageInputField", words);
    }
    std::vector<std::string> Requests() {  // from the outbox
        std::vector<std::string> requests;
        for (const json::value& line : ReadJsonLines(game->folders.cloud / "outbox" / "support.jsonl"))
            requests.push_back(ToJson(line));
        return requests;
    }
};

TEST_F(ContactFormTest, RequestContainsTheDataShownToThePlayer) {
    UserData::Get().purchasingData.totalPurchasesSum.Set(12.99f);
    game.Tap("getHelpButton");
    game.RunFor(0.5);
    Fill();
    game.Picture("contact_form");
    game.Tap("submitButton");
    game.RunFor(0.5);
    EXPECT_THAT(game.Texts(), Contains("Your letter is in the box"));
    game.Picture("contact_form_sent");
    const json::value request = ReadJsonLines(game->folders.cloud / "outbox" / "support.jsonl").at(0);
    EXPECT_EQ(ToJson(request.at("body")),
              fmt::format(R"({{"email":"ann@example.org","subject":"Feedback from Quenvel user","message":"{}",)"
                          R"("project":"Quenvel","cloud_id":"{}","subscription_user_id":"{}","build_version":"1.0.0",)"
                          R"("device_model":"Linux_desktop","os":"Linux","revenue":"12"}})",
                          words, CloudAccounts::Get().UserId(), CloudAccounts::Get().UserId()));
    game.Tap("okayButton");
    game.RunFor(0.5);
    EXPECT_EQ(game.Find("messageInputField"), nullptr);
    EXPECT_TRUE(UserData::Get().rateData.gaveRate) << "players who have written aren't asked for a rating";
    EXPECT_FALSE(LocalSettings::deleteAccountRequestSent.Get());
    game.Tap("getHelpButton");
    game.RunFor(0.5);
    EXPECT_EQ(Typed("messageInputField"), "");
}

// In each case the text is kept, the request isn't recorded as sent, and the second attempt succeeds.
TEST_F(ContactFormTest, FailedRequestCanBeSentAgain) {
    const struct {
        const char* what;
        std::function<void(bool isBroken)> set;
    } failures[] = {
        {"no network", [](bool isBroken) { Http::Get().SetReachable(!isBroken); }},
        {"server",
         [](bool isBroken) {
             SupportDesk::Get().forced = isBroken ? std::optional(HttpResponse{.status = 500}) : std::nullopt;
         }},
        {"refusal",
         [](bool isBroken) {
             SupportDesk::Get().forced =
                 isBroken ? std::optional(HttpResponse{.status = 200, .body = R"({"success": false})"}) : std::nullopt;
         }},
        {"no JSON",
         [](bool isBroken) {
             SupportDesk::Get().forced =
                 isBroken ? std::optional(HttpResponse{.status = 200, .body = "<html>"}) : std::nullopt;
         }},
        {"nobody signed in",
         [](bool isBroken) {
             LocalSettings::ThisRun().apiToken.clear();
             CloudAccounts::Get().forced = isBroken ? std::optional(CloudAccounts::Outcome::Refused) : std::nullopt;
         }},
    };
    for (const auto& [what, set] : failures) {
        SCOPED_TRACE(what);
        LocalSettings::deleteAccountRequestSent.Set(false);
        UserData::Get().rateData.gaveRate.Set(false);
        OpenDeletion();
        Fill();
        set(true);
        game.Tap("submitButton");
        game.RunFor(0.5);
        EXPECT_THAT(game.Texts(), Contains("The letter came back"));
        EXPECT_EQ(Typed("messageInputField"), words);
        EXPECT_FALSE(LocalSettings::deleteAccountRequestSent.Get());
        EXPECT_TRUE(UserData::Get().rateData.gaveRate);
        set(false);
        game.Tap("sendAgainButton");
        game.RunFor(1);
        EXPECT_THAT(game.Texts(), Contains("Your letter is in the box"));
        EXPECT_TRUE(LocalSettings::deleteAccountRequestSent.Get());
        EXPECT_THAT(Requests().back(), HasSubstr(std::string("Please delete my account. ") + words));
        game.Tap("okayButton");
        game.RunFor(0.5);
    }
}

TEST_F(ContactFormTest, RequestIsSentByMailIfTheSupportDeskIsOff) {
    RemoteConfigProvider::Get().Override(keys::EnableSupportChat, "0");
    game.Tap("getHelpButton");
    game.RunFor(0.5);
    Fill();
    game.Tap("submitButton");
    game.RunFor(0.5);
    EXPECT_THAT(game.Texts(), Contains("Your letter is in the box"));
    EXPECT_THAT(Requests().back(), HasSubstr(R"("path":"/mail")"));
    EXPECT_THAT(Requests().back(), HasSubstr(words));
}

// The player can edit the text while the response takes long.
TEST_F(ContactFormTest, TextWrittenWhileARequestIsInFlightIsKept) {
    game.Tap("getHelpButton");
    game.RunFor(0.5);
    Fill();
    game->engine.stage.input.Tap(*game.Find("submitButton"));
    game->engine.stage.input.SetFocus(dynamic_cast<TextField*>(game.Find("messageInputField")));
    game->engine.stage.input.TypeText(" And the cat?");
    game.RunFor(0.5);
    EXPECT_THAT(Requests().back(), Not(HasSubstr("the cat")));
    game.Tap("okayButton");
    game.RunFor(0.5);
    EXPECT_EQ(Typed("messageInputField"), std::string(words) + " And the cat?");
}

TEST_F(ContactFormTest, SameRequestIsSentOnceWhileItIsInFlight) {
    Task<bool> first = SupportRequests::Send({address, words});
    Task<bool> second = SupportRequests::Send({address, words});
    game.RunFor(0.5);
    EXPECT_TRUE(first.Take() && second.Take());
    EXPECT_EQ(Requests().size(), 1);
}

TEST_F(ContactFormTest, SendingRequiresAnAddressAndTenCharacters) {
    OpenDeletion();
    const struct {
        const char *email, *message;
        bool addressHint, messageHint, canSend;
    } cases[] = {{"", "", false, false, true},  // the button of an empty form shows what is missing
                 {"ann", "", true, false, false},
                 {"ann@example", "0123456789", true, false, false},
                 {"ann@example.org", "012345678", false, true, false},
                 {"ann@example.org", "0123456789", false, false, true},
                 {"ann+books@sub.example.museum ", "0123456789", false, false, true}};
    for (const auto& [email, message, addressHint, messageHint, canSend] : cases) {
        SCOPED_TRACE(email + std::string(", ") + message);
        Type("emailInputField", email);
        Type("messageInputField", message);
        EXPECT_EQ(game.Find("emailErrorText") != nullptr, addressHint);
        EXPECT_EQ(game.Find("messageErrorText") != nullptr, messageHint);
        EXPECT_EQ(dynamic_cast<Button&>(*game.Find("submitButton")).IsEnabled(), canSend);
    }
    Type("messageInputField", "");
    EXPECT_TRUE(game.Find("messageErrorText"));
}

TEST_F(ContactFormTest, EmptyFormAsksForTheAddress) {
    game.Tap("getHelpButton");
    game.RunFor(0.5);
    game.Tap("submitButton");
    game.RunFor(0.5);
    EXPECT_TRUE(game.Find("emailErrorText"));
    EXPECT_TRUE(Requests().empty());
}

TEST_F(ContactFormTest, DraftSurvivesClosingTheFormAndTheGame) {
    game.Tap("getHelpButton");
    game.RunFor(0.5);
    Fill();
    game.Tap("goBackButton");
    game.RunFor(0.5);
    game.Restart();
    OpenSettings();
    game.Tap("getHelpButton");
    game.RunFor(0.5);
    EXPECT_EQ(Typed("emailInputField"), address);
    EXPECT_EQ(Typed("messageInputField"), words);
    EXPECT_TRUE(dynamic_cast<Button&>(*game.Find("submitButton")).IsEnabled());
}

TEST_F(ContactFormTest, AnalyticsDoNotGetTheTextOfARequest) {
    game.Tap("getHelpButton");
    game.RunFor(0.5);
    Fill();
    SupportDesk::Get().forced = HttpResponse{.status = 500};
    game.Tap("submitButton");
    game.RunFor(0.5);
    SupportDesk::Get().forced.reset();
    game.Tap("sendAgainButton");
    game.RunFor(5);
    for (const auto& file : std::filesystem::directory_iterator(game->folders.cloud / "outbox")) {
        if (file.path().stem() == "support") continue;
        const std::string sent = ReadFile(file.path()).value_or("");
        EXPECT_THAT(sent, Not(HasSubstr("slipper"))) << file.path();
        EXPECT_THAT(sent, Not(HasSubstr(address))) << file.path();
    }
    const std::string counted = *ReadFile(game->folders.cloud / "outbox" / "cloud_analytics.jsonl");
    EXPECT_THAT(counted, HasSubstr("feedback_form_closed_2"));
}

}  // namespace
}  // namespace Quenvel
