#pragma once

#include <string>

namespace Quenvel {

// How windows that sell one membership are opened.
struct OfferWindowParams {
    std::string place;
    std::string screenName;
    std::string productKind;
    bool isForced = false;
    std::string offeringKey;  // empty: the one that is configured for the window
};

}  // namespace Quenvel
