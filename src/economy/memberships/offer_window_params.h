#pragma once

#include <string>

namespace Quenvel {

// Parameters of windows that sell one membership.
struct OfferWindowParams {
    std::string place;
    std::string screenName;
    std::string productKind;
    bool isForced = false;
    std::string offeringKey;  // empty for the offering that is configured for the window
};

}  // namespace Quenvel
