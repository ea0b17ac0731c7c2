#pragma once

#include <boost/describe.hpp>
#include <string>

namespace Quenvel {

// How premium access is sold.
struct PremiumSubscriptionDataJson {
    std::string PayingProductID;     // for players who have paid before
    std::string NonPayingProductID;  // and for those who have not
    bool IsTrial = false;            // windows go by the package itself
    int HeartsPerDay = 0;

    const std::string& GetSubKey() const;
};
BOOST_DESCRIBE_STRUCT(PremiumSubscriptionDataJson, (), (PayingProductID, NonPayingProductID, IsTrial, HeartsPerDay))

}  // namespace Quenvel
