#pragma once

#include "userdata/stored.h"

namespace Quenvel {

enum class ShopPackKind { LovelyPack, BossyPack, SpicyPack, LimitedOffer };
BOOST_DESCRIBE_ENUM(ShopPackKind, LovelyPack, BossyPack, SpicyPack, LimitedOffer)

struct ShopDataProgress {
    int purchase = 0;  // times bought
};
BOOST_DESCRIBE_STRUCT(ShopDataProgress, (), (purchase))

// Diamonds that the player gets every few days while a membership that includes them is active.
class SmallShopWithSubsDataHub : public Section {
  public:
    using Section::Section;

    Stored<bool> intervalRewardActivated{this, "IntervalRewardActivated", Write::Changed};
    Stored<int> intervalRewardAmount{this, "IntervalRewardAmount", Write::Changed};
    Stored<int> intervalRewardIntervalInDays{this, "IntervalRewardIntervalInDays", Write::Changed};
    Stored<DateTime> lastRewardReceivedDate{this, "LastRewardReceivedDate", Write::Changed};

    void ActivateIntervalReward(int amount, int periodInDays, DateTime currentDate);
    void ResetSaves();
};

class ShopData : public Section {
  public:
    using Section::Section;

    FollowedMap<ShopPackKind, ShopDataProgress, AsJsonText> shopDatas{this, "Shop"};
    Stored<int> shopOpensCount{this, "ShopOpensCount"};
    Stored<DateTime> lastShopOpenTime{this, "LastShopOpenTime"};
    void RegisterShopOpen();

    SmallShopWithSubsDataHub smallShopWithSubsDataHub{this, "SmallShopWithSubsDataHub"};
};

}  // namespace Quenvel
