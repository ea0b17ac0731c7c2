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

    // By the store's product ID. If a product is ordered again while an earlier order for it is still pending, the
    // earlier one moves to its order number as the key.
    StoredMap<std::string, Order, AsJsonText> orders{this, "Orders"};

    // The player's earlier IDs at the membership service, from before the account was found. The service merges them
    // at the next login.
    StoredMap<std::string, bool> formerCustomers{this, "FormerCustomers"};

    Stored<bool> madePurchase{this, "MadePurchase"};
    Stored<std::string> firstPurchaseWindowName{this, "FirstPurchaseWindowName", Write::NonEmpty};
    // `windowName` is the analytics name of the window in front. It is kept for the first purchase.
    void SetMadePurchase(bool made, const std::string& windowName);

    Stored<float> totalPurchasesSum{this, "TotalPurchasesSum"};
    Stored<float> totalPurchasesSumTopupLiveops{this, "TotalPurchasesSumTopupLiveops"};
    Stored<int> madePurchaseTotalCount{this, "MadePurchaseTotalCount"};
    Stored<float> maxPurchaseValue{this, "MaxPurchaseValue"};
    Signal<const float&>& MaxPurchaseChanged = maxPurchaseValue.Changed;
    void RegisterPurchase(float value);
    std::function<bool()> isTopUpLiveopsRunning;  // set by `OffersWaterfallService`

    // The first purchase of each currency is doubled.
    Stored<bool> x2TicketsBonusUsed{this, "X2TicketsBonusUsed"};
    Stored<bool> x2DiamondsBonusUsed{this, "X2DiamondsBonusUsed"};
    Signal<const bool&>& TicketsBonusUsed = x2TicketsBonusUsed.Changed;
    Signal<const bool&>& DiamondsBonusUsed = x2DiamondsBonusUsed.Changed;

    Stored<int> nextOfferID{this, "NextOfferID"};
};

}  // namespace Quenvel
