#pragma once

#include <boost/json.hpp>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/events/signal.h"
#include "engine/loop/task.h"

namespace Quenvel {

// What is known of the advertisement that brought the player: its campaign and creative, whether there was one at all,
// and what its link asks for.
class Attribution : public Owner {
  public:
    // Who told it: the attribution service itself, or our own server, which the service calls.
    enum class Source { Client, PushApi };

    // Asks the service. Nobody waits for the answer but `LocalSettings::CreativeKnown`.
    void Ask();
    void Apply(const boost::json::object& data, Source source);

    // The memberships' service may know some of it.
    std::function<void(const std::map<std::string, std::string>&)> tellMemberships;

  private:
    Task<> AskClient();
    void ApplyFields(const boost::json::object& data, Source source);
    void ApplyAppOpened(const boost::json::object& data);
    Task<> ApplyLinkValue(std::string value);
    Task<> TellMemberships(boost::json::object data);

    Tasks routines;
};

// Those that the memberships' service may know, as texts.
std::map<std::string, std::string> FilterKnownKeys(const boost::json::object& data);

}  // namespace Quenvel
