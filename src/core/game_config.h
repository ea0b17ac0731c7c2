#pragma once

#include <boost/describe.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "core/game.h"
#include "engine/text/json.h"

// The fixed settings of the game, each kind in a file of content/config. A file of the same name in the user's
// configuration folder overrides single members, which is also where keys and secrets belong.
//     const std::string& address = Config<GameConfig>().emailForContactUs;
namespace Quenvel {

namespace Detail {
json::object ReadConfigFile(std::string_view name);
template <class T>
struct LoadedConfig {
    T value = TryFromJson<T>(json::value(ReadConfigFile(T::file)), T::file).value_or(T());
};
}  // namespace Detail

// Read once. Any described struct with a `file` will do.
template <class T>
const T& Config() {
    return Game::The<Detail::LoadedConfig<T>>().value;
}

struct GameConfig {
    static constexpr std::string_view file = "game.json";
    std::string appUrl = "https://example.com/app";         // the page in the other phone's store
    std::string appUrlAndroid = "https://example.com/app";  // the page in this phone's store
    std::string emailForContactUs = "support@example.com";
};
BOOST_DESCRIBE_STRUCT(GameConfig, (), (appUrl, appUrlAndroid, emailForContactUs))

struct StartConfig {
    static constexpr std::string_view file = "start.json";
    bool ShowCheats = false;  // testers may use their tools
    bool ShowDebugConsole = false;
    bool ShowTimeWindow = false;
    int TargetFrameRate = 30;
};
BOOST_DESCRIBE_STRUCT(StartConfig, (), (ShowCheats, ShowDebugConsole, ShowTimeWindow, TargetFrameRate))

// Servers that the core asks. One without an address is not asked.
struct EndpointsConfig {
    static constexpr std::string_view file = "endpoints.json";
    std::string addressLookup;  // answers {"ip", "city", "region", "country"}
    std::string plainAddress;   // answers the device's public address as text
    std::string onlineCheck;    // answers 204
    std::string emailSubscription;
    std::string supportDesk;                  // takes letters of players who have proved who they are
    std::string supportMail;                  // takes them from anybody
    std::vector<std::string> listedPrefixes;  // of public addresses, "192.0.2."
};
BOOST_DESCRIBE_STRUCT(EndpointsConfig, (),
                      (addressLookup, plainAddress, onlineCheck, emailSubscription, supportDesk, supportMail,
                       listedPrefixes))

// The links to legal texts, as they hold at this moment.
namespace LegalLinks {
std::string PrivacyPolicy();
std::string TermsOfUse();
std::string SubscriptionTerms();
std::string CaliforniaNoticeAtCollection();
}  // namespace LegalLinks

}  // namespace Quenvel
