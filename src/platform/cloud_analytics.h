#pragma once

#include <boost/json.hpp>
#include <filesystem>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/current.h"

namespace Quenvel {

// Sends events to the analytics of the cloud platform. An event may have several parameters of the same name.
class CloudAnalytics : public Current<CloudAnalytics> {
  public:
    explicit CloudAnalytics(std::filesystem::path outboxFile) : outbox(std::move(outboxFile)) {}

    using Parameters = std::vector<std::pair<std::string, boost::json::value>>;
    void LogEvent(std::string_view name, const Parameters& parameters);
    void SetUserId(std::string_view id) { userId = id; }
    void SetSessionTimeout(double seconds) { sessionTimeout = seconds; }

  private:
    const std::filesystem::path outbox;
    std::string userId;
    double sessionTimeout = 0;
};

}  // namespace Quenvel
