#pragma once

#include "economy/rewards/purchase_request.h"
#include "economy/rewards/store_listener.h"

namespace Quenvel {

// Sells for money. What a purchase brings is on disk before the store is asked; whatever happens after that, it comes
// once, also at a later start and on another phone.
class ShopService : public GameService {
  public:
    ShopService();

    // `purchased` is called once, when the store has answered or nobody expects it to; `done` once, when the player has
    // seen all that follows. One purchase at a time: others fail at once.
    using Purchased = std::function<void(bool isPaid, const GameProduct& product)>;
    using Done = std::function<void(bool hasFailed)>;
    void Purchase(PurchaseRequestData request, Purchased purchased = {}, Done done = {});

    // Yields whether anything can be bought; asks the store again if it was not ready. What has no price is not on
    // sale.
    Task<bool> ConnectStore();
    std::string GetPriceText(std::string_view productId) const { return store.GetPriceText(productId); }
    double GetPriceValue(std::string_view productId) const { return store.GetPriceValue(productId); }
    std::string FormatPrice(std::string_view productId, double price) const {
        return store.FormatPrice(productId, price);
    }

    // Times that the player has bought a pack.
    static ShopDataProgress GetPackProgress(ShopPackKind pack);
    static void CountPackPurchase(ShopPackKind pack);

    // The store asks the player.
    bool IsBuying() const { return pending && !pending->isGivenUp; }

  private:
    struct Pending {
        PurchaseRequestData request;
        Purchased purchased;
        Done done;
        std::optional<Order> former;  // that this one replaces
        bool isAsked = false;         // the store
        bool isGivenUp = false;       // whoever wanted it has heard of a failure; the answer may still come
    };

    Task<bool> Start() override;
    Task<> AskStore();
    Task<> GiveUpWaiting();
    void OnPurchaseResult(const StoreAnswer& answer);
    void OnPaid(const StoreAnswer& payment);
    void OnRefused(StoreFailure reason);
    void TellOfFailure(Pending& failed, StoreFailure reason, bool showWindow);
    std::optional<PurchaseRequestData> FindRequest(const StoreAnswer& payment, const Order* order) const;
    Task<> Settle(StoreAnswer payment);

    StoreListener store;
    ShopServiceHistory history;
    std::optional<Pending> pending;
    Tasks waiting;  // for the answer
    Task<bool> connecting;
};

}  // namespace Quenvel
