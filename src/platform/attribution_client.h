#pragma once

#include <boost/json.hpp>
#include <filesystem>
#include <string>
#include <string_view>

#include "engine/current.h"
#include "engine/loop/task.h"

namespace Quenvel {

// The service that knows which advertisement brought the player.
class AttributionClient : public Current<AttributionClient> {
  public:
    // Conversion data is a JSON object at an address.
    AttributionClient(std::filesystem::path sentTo, std::string dataFrom)
        : outbox(std::move(sentTo)), address(std::move(dataFrom)) {}

    static std::string Id();  // of this installation

    // Each value goes out as text.
    void LogEvent(std::string_view name, const boost::json::object& parameters);
    void SetCustomerUserId(std::string_view id) { userId = id; }

    // Empty when the service knows nothing of this player; throws when it cannot be asked.
    Task<boost::json::object> GetConversionData();

  private:
    const std::filesystem::path outbox;
    const std::string address;
    std::string userId;
};

}  // namespace Quenvel
