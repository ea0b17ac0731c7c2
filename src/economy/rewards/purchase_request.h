#pragma once

#include "economy/rewards/products.h"
#include "economy/rewards/reward_service.h"

namespace Quenvel {

// What a window that sells asks of the shop.
//     shop.Purchase({.product = pack, .analyticsData = {"purchase", GetWindowPath(), analyticName},
//                    .trialAnalyticsData = report.PurchaseOf(pack)}, bought, done);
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
    UpsellPlace upsell = UpsellPlace::None;  // forgotten with the run of the game

    Order ToOrder() const;
    bool IsMeantBy(const StoreAnswer& answer) const;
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

// The purchase under way, in a file on the phone: reports of a payment that comes after a restart know from it where it
// began. Nothing that the player gets depends on it.
class ShopServiceHistory {
  public:
    explicit ShopServiceHistory(std::filesystem::path itsFile) : file(std::move(itsFile)) {}

    void Load();
    void Write(PurchaseHistory next);
    // The request that is paid now, if it was the last one.
    std::optional<PurchaseRequestData> Find(const StoreAnswer& payment) const;

  private:
    const std::filesystem::path file;
    PurchaseHistory history;
};

}  // namespace Quenvel
