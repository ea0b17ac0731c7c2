#pragma once

#include <boost/describe.hpp>
#include <string>
#include <vector>

#include "userdata/sections/reward.h"

namespace Quenvel {

// Rewards one after the other, one for each advertisement.
struct FirstTVBlock {
    int scrollCapacity = 3;  // those that are to be seen
    int adsInRow = 0;        // before a rest
    int cooldown = 0;        // minutes
    std::vector<Reward> rewards;

    static std::string JsonKey(std::string_view member);
};
BOOST_DESCRIBE_STRUCT(FirstTVBlock, (), (scrollCapacity, adsInRow, cooldown, rewards))

// The daily bank, which pays when it is full.
struct SecondTVBlock {
    int adsAmount = 0;
    int diamondReward = 0;
    int adsInRow = 0;
    int cooldown = 0;

    static std::string JsonKey(std::string_view member);
};
BOOST_DESCRIBE_STRUCT(SecondTVBlock, (), (adsAmount, diamondReward, adsInRow, cooldown))

struct AdsAllInData {
    std::vector<std::string> bannerSegments;  // who sees the way there in the shop
    std::vector<std::string> TVSegments;      // and in the library
    FirstTVBlock firstTVBlock;
    SecondTVBlock secondTVBlock;

    static std::string JsonKey(std::string_view member);
    static AdsAllInData Load();
    // Whether the feature is on for this player, by one of the lists.
    static bool IsOnFor(std::vector<std::string> AdsAllInData::*segments);
};
BOOST_DESCRIBE_STRUCT(AdsAllInData, (), (bannerSegments, TVSegments, firstTVBlock, secondTVBlock))

}  // namespace Quenvel
