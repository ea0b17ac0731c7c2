#include "core/config/pay_segment.h"

#include <cmath>
#include <limits>

#include "engine/text/strings.h"

namespace Quenvel {

namespace {

struct SegmentTexts {
    PaySegment segment;
    std::string_view description;
    std::string_view code;
};
constexpr SegmentTexts allTexts[] = {
    {PaySegment::Unknown, "unknown", "unknown"}, {PaySegment::LowNP, "lownp", "50np"},
    {PaySegment::MiddleNP, "middlenp", "75np"},  {PaySegment::HighNP, "highnp", "100np"},
    {PaySegment::Payer, "payer", "paying"},      {PaySegment::Minnow, "minnow", "minnow"},
    {PaySegment::Dolphin, "dolphin", "dolphin"}, {PaySegment::BDolphin, "bdolphin", "orca"},
    {PaySegment::Whale, "whale", "whale"},
};

const SegmentTexts* TextsOf(PaySegment segment) {
    const auto* const texts = std::ranges::find(allTexts, segment, &SegmentTexts::segment);
    return texts == std::end(allTexts) ? nullptr : texts;
}

}  // namespace

std::string_view GetDescription(PaySegment segment) {
    const SegmentTexts* const texts = TextsOf(segment);
    return texts ? texts->description : "";
}

PaySegment ConvertToSegmentEnum(std::string_view description) {
    const auto* const texts = std::ranges::find_if(
        allTexts, [&](const SegmentTexts& known) { return EqualsIgnoringCase(known.description, description); });
    return texts == std::end(allTexts) ? PaySegment::Unknown : texts->segment;
}

bool IsSegmentMatch(PaySegment segment, std::string_view codes) {
    const SegmentTexts* const texts = TextsOf(segment);
    return texts && codes.find(texts->code) != std::string_view::npos;
}

bool IsSegmentMatch(PaySegment segment, const std::vector<std::string>& codes) {
    const SegmentTexts* const texts = TextsOf(segment);
    return texts && std::ranges::find(codes, texts->code) != codes.end();
}

PaySegment PaySegmentsConfig::FindClosestSegment(int session, float totalPaid, PaySegment current) const {
    PaySegment closest = current;
    float smallest = std::numeric_limits<float>::max();
    for (const PaySegmentConfig& config : configs) {
        const std::vector<float>& pays = config.totalPays;
        const bool isListed = session >= 0 && session < static_cast<int>(pays.size());
        // After the last session in the list, its last amount applies, but only to players up to `Payer`.
        if (!isListed && (current > PaySegment::Payer || pays.empty())) continue;
        const float distance = std::abs((isListed ? pays[session] : pays.back()) - totalPaid);
        if (distance >= smallest) continue;
        smallest = distance;
        closest = ConvertToSegmentEnum(config.segment);
    }
    return closest;
}

int SegmentRewardTable::GetRewardAmount(PaySegment segment, bool isMember) const {
    auto reward = rewardsForSegments.find(std::string(GetDescription(segment)));
    if (reward == rewardsForSegments.end()) reward = rewardsForSegments.find("default");
    const int amount = reward == rewardsForSegments.end() ? 2 : reward->second;
    return isMember ? static_cast<int>(static_cast<float>(amount) * premMultiplier) : amount;
}

}  // namespace Quenvel
