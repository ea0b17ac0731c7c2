#pragma once

#include <boost/json.hpp>
#include <optional>
#include <string>

#include "core/services/game_services.h"

namespace Quenvel {

// Asks our own server what the attribution service has told it of this player, in the first hour and until it knows
// something.
class PushAPIConversionDataService : public GameService {
  public:
    static constexpr double timeoutSeconds = 7;
    // Nobody waits for it. While an answer is still to come nothing is asked anew.
    void UpdateConversionData(double timeout = timeoutSeconds);
    // For testers: always, and for any id.
    Task<> UpdateConversionDataFromCheats(std::string id);

  private:
    static bool IsDue();
    Task<> Update(std::string id, double timeout);
    static Task<std::optional<boost::json::object>> Ask(std::string id, double timeout);

    Task<> asking;
};

}  // namespace Quenvel
