#include "core/config/user_segments.h"

#include "core/config/remote_config_provider.h"

namespace Quenvel::UserSegments {

namespace {

struct Limits {
    int dailySpins;
    int adReward;
    int spinThreshold;
};
constexpr Limits LimitsOf(PaySegment segment) {
    switch (segment) {
        case PaySegment::LowNP: return {2, 3, 5};
        case PaySegment::MiddleNP: return {2, 4, 7};
        case PaySegment::HighNP: return {4, 5, 10};
        default: return {0, 2, 3};
    }
}

}  // namespace

PaySegment Choose(const Player& player) {
    if (player.madePurchase) return PaySegment::Payer;
    const auto bySession =
        RemoteConfigProvider::GetOrDefault<std::map<std::string, std::string>>(keys::FirstSessionSegments);
    if (bySession.empty() || static_cast<int>(bySession.size()) < player.sessionCount) return PaySegment::HighNP;
    const auto entry = bySession.find(std::to_string(player.sessionCount));
    return entry == bySession.end() ? PaySegment::LowNP : ConvertToSegmentEnum(entry->second);
}

int GetDailySpinLimit(PaySegment segment) { return LimitsOf(segment).dailySpins; }

int GetRewardedAdReward(PaySegment segment, bool isMember) {
    if (RemoteConfigProvider::IsEnabled(keys::EnableRewardedAdRewardPerSegment))
        if (const auto table = RemoteConfigProvider::Get<SegmentRewardTable>(keys::RewardedAdRewardPerSegmentData))
            return table->GetRewardAmount(segment, isMember);
    return LimitsOf(segment).adReward;
}

bool IsWithoutAds(PaySegment segment) {
    const auto withAds = RemoteConfigProvider::GetOrDefault<std::vector<std::string>>(keys::SegmentsWithAd);
    // The list covers only segments up to `Payer`. Without a list, only `HighNP` sees ads.
    if (withAds.empty() || segment > PaySegment::Payer) return segment != PaySegment::HighNP;
    return std::ranges::find(withAds, GetDescription(segment)) == withAds.end();
}

bool IsBelowSpinThreshold(PaySegment segment, int amount) { return amount < LimitsOf(segment).spinThreshold; }

}  // namespace Quenvel::UserSegments
