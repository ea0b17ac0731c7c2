#include "economy/rewards/store_listener.h"

#include "core/game_manager.h"
#include "core/utils/price_texts.h"
#include "engine/text/strings.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

// Returns false if another device placed the order: only the data of that device contains it.
bool IsOrderedHere(const StoreResponse& payment) {
    const auto& orders = UserData::Get().purchasingData.orders;
    const Order* const latest = orders.Find(payment.product);
    return payment.order.empty() || orders.Find(payment.order) ||
           (latest && (latest->number == payment.order || latest->transaction == payment.transaction));
}

}  // namespace

StoreListener::StoreListener() {
    StoreClient::Get().Responded.Connect(this,
                                         [this](const StoreResponse& response) { routines.Run(Handle(response)); });
}

Task<bool> StoreListener::Initialize(std::vector<std::string> productIds) {
    if (isReady && productIds == products) co_return true;
    co_return co_await initializing.Join(productIds, [&] { return InitializeStore(productIds); });
}

Task<bool> StoreListener::InitializeStore(std::vector<std::string> productIds) {
    try {
        if (co_await StoreClient::Get().Initialize(productIds)) {
            isReady = true;
            products = std::move(productIds);
        }
    } catch (const std::exception& error) {
        spdlog::error("The store can't be started: {}", error.what());
    }
    if (!isReady) spdlog::warn("The store is not ready");
    co_return isReady;
}

Task<> StoreListener::Handle(StoreResponse response) {
    co_await Until([] { return GameManager::Get().StartupCompleted; });
    if (!response.failure) {
        if (!IsOrderedHere(response)) co_await CloudPlatformService::CatchUp();
        if (!co_await CloudPlatformService::ClaimPayment(response.transaction)) co_return Settle(response);
    }
    PurchaseResult.Raise(response);
}

const StoreProduct* StoreListener::Find(std::string_view productId) const {
    const StoreProduct* const product = StoreClient::Get().Find(ToLower(productId));
    if (!product && isReady) spdlog::error("The store does not sell {}", productId);
    return product;
}

std::string StoreListener::GetPriceText(std::string_view productId) const {
    const StoreProduct* const product = Find(productId);
    return product ? StoreClient::PriceText(product->price) : "";
}

double StoreListener::GetPriceValue(std::string_view productId) const {
    const StoreProduct* const product = Find(productId);
    return product ? product->price : 0;
}

std::string StoreListener::FormatPrice(std::string_view productId, double price) const {
    return ReplacePriceInText(GetPriceText(productId), price);
}

void StoreListener::Purchase(std::string_view productId, const std::string& order) {
    const std::string product = ToLower(productId);
    for (const StoreResponse& payment : unconfirmed)
        if (payment.product == product) StoreClient::Get().Confirm(payment.transaction);
    StoreClient::Get().Purchase(product, order);
}

void StoreListener::Settle(const StoreResponse& payment) {
    unconfirmed.push_back(payment);
    routines.Run(Confirm(payment.transaction));
}

Task<> StoreListener::Confirm(std::string transaction) {
    co_await Until([&transaction] { return CloudPlatformService::IsDeliveryConfirmed(transaction); });
    std::erase_if(unconfirmed, [&](const StoreResponse& payment) { return payment.transaction == transaction; });
    StoreClient::Get().Confirm(transaction);
}

}  // namespace Quenvel
