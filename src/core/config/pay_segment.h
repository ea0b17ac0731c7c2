#pragma once

#include <boost/describe.hpp>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Quenvel {

// How much a player pays, which tunes prices, limits and offers. NP: has not paid.
enum class PaySegment {
    Unknown = 0,
    LowNP = 50,
    MiddleNP = 75,
    HighNP = 100,
    Payer = 101,
    Minnow = 150,
    Dolphin = 200,
    BDolphin = 250,
    Whale = 300
};
BOOST_DESCRIBE_ENUM(PaySegment, Unknown, LowNP, MiddleNP, HighNP, Payer, Minnow, Dolphin, BDolphin, Whale)

// The name in reports and remote tables, such as "lownp".
std::string_view GetDescription(PaySegment segment);
// The other way round, in any letter case.
PaySegment ConvertToSegmentEnum(std::string_view description);

// Offers name segments by codes of their own, such as "50np": anywhere in the text, or as one of the list.
bool IsSegmentMatch(PaySegment segment, std::string_view codes);
bool IsSegmentMatch(PaySegment segment, const std::vector<std::string>& codes);

// What players of a paying segment have typically spent by their first, second, … session.
struct PaySegmentConfig {
    std::string segment;
    std::vector<float> totalPays;
};
BOOST_DESCRIBE_STRUCT(PaySegmentConfig, (), (segment, totalPays))

struct PaySegmentsConfig {
    std::vector<PaySegmentConfig> configs;

    // The session counts from 0.
    PaySegment FindClosestSegment(int session, float totalPaid, PaySegment current) const;
};
BOOST_DESCRIBE_STRUCT(PaySegmentsConfig, (), (configs))

// Diamonds by the description of a segment; "default" speaks for the others.
struct SegmentRewardTable {
    float premMultiplier = 1;  // for members
    std::map<std::string, int> rewardsForSegments;

    int GetRewardAmount(PaySegment segment, bool isMember) const;
};
BOOST_DESCRIBE_STRUCT(SegmentRewardTable, (), (premMultiplier, rewardsForSegments))

}  // namespace Quenvel
