#include "engagement/email_subscription.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "engagement/email_subscription_window.h"
#include "engine/net/json_lines.h"
#include "engine/storage/files.h"
#include "platform/support_desk.h"
#include "tests/helpers/test_game.h"
#include "tests/ui/windows/every_window.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

using testing::HasSubstr;
using testing::Not;

const EveryWindow window{"EmailSubscriptionWindow", [] { WindowsManager::OpenWindow<EmailSubscriptionWindow>(); }};

TEST(EmailAddressTest, FormIsChecked) {
    const struct {
        const char* text;
        bool isGood;
    } cases[] = {{"ann@example.org", true},
                 {"a@example.org", true},
                 {"1@example.org", false},  // a single character must be a Latin letter
                 {"é@example.org", false},
                 {"12@example.org", true},
                 {"éa@example.org", true},
                 {"a–b@example.org", false},  // a dash instead of a hyphen
                 {"ann.lee-2@sub.example.org", true},
                 {"ann..lee@example.org", false},
                 {".ann@example.org", false},
                 {"ann@e.org", false},  // the domain name is too short
                 {"ann@1example.org", false},
                 {"ann@example.online", false},
                 {"ann@example.o2", false},
                 {"ann@example", false},
                 {"ann@255.0.01.7", true},
                 {"ann@256.0.0.1", false},
                 {"ann@1.2.3", false},
                 {"ann@example.org ", false},
                 {"ann@@example.org", false},
                 {"ann lee@example.org", false},
                 {"@example.org", false},
                 {"", false}};
    for (const auto& [text, isGood] : cases) EXPECT_EQ(EmailSubscription::LooksLikeEmail(text), isGood) << text;
    for (const char character : {'a', '.'})  // long texts must be checked quickly
        EXPECT_FALSE(EmailSubscription::LooksLikeEmail(std::string(1'000'000, character) + "@example.org"));
}

class EmailSubscriptionTest : public testing::Test {
  protected:
    TestGame game;

    void SetUp() override {
        game.Start();
        WindowsManager::CloseAllWindows();
        game.RunFor(0.5);
        UserData::Get().currencyData.diamondsAmount.Set(0);
    }
    void Open() {
        WindowsManager::OpenWindow<EmailSubscriptionWindow>("menu");
        game.RunFor(0.6);
    }
    void Type(const std::string& address) {
        game.Tap("inputField");
        game->engine.stage.input.PressKey({.key = Key::A, .control = true});
        game->engine.stage.input.TypeText(address);
        game.RunFor(0.1);
    }
    bool CanSend() { return dynamic_cast<Button&>(*game.Find("getButton")).IsEnabled(); }
    static int Diamonds() { return UserData::Get().currencyData.diamondsAmount; }
};

TEST_F(EmailSubscriptionTest, DiamondsAreGivenOnceForASubscription) {
    Open();
    EXPECT_FALSE(CanSend());
    Type("ann@example.org");
    game.Picture("email_typed");
    game.Tap("getButton");
    game.RunFor(0.5);
    game.Picture("email_thanks");
    ASSERT_TRUE(game.Find("thankYouPanel"));
    EXPECT_EQ(Diamonds(), 50);
    game.Tap("okButton");
    game.RunFor(0.6);
    EXPECT_EQ(Diamonds(), 50);
    EXPECT_EQ(*UserData::Get().retentionData.userMail, "ann@example.org");
    EXPECT_EQ(*UserData::Get().retentionData.marketingContactId, "1");
    EXPECT_FALSE(EmailSubscription::CanBeShown());
    game.RunFor(5);
    for (const auto& file : std::filesystem::directory_iterator(game->folders.cloud / "outbox")) {
        if (file.path().stem() == "newsletter" || file.path().stem() == "contacts") continue;  // may get the address
        EXPECT_THAT(ReadFile(file.path()).value_or(""), Not(HasSubstr("ann@example.org"))) << file.path();
    }
    game.Restart();
    game.Start();
    EXPECT_EQ(Diamonds(), 50);
}

TEST_F(EmailSubscriptionTest, FifthRefusalEndsTheOfferAndGivesTheReward) {
    SupportDesk::Get().forced = HttpResponse{.status = 500};
    for (int i = 1; i <= 5; ++i) {
        if (!WindowsManager::IsWindowOpen<EmailSubscriptionWindow>()) Open();
        Type(fmt::format("ann{}@example.org", i));
        game.Tap("getButton");
        game.RunFor(0.6);
        EXPECT_EQ(Diamonds(), i < 5 ? 0 : 50);
        EXPECT_EQ(game.Find("refused") != nullptr, i < 5);
        if (i != 3) continue;
        Type("ann1@example.org");  // refused until the game restarts
        EXPECT_FALSE(CanSend());
        WindowsManager::GetTopWindow()->Close();
        game.RunFor(0.6);
    }
    EXPECT_FALSE(WindowsManager::IsWindowOpen<EmailSubscriptionWindow>());
    EXPECT_FALSE(EmailSubscription::CanBeShown());
}

TEST_F(EmailSubscriptionTest, NetworkErrorIsNotARefusal) {
    Open();
    Type("ann@example.org");
    Http::Get().SetReachable(false);
    game.Tap("getButton");
    game.RunFor(0.6);
    const DefaultWindow& shown = *WindowsManager::GetTopWindow();
    EXPECT_EQ(ShortTypeName(typeid(shown)), "NetworkErrorWindow");
    game.Tap("closeButton");  // the game can be used without a network
    game.RunFor(0.6);
    EXPECT_TRUE(CanSend());
    game.Tap("getButton");
    game.RunFor(0.6);
    EXPECT_EQ(UserData::Get().offerData.subscriptionEmailFailedCounter, 0);
    Http::Get().SetReachable(true);
    game.RunFor(5);
    EXPECT_TRUE(CanSend());
}

TEST_F(EmailSubscriptionTest, RewardIsNotMentionedIfThereIsNone) {
    RemoteConfigProvider::Get().Override(keys::EmailSubscriptionData, R"({"DiamondsReward": 50})");
    Open();
    EXPECT_EQ(game.Find("reward"), nullptr);
    Type("ann@example.org");
    game.Tap("getButton");
    game.RunFor(0.5);
    EXPECT_TRUE(game.Find("thanksOnly"));
    EXPECT_EQ(Diamonds(), 0);
}

TEST_F(EmailSubscriptionTest, OfferIsShownAtTheSecondCheckOncePerSession) {
    const auto offers = [this] {
        PopUpQueue queue({"EmailSubShowChecker"});
        std::string shown;
        for (int look = 1; look <= 3; ++look) {
            queue.Show({});
            game.RunFor(0.6);
            if (!WindowsManager::IsWindowOpen<EmailSubscriptionWindow>()) continue;
            shown += std::to_string(look);
            WindowsManager::GetTopWindow()->Close();
            game.RunFor(0.6);
        }
        return shown;
    };
    EXPECT_EQ(offers(), "2");
    EXPECT_EQ(offers(), "");
    UserData::Get().retentionData.sessionCount.Add(1);
    EXPECT_EQ(offers(), "2");
}

}  // namespace
}  // namespace Quenvel
