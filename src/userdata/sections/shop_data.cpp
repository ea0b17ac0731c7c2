#include "userdata/sections/shop_data.h"

#include "core/time/game_time_service.h"

namespace Quenvel {

void ShopData::RegisterShopOpen() {
    const DateTime now = GameTimeService::Now();
    if (now.SecondsSince(lastShopOpenTime) > 300) shopOpensCount.Add(1);
    lastShopOpenTime.Set(now);
}

void SmallShopWithSubsDataHub::ActivateIntervalReward(int amount, int periodInDays, DateTime currentDate) {
    intervalRewardActivated.Set(true);
    intervalRewardAmount.Set(amount);
    intervalRewardIntervalInDays.Set(periodInDays);
    lastRewardReceivedDate.Set(currentDate);
}

void SmallShopWithSubsDataHub::ResetSaves() {
    intervalRewardActivated.Set(false);
    intervalRewardAmount.Set(0);
    intervalRewardIntervalInDays.Set(0);
    lastRewardReceivedDate.Set({});
}

}  // namespace Quenvel
