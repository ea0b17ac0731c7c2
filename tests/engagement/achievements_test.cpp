#include "core/events/events_manager.h"
#include "engagement/achievements/achievement_service.h"
#include "engagement/achievements/achievements_windows.h"
#include "tests/engagement/engagement_test.h"
#include "tests/ui/windows/every_window.h"
#include "userdata/events.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/reader_data.h"

namespace Quenvel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr auto Heart = AchievementRewardType::Heart;
constexpr auto Key = AchievementRewardType::Key;

Achievement Choices() {
    return {.Title = "TXT_ACHIEVEMENT_PREMIUM_CHOICE",
            .Type = TypeOfAchievement::PremiumChoice,
            .Milestones = {{5, {{Heart, 5}, {Heart, 3}, {Key, 2}}}, {10, {{Heart, 10}}}, {25, {{Key, 3}}}}};
}

const EveryWindow windows[] = {EveryWindow::Of<AchievementsWindow>(),
                               EveryWindow::Of<AchievementDetailsWindow>(
                                   {.Title = "TXT_ACHIEVEMENT_PREMIUM_CHOICE",
                                    .Milestones = {{3, {{Heart, 5}}}, {10, {{Heart, 10}}}, {25, {{Key, 3}}}}})};

using AchievementsTest = EngagementTest;

TEST_F(AchievementsTest, StatusFollowsTheCount) {
    const Achievement choices = Choices();
    const struct {
        int count;
        AchievementStatus status;
        int next, progress;
        std::vector<int> due;
    } cases[] = {{4, AchievementStatus::Incomplete, 5, 4, {}},
                 {12, AchievementStatus::InProgress, 25, 12, {0, 1}},
                 {30, AchievementStatus::Completed, 25, 25, {0, 1, 2}}};
    for (const auto& test : cases) {
        UserData::Get().readerData.paidChoicesCount.Set(test.count);
        EXPECT_EQ(choices.GetStatus(), test.status) << test.count;
        EXPECT_EQ(choices.GetNextMilestone(), test.next);
        EXPECT_EQ(choices.GetProgress(), test.progress);
        EXPECT_EQ(choices.GetMilestonesToCollect(), test.due);
    }
}

TEST_F(AchievementsTest, DueRewardsAreCollectedTogetherAndKept) {
    UserData::Get().readerData.paidChoicesCount.Set(12);
    EXPECT_TRUE(AchievementService::Get().IsAnyMilestoneToCollect());
    WindowsManager::OpenWindow<AchievementDetailsWindow>(Choices(), "menu");
    game.RunFor(0.6);
    game.Tap("claimButton");
    EXPECT_EQ(Diamonds(), 18);
    EXPECT_EQ(Tickets(), 2);
    game.SimulateKill();
    CloseRewards();
    game.Tap("claimButton");
    game.RunFor(0.6);
    EXPECT_FALSE(IsOpen<AchievementDetailsWindow>());
    game.Restart();
    Start();
    EXPECT_EQ(Diamonds(), 18);
    EXPECT_THAT(Choices().GetMilestonesToCollect(), IsEmpty());
    EXPECT_THAT(*UserData::Get().achievementsSavesData.premiumChoicesCollectedMilestones, ElementsAre(0, 1));
}

TEST_F(AchievementsTest, OpenAlbumFollowsTheDay) {
    WindowsManager::OpenWindow<AchievementsWindow>();
    EXPECT_THAT(game.Texts(), testing::Contains("3 days in a row"));
    Later(24);
    Later(24);
    EXPECT_THAT(game.Texts(), testing::Contains("7 days in a row"));
}

TEST_F(AchievementsTest, OpenAchievementFollowsTheDay) {
    WindowsManager::OpenWindow<AchievementDetailsWindow>({.Title = "TXT_ACHIEVEMENT_LOGIN",
                                                          .Type = TypeOfAchievement::LoginConsequently,
                                                          .Milestones = {{7, {{Heart, 5}}}}});
    EXPECT_THAT(game.Texts(), testing::Contains("1/7"));
    Later(24);
    EXPECT_THAT(game.Texts(), testing::Contains("2/7"));
}

TEST_F(AchievementsTest, OpenAchievementFollowsAnotherDevice) {
    WindowsManager::OpenWindow<AchievementDetailsWindow>(Choices());
    UserData::Get().readerData.paidChoicesCount.Set(12);
    EventsManager::Get().Publish(PlayerDataMergedEvent());
    EXPECT_THAT(game.Texts(), testing::IsSupersetOf({"12/25", "Claim"}));
}

TEST_F(AchievementsTest, UnknownTypesAndRewardsAreLeftForANewerVersion) {
    Configure(keys::AchievementsData, R"([{"Title": "A", "Type": "SingSongs", "Milestones": [{"Goal": 0}]},
        {"Title": "B", "Type": "CompleteBooks", "Milestones": [{"Goal": 0, "Rewards": [{"type": "Crown", "amount": 1}]},
                                                               {"Goal": 0, "Rewards": [{"type": "Key", "amount": 1}]}]}])");
    const std::vector<Achievement> all = AchievementService::Get().GetData();
    ASSERT_EQ(all.size(), 1u);
    EXPECT_THAT(all[0].GetMilestonesToCollect(), ElementsAre(1));
}

TEST_F(AchievementsTest, AchievementWithoutGoalsIsIgnored) {
    Configure(keys::AchievementsData, R"([{"Title": "TXT_ACHIEVEMENT_LOGIN", "Type": 3, "Milestones": []}])");
    EXPECT_THAT(AchievementService::Get().GetData(), IsEmpty());
}

}  // namespace
}  // namespace Quenvel
