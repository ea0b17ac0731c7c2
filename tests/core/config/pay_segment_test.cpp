#include "core/config/pay_segment.h"

#include <gtest/gtest.h>

#include "core/config/remote_config_provider.h"
#include "core/config/user_segments.h"
#include "core/game.h"
#include "source_folder.h"

namespace Quenvel {
namespace {

using enum PaySegment;

TEST(PaySegment, IsNamedByDescriptionAndMatchedByCode) {
    EXPECT_EQ(ConvertToSegmentEnum("WhaLe"), Whale);
    EXPECT_EQ(ConvertToSegmentEnum("orca"), Unknown);
    EXPECT_TRUE(IsSegmentMatch(BDolphin, "orca"));
    EXPECT_FALSE(IsSegmentMatch(Payer, "payer"));
    EXPECT_TRUE(IsSegmentMatch(Payer, "50np, paying"));
    EXPECT_TRUE(IsSegmentMatch(LowNP, std::vector<std::string>{"75np", "50np"}));
    EXPECT_FALSE(IsSegmentMatch(LowNP, std::vector<std::string>{"50np,75np"}));
}

TEST(PaySegment, ClosestTotalDecides) {
    const PaySegmentsConfig config{{{"minnow", {5, 10}}, {"dolphin", {15, 30}}, {"whale", {100, 200}}, {"payer", {}}}};
    const struct {
        int session;
        float paid;
        PaySegment current, closest;
    } cases[] = {
        {0, 5, Payer, Minnow},      {0, 10, Payer, Minnow},  // a tie: the first segment wins
        {0, 70, Payer, Whale},      {1, 22, Payer, Dolphin},
        {9, 150, Payer, Whale},      // after the end of the lists, their last amounts apply
        {9, 150, Dolphin, Dolphin},  // but not to segments above `Payer`
    };
    for (const auto& [session, paid, current, closest] : cases)
        EXPECT_EQ(config.FindClosestSegment(session, paid, current), closest) << session << ", " << paid;
    EXPECT_EQ(PaySegmentsConfig().FindClosestSegment(0, 5, Whale), Whale);
}

class UserSegmentsTest : public testing::Test {
  protected:
    FrameLoop loop;
    Game game{QUENVEL_SOURCE_DIR "/content"};
    RemoteConfigProvider& config = RemoteConfigProvider::Get();
};

TEST_F(UserSegmentsTest, SegmentDependsOnPurchasesAndSessions) {
    const struct {
        UserSegments::Player player;
        PaySegment segment;
    } cases[] = {
        {{.sessionCount = 0}, LowNP},
        {{.sessionCount = 1}, LowNP},
        {{.sessionCount = 2}, MiddleNP},
        {{.sessionCount = 4}, HighNP},
        {{.madePurchase = true, .sessionCount = 1}, Payer},
    };
    for (const auto& [player, segment] : cases)
        EXPECT_EQ(UserSegments::Choose(player), segment) << player.sessionCount << " sessions";
    config.Override(keys::FirstSessionSegments, R"({"1": "lownp", "3": "highnp"})");
    EXPECT_EQ(UserSegments::Choose({.sessionCount = 2}), LowNP);
    config.Override(keys::FirstSessionSegments, "{}");
    EXPECT_EQ(UserSegments::Choose({.sessionCount = 2}), HighNP);
}

TEST_F(UserSegmentsTest, ListDecidesWhichSegmentsSeeAds) {
    const struct {
        std::string list;
        std::vector<PaySegment> withAds;
    } cases[] = {
        {"[]", {HighNP}},
        {R"(["lownp", "payer", "whale"])", {LowNP, Payer}},
    };
    for (const auto& [list, withAds] : cases) {
        config.Override(keys::SegmentsWithAd, list);
        for (const PaySegment segment : {Unknown, LowNP, MiddleNP, HighNP, Payer, Minnow, Whale})
            EXPECT_EQ(UserSegments::IsWithoutAds(segment), std::ranges::find(withAds, segment) == withAds.end())
                << list << " " << GetDescription(segment);
    }
}

TEST_F(UserSegmentsTest, RewardTableIsUsedOnlyIfItIsSwitchedOn) {
    EXPECT_EQ(UserSegments::GetRewardedAdReward(MiddleNP), 4);
    config.Override(keys::RewardedAdRewardPerSegmentData, R"({"rewardsForSegments": {"middlenp": 9}})");
    EXPECT_EQ(UserSegments::GetRewardedAdReward(MiddleNP), 4);
    config.Override(keys::EnableRewardedAdRewardPerSegment, "1");
    EXPECT_EQ(UserSegments::GetRewardedAdReward(MiddleNP), 9);
    EXPECT_EQ(UserSegments::GetRewardedAdReward(Whale), 2);
    config.Override(keys::RewardedAdRewardPerSegmentData,
                    R"({"premMultiplier": 1.5, "rewardsForSegments": {"middlenp": 3, "default": 6}})");
    EXPECT_EQ(UserSegments::GetRewardedAdReward(MiddleNP, true), 4);
    EXPECT_EQ(UserSegments::GetRewardedAdReward(Whale), 6);
}

}  // namespace
}  // namespace Quenvel
