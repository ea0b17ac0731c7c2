#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "economy/memberships/subscription_service.h"
#include "engine/net/http.h"
#include "platform/local_platform.h"
#include "tests/helpers/test_game.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/currency_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

// The running game, with a store that sells memberships without asking the player.
class MembershipTest : public testing::Test {
  protected:
    static constexpr double moment = 1.2;  // seconds, in which windows open and close
    TestGame game{0.25f};

    MembershipTest() { Start(); }
    void Start() {
        game.Start();
        game.RunFor(moment);
        Memberships::Get().forced = Memberships::Forced{};
    }
    static UserData& Data() { return UserData::Get(); }
    static int Diamonds() { return Data().currencyData.diamondsAmount; }
    static SubscriptionService& Service() { return SubscriptionService::Get(); }
    static bool IsMember() { return Service().HasAccess(AccessKind::PremiumAccess); }
    static void Switch(RemoteKey key, const char* text) { RemoteConfigProvider::Get().Override(key, text); }

    // Returns nullopt if the membership isn't on sale.
    std::optional<SubscriptionPackageInfo> Load(const char* key) {
        const Task<std::optional<SubscriptionPackageInfo>> loading = Service().LoadPackage(key);
        game.RunUntil([&loading] { return loading.IsDone(); });
        return const_cast<Task<std::optional<SubscriptionPackageInfo>>&>(loading).Take();
    }
    void Buy(const char* key = "premium_month", int diamonds = 30) {
        Service().PurchasePackage(
            *Load(key), {.rewards = {{RewardType::Diamond, "", diamonds}}, .lasting = {.diamondsPerDay = 10}},
            {.uuid = "opening", .screenId = "Club", .analyticsProduct = {.productId = key, .subscriptionID = key}},
            [this](bool isMember) { results.push_back(isMember ? "member" : "no member"); });
    }
    std::vector<std::string> results;

    // Closes the game before the payment is confirmed. After the next start, the service doesn't respond for a while.
    void BuyAndMissTheResponse(const char* key) {
        Memberships::Get().forced->isSilent = true;
        Buy(key);
        game.RunFor(1);
        game.Restart();
        Memberships::Get().forced = {.isSilent = true};
        game.Start();
        game.RunFor(35);
        ASSERT_FALSE(IsMember());
        Memberships::Get().forced->isSilent = false;
    }

    // The tabs of the menu are a window, too: "Books" means that no other one is open.
    static std::string FrontWindow() {
        const DefaultWindow* const window = WindowsManager::GetTopWindow();
        return window ? window->analyticName : "";
    }
    void TapAndWait(const char* name) {
        game.Tap(name);
        game.RunFor(moment);
    }
    void CloseWindows() {
        game.RunFor(moment);
        while (FrontWindow() != "Books" && FrontWindow() != "") {
            WindowsManager::GetTopWindow()->Close();
            game.RunFor(moment);
        }
    }
};

}  // namespace Quenvel
