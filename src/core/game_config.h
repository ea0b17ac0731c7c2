#pragma once

#include <boost/describe.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "core/game.h"
#include "engine/text/json.h"

// The fixed settings of the game, from JSON files in content/config. A file with the same name in the user's
// configuration folder overrides single members. Keys and secrets belong there.
//     const std::string& address = Config<GameConfig>().emailForContactUs;
namespace Quenvel {

namespace Detail {
json::object ReadConfigFile(std::string_view name);
template <class T>
struct LoadedConfig : Singleton<LoadedConfig<T>> {
    T value = TryFromJson<T>(json::value(ReadConfigFile(T::file)), T::file).value_or(T());
};
}  // namespace Detail

// The settings in `T::file`, read on first use. T is any described struct.
template <class T>
const T& Config() {
    return Detail::LoadedConfig<T>::Get().value;
}

struct GameConfig {
    static constexpr std::string_view file = "game.json";
    std::string appUrl = "https://example.com/app";         // the game's page in the other platform's store
    std::string appUrlAndroid = "https://example.com/app";  // the game's page in this platform's store
    std::string emailForContactUs = "support@example.com";
};
BOOST_DESCRIBE_STRUCT(GameConfig, (), (appUrl, appUrlAndroid, emailForContactUs))

struct StartConfig {
    static constexpr std::string_view file = "start.json";
    bool ShowCheats = false;  // enables the testers' tools
    bool ShowDebugConsole = false;
    bool ShowTimeWindow = false;
    int TargetFrameRate = 30;
};
BOOST_DESCRIBE_STRUCT(StartConfig, (), (ShowCheats, ShowDebugConsole, ShowTimeWindow, TargetFrameRate))

// Addresses of servers. A server whose address is empty isn't used.
struct EndpointsConfig {
    static constexpr std::string_view file = "endpoints.json";
    std::string addressLookup;  // returns {"ip", "city", "region", "country"}
    std::string plainAddress;   // returns the device's public IP address as text
    std::string onlineCheck;    // returns status 204
    std::string emailSubscription;
    std::string supportDesk;                  // receives support requests of authenticated players
    std::string supportMail;                  // receives support requests without authentication
    std::vector<std::string> listedPrefixes;  // of public IP addresses, such as "192.0.2."
};
BOOST_DESCRIBE_STRUCT(EndpointsConfig, (),
                      (addressLookup, plainAddress, onlineCheck, emailSubscription, supportDesk, supportMail,
                       listedPrefixes))

// Links to the legal texts, from the remote configuration.
namespace LegalLinks {
std::string PrivacyPolicy();
std::string TermsOfUse();
std::string SubscriptionTerms();
std::string CaliforniaNoticeAtCollection();
}  // namespace LegalLinks

}  // namespace Quenvel
