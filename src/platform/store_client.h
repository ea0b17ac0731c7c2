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
    std::string id;  // small letters
    double price = 0;
};
BOOST_DESCRIBE_STRUCT(StoreProduct, (), (id, price))

// Why nothing was sold. The names go into reports, the numbers into files.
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

struct StoreAnswer {
    std::string product;
    std::string order;        // as `Purchase` was told; empty: the store sold it by itself
    std::string transaction;  // of a payment; never logged or reported
    std::optional<StoreFailure> failure;
};

// The phone's store. What was paid stays with it until it is confirmed, and is reported anew at each start; it belongs
// to the store's account, not to the phone.
class StoreClient : public Current<StoreClient> {
  public:
    explicit StoreClient(std::filesystem::path itsFile) : file(std::move(itsFile)) {}

    // False: nothing can be bought now, and another try may succeed.
    Task<bool> Initialize(std::vector<std::string> ids);
    // None before that, and for what is not on sale.
    const StoreProduct* Find(std::string_view id) const;
    static std::string PriceText(double price);

    // Ends in an answer, now or at a later start. It names the order, as one product may be sold with several amounts.
    void Purchase(const std::string& id, const std::string& order);
    Signal<const StoreAnswer&> Answered;
    void Confirm(const std::string& transaction);

    std::vector<StoreProduct> known;  // as whoever runs the shop has told the store

    // What every request comes to, without a question to the player.
    struct Forced {
        std::optional<StoreFailure> failure;  // none: it is paid
        bool isSilent = false;                // and no answer comes in this run
    };
    std::optional<Forced> forced;

  private:
    Task<> Sell(std::string id, std::string order);
    Task<std::optional<StoreFailure>> Ask(std::string id) const;
    std::string TakePayment(const std::string& product, const std::string& order) const;

    const std::filesystem::path file;
    std::vector<StoreProduct> onSale;  // empty: not initialised
    Tasks requests;
};

}  // namespace Quenvel
