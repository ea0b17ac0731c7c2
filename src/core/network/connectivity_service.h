#pragma once

#include <boost/describe.hpp>
#include <functional>
#include <optional>
#include <string>

#include "core/game.h"
#include "engine/events/signal.h"
#include "engine/loop/task.h"

namespace Quenvel {

// Where the device's public address is, as a look-up server says it.
struct IpResponseJson {
    std::string ip, city, region, country;
};
BOOST_DESCRIBE_STRUCT(IpResponseJson, (), (ip, city, region, country))

// What the game knows about the network and the place of the device.
class ConnectivityService {
  public:
    static bool HasInternet();

    // Begins to look the address up. Until it is known the texts below are empty, and asking for them tries again; no
    // look-up begins without a configured server.
    static void LoadAddressInfo();
    static Task<> AddressLookedUp();  // when no look-up is under way any more
    static std::string GetIp() { return Address().ip; }
    static std::string GetCountry() { return Address().country; }
    static std::string GetRegion() { return Address().region; }

    // Subscriptions are not offered there.
    static bool IsSubscriptionRestrictedCountry();
    static bool IsListedIpPrefix();
    // The law of the player's region asks for a notice on what is collected and a way to forbid its sale.
    static bool IsCaliforniaNoticeDue();

    // The retry runs when the window closes. Without a source it is the current screen.
    static void ShowNetworkErrorWindow(std::function<void()> retry, const std::string& source = "");

    // Enters the player's address at the newsletter; false when that failed in any way.
    static Task<bool> SubscribeEmail(std::string email);

    // What the floors above add: Game::The<ConnectivityService>().openNetworkError = …
    std::function<void(std::function<void()> retry, std::string source)> openNetworkError;
    std::function<std::optional<IpResponseJson>()> testerAddress;  // a tester's own place
    std::function<Task<std::string>()> freshToken;                 // proves to our servers who the player is
    Signal<const IpResponseJson&> AddressFound;

  private:
    static IpResponseJson Address();
    Task<> LookUp();

    std::optional<IpResponseJson> address;
    Task<> lookUp;
};

}  // namespace Quenvel
