#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/loop/shared.h"
#include "platform/store_client.h"

namespace Quenvel {

// The game's only connection to the device's store. Product IDs are case-insensitive.
class StoreListener : public Owner {
  public:
    StoreListener();

    // Returns whether the store is ready. Concurrent calls share one request; a call after a failure tries again, and
    // one with other products, which a tester has set, replaces those on sale.
    Task<bool> Initialize(std::vector<std::string> productIds);
    bool IsInitialized() const { return isReady; }

    // These return an empty text or 0 if the store doesn't sell the product.
    std::string GetPriceText(std::string_view productId) const;
    double GetPriceValue(std::string_view productId) const;
    // Formats another price in the product's currency, in the style of the store.
    std::string FormatPrice(std::string_view productId, double price) const;

    void Purchase(std::string_view productId, const std::string& order);
    // Call this when a payment has been delivered and saved. The store reports a payment to each of the player's
    // devices until it is confirmed. That happens once it is certain that no other device has to deliver it, or when
    // the player buys the same product again, because the store doesn't sell a product twice before that.
    void Settle(const StoreResponse& payment);
    // Raised for each response of the store, also for payments from earlier runs. Waits until the game has started.
    Signal<const StoreResponse&> PurchaseResult;

  private:
    Task<bool> InitializeStore(std::vector<std::string> productIds);
    Task<> Handle(StoreResponse response);
    Task<> Confirm(std::string transaction);
    const StoreProduct* Find(std::string_view productId) const;

    bool isReady = false;
    std::vector<std::string> products;  // of the last successful `Initialize`
    std::vector<StoreResponse> unconfirmed;
    Shared<std::vector<std::string>, bool> initializing;
    Tasks routines;
};

}  // namespace Quenvel
