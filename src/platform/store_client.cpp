#include "platform/store_client.h"

#include "engine/storage/files.h"
#include "platform/local_platform.h"

namespace Quenvel {

namespace {

struct Payment {
    std::string transaction;
    std::string product;
    std::string order;
};
BOOST_DESCRIBE_STRUCT(Payment, (), (transaction, product, order))

std::vector<Payment> ReadPayments(const std::filesystem::path& file) try {
    return FromJson<std::vector<Payment>>(ReadFile(file).value_or("[]"));
} catch (const JsonError& error) {
    spdlog::error("The damaged payments were renamed to {}: {}", MoveAside(file).string(), error.what());
    return {};
}

}  // namespace

Task<bool> StoreClient::Initialize(std::vector<std::string> ids) {
    co_await NextFrame();
    if (forced && forced->failure == StoreFailure::PurchasingUnavailable) co_return false;
    // If reading throws, the next call tries again.
    const std::vector<Payment> payments = onSale.empty() ? ReadPayments(file) : std::vector<Payment>();
    onSale.clear();
    std::ranges::copy_if(known, std::back_inserter(onSale),
                         [&ids](const StoreProduct& product) { return std::ranges::count(ids, product.id) > 0; });
    for (const Payment& payment : payments)
        Responded.Raise({.product = payment.product, .order = payment.order, .transaction = payment.transaction});
    co_return true;
}

const StoreProduct* StoreClient::Find(std::string_view id) const {
    const auto product = std::ranges::find(onSale, id, &StoreProduct::id);
    return product == onSale.end() ? nullptr : &*product;
}

std::string StoreClient::PriceText(double price) { return fmt::format("${:.2f}", price); }

void StoreClient::Purchase(const std::string& id, const std::string& order) { requests.Run(Sell(id, order)); }

Task<> StoreClient::Sell(std::string id, std::string order) {
    co_await NextFrame();
    StoreResponse response{.product = id, .order = order};
    try {
        response.failure = co_await Ask(id);
        if (!response.failure) response.transaction = TakePayment(id, order);
    } catch (const std::exception& error) {
        spdlog::error("The purchase of {} failed: {}", id, error.what());
        response.failure = StoreFailure::Unknown;
    }
    if (!forced || !forced->isSilent) Responded.Raise(response);
}

std::string StoreClient::TakePayment(const std::string& product, const std::string& order) const {
    std::vector<Payment> payments = ReadPayments(file);
    payments.push_back({RandomId(), product, order});
    WriteFile(file, ToJson(payments));
    return payments.back().transaction;
}

Task<std::optional<StoreFailure>> StoreClient::Ask(std::string id) const {
    const StoreProduct* const product = Find(id);
    if (onSale.empty()) co_return StoreFailure::PurchasingUnavailable;
    if (!product) co_return StoreFailure::ProductUnavailable;
    if (std::ranges::count(ReadPayments(file), id, &Payment::product)) co_return StoreFailure::DuplicateTransaction;
    if (forced) co_return forced->failure;
    if (!LocalPlatform::Get().ask) co_return std::nullopt;
    co_return co_await LocalPlatform::Get().ask({id, PriceText(product->price)});
}

void StoreClient::Confirm(const std::string& transaction) {
    std::vector<Payment> payments = ReadPayments(file);
    if (std::erase_if(payments, [&](const Payment& payment) { return payment.transaction == transaction; }))
        WriteFile(file, ToJson(payments));
}

}  // namespace Quenvel
