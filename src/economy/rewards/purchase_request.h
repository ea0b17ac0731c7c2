#pragma once

#include "economy/rewards/products.h"
#include "economy/rewards/reward_service.h"

namespace Quenvel {

// A purchase that a window requests from the shop.
//     shop.Purchase({.product = pack, .analyticsData = {"purchase", GetWindowPath(), analyticName},
//                    .trialAnalyticsData = report.AnalyticsForPurchase(pack)}, bought, done);
struct PurchaseRequestData {
    GameProduct product;
    RewardAnalyticsData analyticsData;
    PurchaseItemAnalyticsData trialAnalyticsData;
    bool showRewardScreenOnSuccess = true;
    bool x2Diamonds = false;
    bool x2Tickets = false;
    bool isRetentionOffer = false;
    bool isDarkRoomBlockScreenRemove = false;
    std::optional<RewardUIData> rewardUIData;
    bool blockCheckOnOffer = false;
    UpsellPlace upsell = UpsellPlace::None;  // not stored with the request

    Order ToOrder() const;
    bool Matches(const StoreResponse& response) const;
};
BOOST_DESCRIBE_STRUCT(PurchaseRequestData, (),
                      (product, analyticsData, trialAnalyticsData, showRewardScreenOnSuccess, x2Diamonds, x2Tickets,
                       isRetentionOffer, isDarkRoomBlockScreenRemove, rewardUIData, blockCheckOnOffer))

struct StoreError {
    StoreFailure reason = StoreFailure::Unknown;
};
BOOST_DESCRIBE_STRUCT(StoreError, (), (reason))

struct PurchaseHistory {
    std::optional<PurchaseRequestData> lastRequest;
    std::optional<StoreError> lastRequestError;
};
BOOST_DESCRIBE_STRUCT(PurchaseHistory, (), (lastRequest, lastRequestError))

// Keeps the last purchase request in a file on the device, so that analytics know where a purchase began even if the
// payment arrives after a restart. The delivered rewards don't depend on it.
class ShopServiceHistory {
  public:
    explicit ShopServiceHistory(std::filesystem::path historyFile) : file(std::move(historyFile)) {}

    void Load();
    void Write(PurchaseHistory next);
    // Returns the last request if this payment belongs to it.
    std::optional<PurchaseRequestData> Find(const StoreResponse& payment) const;

  private:
    const std::filesystem::path file;
    PurchaseHistory history;
};

}  // namespace Quenvel
