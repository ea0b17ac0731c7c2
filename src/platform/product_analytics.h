#pragma once

#include <boost/json.hpp>
#include <filesystem>
#include <string>
#include <string_view>

#include "engine/current.h"

namespace Quenvel {

// The analytics of the product team: events with a map of parameters, and lasting properties of the player, which it
// keeps in the cloud tree.
class ProductAnalytics : public Current<ProductAnalytics> {
  public:
    explicit ProductAnalytics(std::filesystem::path sentTo) : outbox(std::move(sentTo)) {}

    void LogEvent(std::string_view name, const boost::json::object& parameters);
    void SetUserId(std::string_view id) { userId = id; }

    void SetOnce(std::string_view property, const boost::json::value& value);  // the first value stays
    void Set(std::string_view property, const boost::json::value& value);
    void Add(std::string_view property, const boost::json::value& number);
    // What others say of the player. A name that the game uses itself keeps the game's value, whoever comes first.
    static void SetFromOutside(std::string_view property, std::string_view value);
    static boost::json::object UserProperties();

  private:
    const std::filesystem::path outbox;
    std::string userId;
};

}  // namespace Quenvel
