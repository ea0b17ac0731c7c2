#pragma once

#include <boost/describe.hpp>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Quenvel {

// Groups players by how much they pay. Prices, limits and offers depend on the group. "NP" players haven't paid yet.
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

// The name in analytics and remote tables, such as "lownp".
std::string_view GetDescription(PaySegment segment);
// The inverse of `GetDescription`, ignoring case. Returns `Unknown` if there is no such segment.
PaySegment ConvertToSegmentEnum(std::string_view description);

// Whether the text or the list contains the segment's code, such as "50np". Offers refer to segments by these codes.
bool IsSegmentMatch(PaySegment segment, std::string_view codes);
bool IsSegmentMatch(PaySegment segment, const std::vector<std::string>& codes);

// The total that players of a segment have typically paid by their first, second, … session.
struct PaySegmentConfig {
    std::string segment;
    std::vector<float> totalPays;
};
BOOST_DESCRIBE_STRUCT(PaySegmentConfig, (), (segment, totalPays))

struct PaySegmentsConfig {
    std::vector<PaySegmentConfig> configs;

    // The segment whose typical total is the closest to `totalPaid`. Sessions count from 0.
    PaySegment FindClosestSegment(int session, float totalPaid, PaySegment current) const;
};
BOOST_DESCRIBE_STRUCT(PaySegmentsConfig, (), (configs))

// Diamonds by the segment's description. "default" applies to all segments that aren't listed.
struct SegmentRewardTable {
    float premMultiplier = 1;  // for members
    std::map<std::string, int> rewardsForSegments;

    int GetRewardAmount(PaySegment segment, bool isMember) const;
};
BOOST_DESCRIBE_STRUCT(SegmentRewardTable, (), (premMultiplier, rewardsForSegments))

}  // namespace Quenvel
