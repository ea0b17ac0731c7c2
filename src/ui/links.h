#pragma once

#include <string>

#include "engine/events/signal.h"

namespace Quenvel {

// Opens pages outside the game, in the device's browser. Only `https` addresses; false for any other.
//     Links::Open(LegalLinks::TermsOfUse());
class Links {
  public:
    static bool Open(const std::string& address);
    Signal<const std::string&> Opening;
};

}  // namespace Quenvel
