#include "userdata/sections/achievements_data_v2.h"

#include "tests/userdata/player_test.h"
#include "userdata/stored_details.h"

namespace Quenvel {
namespace {

using AchievementsDataV2Test = PlayerTest;

TEST_F(AchievementsDataV2Test, ProgressFollowsTheServer) {
    const CloudNode place = CloudTree::Get().Root().Child("counted");
    AchievementsDataV2 data;
    data.Bind(place);
    std::string log;
    data.achievements.Reported.Connect([&log](const AchievementKindV2& kind, const AchievementsDataV2Progress& now) {
        log += fmt::format("{} {};", boost::describe::enum_to_string(kind, ""), now.progress);
    });
    Step();
    place.Child("Achievements").Child("FinishBook").Write(R"({"progress": 3, "lastCollectedIndex": 1})");
    place.Child("Achievements").Child("NobodyKnowsIt").Write(R"({"progress": 9})");
    Step();
    EXPECT_EQ(log, "FinishBook 3;");
    ASSERT_TRUE(data.achievements.Find(AchievementKindV2::FinishBook));
    EXPECT_EQ(data.achievements.Find(AchievementKindV2::FinishBook)->lastCollectedIndex, 1);
}

}  // namespace
}  // namespace Quenvel
