#pragma once

#include <boost/json.hpp>
#include <filesystem>
#include <string>
#include <string_view>

#include "engine/current.h"
#include "engine/events/signal.h"
#include "engine/loop/task.h"

namespace Quenvel {

// The service that knows which ad brought the player to the game.
class AttributionClient : public Current<AttributionClient> {
  public:
    // Events are appended to a file. The conversion data is a JSON object at a URL.
    AttributionClient(std::filesystem::path eventsFile, std::string dataUrl)
        : outbox(std::move(eventsFile)), address(std::move(dataUrl)) {}
    // Adds a stand-in for our own server, at local://push_api. The attribution service sends its data to that server
    // too; the stand-in returns the contents of the file.
    static void AddServer(std::filesystem::path file);

    static std::string Id();  // identifies this installation

    // All values are sent as text.
    void LogEvent(std::string_view name, const boost::json::object& parameters);
    void SetCustomerUserId(std::string_view id) { userId = id; }

    // Raised when a link in an ad opens the program, with the data about the link.
    Signal<const boost::json::object&> AppOpened;

    // Returns an empty object if the service doesn't know the player. Throws if the request fails.
    Task<boost::json::object> GetConversionData();

  private:
    const std::filesystem::path outbox;
    const std::string address;
    std::string userId;
};

}  // namespace Quenvel
