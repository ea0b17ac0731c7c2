#pragma once

#include <boost/describe.hpp>
#include <string>

namespace Quenvel {

// The configuration of the plain offer of premium access.
struct PremiumSubscriptionDataJson {
    std::string PayingProductID;     // for players who have paid before
    std::string NonPayingProductID;  // for players who have never paid
    bool IsTrial = false;            // not used: windows check the package itself
    int HeartsPerDay = 0;

    const std::string& GetSubKey() const;  // the offering for this player
};
BOOST_DESCRIBE_STRUCT(PremiumSubscriptionDataJson, (), (PayingProductID, NonPayingProductID, IsTrial, HeartsPerDay))

}  // namespace Quenvel
