#pragma once

#include <boost/json.hpp>
#include <optional>
#include <string>

#include "core/services/game_services.h"
#include "engine/current.h"

namespace Quenvel {

// Requests the attribution data of this player from our own server, which gets it from the attribution service. Only
// during the first hour, and until there is data.
class PushAPIConversionDataService : public GameService, public Current<PushAPIConversionDataService> {
  public:
    static constexpr double timeoutSeconds = 7;
    // Runs in the background. Does nothing while a request is in flight.
    void UpdateConversionData(double timeout = timeoutSeconds);
    // For testers: always sends a request, for any ID.
    Task<> UpdateConversionDataFromCheats(std::string id);

  private:
    static bool IsDue();
    Task<> Update(std::string id, double timeout);
    static Task<std::optional<boost::json::object>> Ask(std::string id, double timeout);

    Task<> updating;
};

}  // namespace Quenvel
