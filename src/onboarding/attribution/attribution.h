#pragma once

#include <boost/json.hpp>
#include <map>
#include <string>
#include <string_view>

#include "core/game.h"
#include "engine/events/signal.h"
#include "engine/loop/task.h"

namespace Quenvel {

// Handles the attribution data: whether the player came through an ad, its campaign and creative, and its link.
class Attribution : public Owner, public Singleton<Attribution> {
  public:
    // The origin of the data: the attribution service itself, or our own server, which gets it from that service.
    enum class Source { Client, PushApi };

    // Requests the data in the background. `LocalSettings::WaitForCreativeId` waits for the response.
    void Ask();
    void Apply(const boost::json::object& data, Source source);

  private:
    Task<> RequestFromClient();
    void ApplyFields(const boost::json::object& data, Source source);
    void ApplyAppOpened(const boost::json::object& data);
    Task<> ApplyLinkValue(std::string value);
    Task<> SendToMemberships(boost::json::object data);

    Tasks routines;
};

// Returns the fields that the membership service may get, as texts.
std::map<std::string, std::string> FilterKnownKeys(const boost::json::object& data);

}  // namespace Quenvel
