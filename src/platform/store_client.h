#pragma once

#include <boost/describe.hpp>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/current.h"
#include "engine/events/signal.h"
#include "engine/loop/task.h"
#include "engine/text/json.h"

namespace Quenvel {

struct StoreProduct {
    std::string id;  // in lower case
    double price = 0;
};
BOOST_DESCRIBE_STRUCT(StoreProduct, (), (id, price))

// Why a purchase failed. The names are used in analytics, the numbers in files.
enum class StoreFailure {
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    SignatureInvalid,
    UserCancelled,
    PaymentDeclined,
    DuplicateTransaction,
    Unknown
};
BOOST_DESCRIBE_ENUM(StoreFailure, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable, SignatureInvalid,
                    UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown)
template <>
inline constexpr bool isWrittenAsNumber<StoreFailure> = true;

struct StoreResponse {
    std::string product;
    std::string order;        // as passed to `Purchase`; empty if the store sold the product by itself
    std::string transaction;  // the ID of the payment; never log or report it
    std::optional<StoreFailure> failure;
};

// The store that sells the game's products. It keeps each payment until `Confirm` is called, and reports it again at
// each start. Payments belong to the player's account at the store, not to the device.
class StoreClient : public Current<StoreClient> {
  public:
    explicit StoreClient(std::filesystem::path path) : file(std::move(path)) {}

    // Puts the products on sale, in place of those of an earlier call. Returns false if nothing can be bought right
    // now. A retry may succeed.
    Task<bool> Initialize(std::vector<std::string> ids);
    // Returns nullptr before `Initialize` and for products that aren't on sale.
    const StoreProduct* Find(std::string_view id) const;
    static std::string PriceText(double price);

    // Raises `Responded` with the result, possibly only after a restart. The response contains the order, because the
    // same product may be sold with different amounts.
    void Purchase(const std::string& id, const std::string& order);
    Signal<const StoreResponse&> Responded;
    void Confirm(const std::string& transaction);

    std::vector<StoreProduct> known;  // the store's catalog; set from the game's configuration

    // Lets tests decide the result of every purchase, without asking the player.
    struct Forced {
        std::optional<StoreFailure> failure;  // nullopt if it is paid
        bool isSilent = false;                // no response comes in this run
    };
    std::optional<Forced> forced;

  private:
    Task<> Sell(std::string id, std::string order);
    Task<std::optional<StoreFailure>> Ask(std::string id) const;
    std::string TakePayment(const std::string& product, const std::string& order) const;

    const std::filesystem::path file;
    std::vector<StoreProduct> onSale;  // empty before `Initialize`
    Tasks requests;
};

}  // namespace Quenvel
