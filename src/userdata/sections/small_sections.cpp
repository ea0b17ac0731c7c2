#include "userdata/sections/small_sections.h"

#include "core/time/game_time_service.h"
#include "userdata/sections/ads_data.h"
#include "userdata/sections/book_pass_data.h"
#include "userdata/sections/shop_data.h"

namespace Quenvel {

bool AdsData::IsAdsFreeNow() const { return isAdsFree || GameTimeService::Now() < tempAdsFreeExpiredDate; }

void RateData::SetGaveRate(bool rated) {
    gaveRate.Set(rated);
    if (rated) nextRequestNumber.Set(-1);
}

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

void BookPassV8SaveData::ActivateBookPassForBookId(const std::string& bookId, DateTime expirationDate) {
    activatedBooks.Edit()[bookId] = {expirationDate};
    activatedBooks.Save();
}

DateTime BookPassSaves::GetExpireTime(const std::string& bookId) const {
    const DateTime now = GameTimeService::Now();
    for (const auto& endOfPass : passes)
        if (const DateTime end = endOfPass(bookId); end > now) return end;
    return {};
}

bool BookPassSaves::IsBookInPass(const std::string& bookId) const {
    if (bookId.empty()) return false;
    if (GetExpireTime(bookId) != DateTime()) return true;
    const auto selected = selectedBooks->find(bookId);
    return selected != selectedBooks->end() && GameTimeService::Now().SecondsSince(selected->second) < 24 * 3600;
}

}  // namespace Quenvel
