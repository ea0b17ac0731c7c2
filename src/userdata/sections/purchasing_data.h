#pragma once

#include <functional>
#include <string>

#include "userdata/sections/order.h"
#include "userdata/stored.h"

namespace Quenvel {

// What the player has paid so far.
class PurchasingData : public Section {
  public:
    using Section::Section;

    // By the store's product id; what is neither paid nor refused when the product is ordered anew, by its number.
    StoredMap<std::string, Order, AsJsonText> orders{this, "Orders"};

    // Ids by which the memberships' service knew the player before the account was found. It joins them at the next
    // log-in.
    StoredMap<std::string, bool> formerCustomers{this, "FormerCustomers"};

    Stored<bool> madePurchase{this, "MadePurchase"};
    Stored<std::string> firstPurchaseWindowName{this, "FirstPurchaseWindowName"};
    // The window in front, by its name in reports, counts for the first purchase.
    void SetMadePurchase(bool made, const std::string& windowName);

    Stored<float> totalPurchasesSum{this, "TotalPurchasesSum"};
    Stored<float> totalPurchasesSumTopupLiveops{this, "TotalPurchasesSumTopupLiveops"};
    Stored<int> madePurchaseTotalCount{this, "MadePurchaseTotalCount"};
    Stored<float> maxPurchaseValue{this, "MaxPurchaseValue"};
    Signal<const float&>& MaxPurchaseChanged = maxPurchaseValue.Changed;
    void RegisterPurchase(float value);
    std::function<bool()> isTopUpLiveopsRunning;  // says that event's feature

    // The first purchase of each currency is doubled.
    Stored<bool> x2TicketsBonusUsed{this, "X2TicketsBonusUsed"};
    Stored<bool> x2DiamondsBonusUsed{this, "X2DiamondsBonusUsed"};
    Signal<const bool&>& TicketsBonusUsed = x2TicketsBonusUsed.Changed;
    Signal<const bool&>& DiamondsBonusUsed = x2DiamondsBonusUsed.Changed;

    Stored<int> nextOfferID{this, "NextOfferID"};
};

}  // namespace Quenvel
