#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/loop/shared.h"
#include "platform/store_client.h"

namespace Quenvel {

// The only one that speaks with the phone's store. Ids count in any letter case.
class StoreListener : public Owner {
  public:
    StoreListener();

    // Yields whether the store is ready. Several requests at once are one; after a failure the next one tries again.
    Task<bool> Initialize(std::vector<std::string> productIds);
    bool IsInitialized() const { return isReady; }

    // Empty or 0 for what the store doesn't sell.
    std::string GetPriceText(std::string_view productId) const;
    double GetPriceValue(std::string_view productId) const;
    // Another price in the product's currency, as the store would write it.
    std::string FormatPrice(std::string_view productId, double price) const;

    void Purchase(std::string_view productId, const std::string& order);
    // Of a payment that is delivered, and on the disk. The store tells each of the player's phones of it until it is
    // confirmed: once it is certain that no other has to deliver it, or when the player buys the same again, as it
    // sells nothing twice before.
    void Settle(const StoreAnswer& payment);
    // Also of what an earlier run left. Nothing is told before the first screen stands.
    Signal<const StoreAnswer&> PurchaseResult;

  private:
    Task<bool> Ask(std::vector<std::string> productIds);
    Task<> Tell(StoreAnswer answer);
    Task<> Confirm(std::string transaction);
    const StoreProduct* Find(std::string_view productId) const;

    bool isReady = false;
    std::vector<StoreAnswer> unconfirmed;
    SharedWork<bool> initializing;
    Tasks routines;
};

}  // namespace Quenvel
