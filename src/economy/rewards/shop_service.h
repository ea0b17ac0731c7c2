#pragma once

#include "economy/rewards/purchase_request.h"
#include "economy/rewards/store_listener.h"
#include "engine/current.h"

namespace Quenvel {

// Sells products for real money. The contents of an order are on disk before the store is asked, so each payment is
// delivered exactly once, even after a restart or on another device.
class ShopService : public GameService, public Current<ShopService> {
  public:
    ShopService();

    // Calls `purchased` once, when the store has responded or the timeout has passed, and `done` once, when the player
    // has seen everything that follows. Only one purchase can run at a time: others fail immediately.
    using Purchased = std::function<void(bool isPaid, const GameProduct& product)>;
    using Done = std::function<void(bool hasFailed)>;
    void Purchase(PurchaseRequestData request, Purchased purchased = {}, Done done = {});

    // Returns whether the store is ready. Tries again after a failure. Products without a price aren't on sale.
    Task<bool> ConnectStore();
    std::string GetPriceText(std::string_view productId) const { return store.GetPriceText(productId); }
    double GetPriceValue(std::string_view productId) const { return store.GetPriceValue(productId); }
    std::string FormatPrice(std::string_view productId, double price) const {
        return store.FormatPrice(productId, price);
    }

    // How often the player has bought this pack.
    static ShopDataProgress GetPackProgress(ShopPackKind pack);
    static void CountPackPurchase(ShopPackKind pack);

    // Whether a purchase is waiting for the store's response, or a purchase dialog for the player. Rewards and offers
    // don't open in the meantime.
    bool IsBuying() const { return (pending && !pending->hasTimedOut) || storeDialog; }
    // The dialog in which the store asks the player to pay for a pack or a membership, while it is open. Purchases
    // don't time out in the meantime.
    Ref<DefaultWindow> storeDialog;

  private:
    struct Pending {
        PurchaseRequestData request;
        Purchased purchased;
        Done done;
        std::optional<Order> previous;  // the previous order of this product, restored if the purchase fails
        bool isStoreAsked = false;
        bool hasTimedOut = false;  // the caller was told of a failure, but the payment may still arrive
    };

    Task<bool> Start() override;
    Task<> AskStore();
    Task<> WatchTimeout();
    void OnPurchaseResult(const StoreResponse& response);
    void OnPaid(const StoreResponse& payment);
    void OnRefused(StoreFailure reason);
    void ReportFailure(Pending& failed, StoreFailure reason, bool showWindow);
    std::optional<PurchaseRequestData> FindRequest(const StoreResponse& payment, const Order* order) const;
    Task<> Settle(StoreResponse payment);

    StoreListener store;
    ShopServiceHistory history;
    std::optional<Pending> pending;
    Tasks waiting;  // request and timeout of the pending purchase
    Task<bool> connecting;
};

}  // namespace Quenvel
