#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "core/time/game_time_service.h"
#include "platform/ads_client.h"
#include "tests/helpers/test_game.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/currency_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

// Starts the game in the library. The player has no diamonds and no tickets.
class EngagementTest : public testing::Test {
  protected:
    TestGame game{0.25f};

    void SetUp() override {
        Start();
        UserData::Get().currencyData.diamondsAmount.Set(0);
        UserData::Get().currencyData.ticketsAmount.Set(0);
    }
    void Start() {
        game.Start();
        AdsClient::Get().forced = AdsClient::Forced::Watched;
        game.RunFor(1);
    }
    static int Diamonds() { return UserData::Get().currencyData.diamondsAmount; }
    static int Tickets() { return UserData::Get().currencyData.ticketsAmount; }
    void SetNow(DateTime now) {
        game->engine.loop.SetNow(now);
        game.RunFor(1.1);
    }
    void Later(double hours) { SetNow(GameTimeService::Now().PlusSeconds(hours * 3600)); }
    static void Configure(RemoteKey key, std::string text) {
        RemoteConfigProvider::Get().Override(key, std::move(text));
    }

    template <class T>
    static bool IsOpen() {
        return WindowsManager::IsWindowOpen<T>();
    }
    // Closes the windows that show rewards.
    void CloseRewards() {
        for (int i = 0; i < 4 && game.RunUntil([this] { return game.Find("positions") != nullptr; }, 9); ++i) {
            game.RunFor(3);
            game.Tap(game.Find("continueButton") ? "continueButton" : "collect");
            game.RunFor(1);
        }
    }
};

}  // namespace Quenvel
