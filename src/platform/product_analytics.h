#pragma once

#include <boost/json.hpp>
#include <filesystem>
#include <string>
#include <string_view>

#include "engine/current.h"

namespace Quenvel {

// The analytics service of the product team: events with parameters, and user properties, which are stored in the cloud
// tree.
class ProductAnalytics : public Current<ProductAnalytics> {
  public:
    explicit ProductAnalytics(std::filesystem::path eventsFile) : outbox(std::move(eventsFile)) {}

    void LogEvent(std::string_view name, const boost::json::object& parameters);
    void SetUserId(std::string_view id) { userId = id; }

    void SetOnce(std::string_view property, const boost::json::value& value);  // does nothing if it has a value
    void Set(std::string_view property, const boost::json::value& value);
    void Add(std::string_view property, const boost::json::value& number);
    // Sets a property from an external source. If the game sets a property with the same name, before or after, the
    // game's value counts.
    static void SetExternalUserProperty(std::string_view property, std::string_view value);
    static boost::json::object UserProperties();

  private:
    const std::filesystem::path outbox;
    std::string userId;
};

}  // namespace Quenvel
