#include "chats/conversation/chat_window.h"
#include "chats/menu/chat_swiper_window.h"
#include "core/config/remote_config_provider.h"
#include "core/network/connectivity_service.h"
#include "core/scenes/scenes_service.h"
#include "economy/memberships/subscription_service.h"
#include "economy/rewards/shop_service.h"
#include "engagement/email_subscription_window.h"
#include "library/books_service.h"
#include "platform/local_platform.h"
#include "tests/helpers/content_server_test.h"
#include "ui/windows/loading_overlay.h"
#include "ui/windows/messages/message_windows.h"
#include "userdata/local_settings.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

namespace fs = std::filesystem;

Task<std::string> TokenOf(Promise<std::string> token) { co_return co_await token; }

// After ten seconds of waiting the player can continue. A response that comes later still takes effect.
TEST(SilentServers, DoNotBlockThePlayerAndCanRespondLate) {
    TestGame game{0.25f};
    game.Start();
    game.RunFor(1);
    const Promise<std::string> token;
    bool isRestored = false;
    const auto buy = [] {
        StoreClient::Get().forced = StoreClient::Forced{.isSilent = true};
        ShopService::Get().Purchase({.product = GameProduct::CreateCurrencyPack("", "quenvel.hearts.10d", 320, 0)}, {},
                                    {});
    };
    const struct {
        const char* what;
        std::function<void()> ask, respond;
        std::function<bool()> hasTakenEffect;
    } cases[] = {
        {"the newsletter",
         [&] {
             ConnectivityService::Get().freshToken = [token] { return TokenOf(token); };
             WindowsManager::OpenWindow<EmailSubscriptionWindow>("menu");
             game.RunFor(0.6);
             game.Tap("inputField");
             game->engine.stage.input.TypeText("ann@example.org");
             game.Tap("getButton");
         },
         [&] { token.Set("proof"); }, [] { return *UserData::Get().offerData.emailSubscriptionUsed; }},
        {"restoring",
         [&] {
             Memberships::Get().forced = {.isSilent = true};
             SubscriptionService::Get().RefreshAccess(AccessKind::PremiumAccess, [&](bool) { isRestored = true; });
         },
         [] {}, [&] { return isRestored; }},
        {"the store", buy,
         [] { StoreClient::Get().Responded.Raise({.product = "quenvel.hearts.10d", .transaction = "late"}); },
         [] { return UserData::Get().currencyData.diamondsAmount >= 320; }},
    };
    for (const auto& [what, ask, respond, hasTakenEffect] : cases) {
        SCOPED_TRACE(what);
        ask();
        game.RunFor(10);
        if (LoadingOverlay::IsShown()) {
            game.Picture("no_response_yet");
            game.Tap("leave");
            game.RunFor(0.1);
        }
        EXPECT_FALSE(LoadingOverlay::IsShown());
        EXPECT_FALSE(hasTakenEffect());
        respond();
        EXPECT_TRUE(game.RunUntil(hasTakenEffect, 60));
        game.RunFor(1);
        WindowsManager::CloseAllWindows();
        game.RunFor(1);
    }
}

// While the books don't load, the librarian asks questions. If they are still missing after that, the player is told,
// and gets them once the server responds again.
class Newcomers : public ContentServerTest {
  protected:
    Newcomers() : ContentServerTest(TestGame::Player::New) { server.Silence("sample1/catalogue.manifest"); }

    void Begin() {
        game->Start();
        const auto isAsked = [this] { return ScenesService::IsOnboardingSceneActive() && game.Find("skipButton"); };
        ASSERT_TRUE(StepUntil(isAsked, 10));
        for (const RemoteKey key : {keys::OnboardingQuestionsData, keys::ChatsOnboardingData})
            RemoteConfigProvider::Get().Override(key, "[]");
    }
    template <class Window>
    void TapUntilOpen(std::initializer_list<const char*> buttons) {
        const auto isThere = [] { return WindowsManager::IsWindowOpen<Window>(); };
        for (int tries = 0; tries < 80 && !StepUntil(isThere, 0.5); ++tries)
            for (const char* const button : buttons)
                if (Node* const node = game.Find(button); node && node->IsInteractive()) TapWhileLoading(button);
        ASSERT_TRUE(isThere());
    }
};

class NewPlayers : public Newcomers, public testing::WithParamInterface<const char*> {};
TEST_P(NewPlayers, GetQuestionsAndAnErrorWhileBooksDoNotLoad) {
    const std::string campaign = GetParam();
    LocalSettings::ThisRun().campaignName = campaign;
    Begin();
    TapUntilOpen<NetworkErrorWindow>({"skipButton", "closeButton"});
    server.Answer("sample1/catalogue.manifest");
    const auto areBooksThere = [this] { return ScenesService::IsGameSceneActive() || game.Find("readButton"); };
    EXPECT_TRUE(StepUntil(areBooksThere));
    if (!campaign.empty()) {
        EXPECT_EQ(*UserData::Get().progressionData.lastBookID, "night_train");
    }
}
INSTANTIATE_TEST_SUITE_P(Campaigns, NewPlayers, testing::Values("", "spring_bookid_night_train"));

// Closing the error message loads the books again. The next message must not cover the questions.
TEST_F(Newcomers, GetQuestionsIfThePromisedBookCannotBeLoaded) {
    std::filesystem::remove_all(served);
    server.Answer("sample1/catalogue.manifest");  // with "not found"
    LocalSettings::ThisRun().campaignName = "spring_bookid_night_train";
    game->Start();
    StepUntil([] { return false; }, 8);
    TapWhileLoading("okayButton");
    const auto isAsked = [] { return ScenesService::IsOnboardingSceneActive() && !WindowsManager::GetTopWindow(); };
    EXPECT_TRUE(StepUntil(isAsked, 5));
}

// Players who came through an ad for a chat start in the chats; others can go there. The home tab opens the library as
// soon as it has loaded.
class ChattingPlayers : public Newcomers, public testing::WithParamInterface<const char*> {};
TEST_P(ChattingPlayers, CanChatWithoutBooks) {
    LocalSettings::ThisRun().creativeId = GetParam();
    Begin();
    TapUntilOpen<ChatSwiperWindow>({"skipButton", "closeButton", "otherButton"});
    TapWhileLoading("tutorialCloseButton");
    TapWhileLoading("homeTab");
    ASSERT_TRUE(StepUntil([] { return WindowsManager::IsWindowOpen<NetworkErrorWindow>(); }));
    TapUntilOpen<ChatSwiperWindow>({"otherButton"});
    server.Answer("sample1/catalogue.manifest");
    ASSERT_TRUE(StepUntil([] { return BooksService::Get().IsLoaded(); }));
    StepUntil([] { return false; }, 1);
    EXPECT_TRUE(WindowsManager::IsWindowOpen<ChatSwiperWindow>());
    EXPECT_FALSE(WindowsManager::IsWindowOpen<BooksMenuWindow>());
    TapWhileLoading("homeTab");
    EXPECT_TRUE(StepUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }));
}
INSTANTIATE_TEST_SUITE_P(Creatives, ChattingPlayers, testing::Values("", "cr_chats"));

using KnownPlayers = ContentServerTest;
TEST_F(KnownPlayers, SeeTheCachedLibrary) {
    game.Start();
    ASSERT_TRUE(WaitForLibrary());
    game.Restart();
    server.Silence("sample1/catalogue.manifest");
    game->Start();
    EXPECT_TRUE(StepUntil([] { return WindowsManager::IsWindowOpen<BooksMenuWindow>(); }, 10));
}

TEST_F(KnownPlayers, ContinueCachedChats) {
    const auto open = [this] {
        game.Start();
        ASSERT_TRUE(WaitForLibrary());
        ChatsMenu::Get().OpenChat("noah");
        EXPECT_TRUE(StepUntil([] { return WindowsManager::IsWindowOpen<ChatWindow>(); }, 9));
    };
    open();
    game.Restart();
    server.Silence("QuenvelChatsAssets/characters_data.txt");
    for (const int chapter : {1, 2, 3}) server.Silence(fmt::format("QuenvelChatsAssets/noah/noah_{}.json", chapter));
    open();
}

}  // namespace
}  // namespace Quenvel
