#pragma once

#include <boost/describe.hpp>
#include <string>
#include <vector>

#include "userdata/sections/reward.h"

namespace Quenvel {

// The carousel: each ad gives the next reward of the list.
struct FirstTVBlock {
    int scrollCapacity = 3;  // rewards that are visible at once
    int adsInRow = 0;        // ads before each cooldown
    int cooldown = 0;        // minutes
    std::vector<Reward> rewards;

    static std::string JsonKey(std::string_view member);
};
BOOST_DESCRIBE_STRUCT(FirstTVBlock, (), (scrollCapacity, adsInRow, cooldown, rewards))

// The daily bank, which gives its reward when it is full.
struct SecondTVBlock {
    int adsAmount = 0;
    int diamondReward = 0;
    int adsInRow = 0;
    int cooldown = 0;

    static std::string JsonKey(std::string_view member);
};
BOOST_DESCRIBE_STRUCT(SecondTVBlock, (), (adsAmount, diamondReward, adsInRow, cooldown))

struct AdsAllInData {
    std::vector<std::string> bannerSegments;  // the player segments that see the banner in the shop
    std::vector<std::string> TVSegments;      // the player segments that see it in the library
    FirstTVBlock firstTVBlock;
    SecondTVBlock secondTVBlock;

    static std::string JsonKey(std::string_view member);
    static AdsAllInData Load();
    // Whether the feature is enabled and the given list contains the player's segment.
    static bool IsOnFor(std::vector<std::string> AdsAllInData::*segments);
};
BOOST_DESCRIBE_STRUCT(AdsAllInData, (), (bannerSegments, TVSegments, firstTVBlock, secondTVBlock))

}  // namespace Quenvel
