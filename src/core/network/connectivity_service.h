#pragma once

#include <boost/describe.hpp>
#include <functional>
#include <optional>
#include <string>

#include "core/game.h"
#include "engine/events/signal.h"
#include "engine/loop/task.h"

namespace Quenvel {

// The device's public IP address and its location, as the lookup server returns them.
struct IpResponseJson {
    std::string ip, city, region, country;
};
BOOST_DESCRIBE_STRUCT(IpResponseJson, (), (ip, city, region, country))

// The state of the network, and the location of the device.
class ConnectivityService : public Singleton<ConnectivityService> {
  public:
    static bool HasInternet();

    // Starts looking up the device's address, unless it is already known or the lookup is running. The getters below
    // return empty texts until the address is known, and retry a failed lookup.
    static void LoadAddressInfo();
    static Task<> WaitForAddressLookup();  // waits while a lookup is running
    static std::string GetIp() { return Address().ip; }
    static std::string GetCountry() { return Address().country; }
    static std::string GetRegion() { return Address().region; }

    // Whether the player is in a country where memberships aren't offered.
    static bool IsSubscriptionRestrictedCountry();
    static bool IsListedIpPrefix();
    // Whether the law in the player's region requires a notice about the collected data and a way to forbid its sale.
    static bool IsCaliforniaNoticeDue();

    // `retry` runs when the window closes. An empty `source` means the current screen.
    static void ShowNetworkErrorWindow(std::function<void()> retry, const std::string& source = "");

    // Subscribes the e-mail address to the newsletter. Returns false on any failure.
    static Task<bool> SubscribeEmail(std::string email);

    // Set at startup by higher layers: ConnectivityService::Get().openNetworkError = …
    std::function<void(std::function<void()> retry, std::string source)> openNetworkError;
    std::function<std::optional<IpResponseJson>()> testerAddress;  // replaces the real address for testers
    std::function<Task<std::string>()> freshToken;                 // authenticates the player at our servers
    Signal<const IpResponseJson&> AddressFound;

  private:
    static IpResponseJson Address();
    Task<> LookUp();

    std::optional<IpResponseJson> address;
    Task<> lookUp;
};

}  // namespace Quenvel
