#include "economy/rewards/purchase_request.h"

#include "engine/storage/files.h"

namespace Quenvel {

Order PurchaseRequestData::ToOrder() const {
    Order order{.rewards = product.rewards, .pack = product.pack, .number = product.guid};
    if (x2Diamonds) order.marks.push_back(OrderMark::X2DiamondsBonusUsed);
    if (x2Tickets) order.marks.push_back(OrderMark::X2TicketsBonusUsed);
    if (isRetentionOffer) order.marks.push_back(OrderMark::RetentionOfferBought);
    if (isDarkRoomBlockScreenRemove) order.marks.push_back(OrderMark::LifetimeBlockscreenRemoved);
    return order;
}

bool PurchaseRequestData::Matches(const StoreResponse& response) const {
    return response.product == product.storeId && (response.order.empty() || response.order == product.guid);
}

void ShopServiceHistory::Load() try {
    history = FromJson<PurchaseHistory>(ReadFile(file).value_or("{}"));
} catch (const std::exception& error) {
    spdlog::error("The purchase history cannot be read: {}", error.what());
}

void ShopServiceHistory::Write(PurchaseHistory next) try {
    history = std::move(next);
    WriteFile(file, ToJson(history));
} catch (const std::exception& error) {
    spdlog::error("The purchase history cannot be written: {}", error.what());
}

std::optional<PurchaseRequestData> ShopServiceHistory::Find(const StoreResponse& payment) const {
    const std::optional<PurchaseRequestData>& request = history.lastRequest;
    const bool isMatch = request && !history.lastRequestError && request->Matches(payment);
    return isMatch ? request : std::nullopt;
}

}  // namespace Quenvel
