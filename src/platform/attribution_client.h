#pragma once

#include <boost/json.hpp>
#include <filesystem>
#include <string>
#include <string_view>

#include "engine/current.h"
#include "engine/events/signal.h"
#include "engine/loop/task.h"

namespace Quenvel {

// The service that knows which advertisement brought the player.
class AttributionClient : public Current<AttributionClient> {
  public:
    // Conversion data is a JSON object at an address.
    AttributionClient(std::filesystem::path sentTo, std::string dataFrom)
        : outbox(std::move(sentTo)), address(std::move(dataFrom)) {}
    // The service also tells our own server, at local://push_api. A file stands in for what that one has heard.
    static void AddServer(std::filesystem::path heard);

    static std::string Id();  // of this installation

    // Each value goes out as text.
    void LogEvent(std::string_view name, const boost::json::object& parameters);
    void SetCustomerUserId(std::string_view id) { userId = id; }

    // The program was opened through a link of an advertisement; what is known of it.
    Signal<const boost::json::object&> AppOpened;

    // Empty when the service knows nothing of this player; throws when it cannot be asked.
    Task<boost::json::object> GetConversionData();

  private:
    const std::filesystem::path outbox;
    const std::string address;
    std::string userId;
};

}  // namespace Quenvel
