#include <gmock/gmock.h>

#include "core/config/remote_config_provider.h"
#include "economy/ads/ads_all_in_window.h"
#include "economy/offers/top_up_liveops_window.h"
#include "economy/rewards/pack_reward_window.h"
#include "engagement/challenges/challenges_windows.h"
#include "engagement/checkin/monthly_checkin_window.h"
#include "engagement/week/seven_days_window.h"
#include "engagement/wheel/daily_spin_wheel_window.h"
#include "engine/text/strings.h"
#include "engine/view/pic.h"
#include "engine/view/text.h"
#include "story/challenges/complited_challenge_pop_up_window.h"
#include "tests/helpers/test_game.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {
namespace {

struct Shown {
    Reward reward;
    const char* picture;
    const char* text;
    const char* onWheel = nullptr;  // its name in the configuration of wheels
    const char* inWeek = nullptr;   // its entry in the configuration of the daily rewards
};
const Shown rewards[] = {
    {{RewardType::Diamond, "", 1}, "diamond", "+1", "gems", R"("diamondsCount": 1)"},
    {{RewardType::Ticket, "", 1}, "ticket", "+1", "ticket", R"("ticketsCount": 1)"},
    {{RewardType::Spin, "", 2}, "spin_wheel", "+2", nullptr, R"("freeSpin": true, "freeSpinCount": 2)"},
    {{RewardType::Dress, "red", 1}, "dress", "", nullptr, R"("freeDress": true, "dressName": "red")"},
    {{RewardType::UnlimitedReader, "", 24},
     "books",
     "24 h",
     "unlimRead",
     R"("unlimitedReader": true, "unlimitedReaderHours": 24)"},
    {{RewardType::AdFree, "", 1}, "no_ads", "1 day", "noAd", R"("adFree": true, "adFreeDays": 1)"},
    {{RewardType::AdFree, "", 30}, "no_ads", "30 days", "noAd", R"("adFree": true, "adFreeDays": 30)"},
    {{RewardType::EndlessUnlimitedReader, "", 1}, "books", "For ever"},
    {{RewardType::PremiumSpin, "", 1500}, "spin_wheel", "+1,500"},
};

void Configure(RemoteKey key, const std::string& text, const std::string& reward) {
    RemoteConfigProvider::Get().Override(key, ReplaceAll(text, "REWARD", reward));
}
NewChallenge ChallengeFor(const Reward& reward) {
    return {.Type = ChallengeType::ReadMinutes, .TargetPointsCount = 9, .Rewards = {reward}};
}
std::string List(int count) {
    std::string list;
    for (int i = 0; i < count; ++i) list += i == 0 ? "REWARD" : ", REWARD";
    return "[" + list + "]";
}
void OpenCalendar(const Shown& shown) {
    Configure(keys::MonthlyCheckinData,
              R"({"Thresholds": [{"Days": 7, "Reward": REWARD}], "Rewards": )" + List(31) + "}", ToJson(shown.reward));
    WindowsManager::OpenWindow<MonthlyCheckinWindow>("menu");
}

// Every place that shows a reward: how to open it, and the element that shows the reward.
const struct {
    const char* name;
    const char* element;
    void (*open)(const Shown& shown);
    const char* Shown::*configured = nullptr;  // if set, only rewards with such an entry appear there
    const char* sign = "+";                    // before plain numbers
} places[] = {
    {"reward", "item",
     [](const Shown& shown) { WindowsManager::OpenWindow<PackRewardWindow>({.rewards = {shown.reward}}); }},
    {"reward_again", "again",
     [](const Shown& shown) {
         WindowsManager::OpenWindow<PackRewardWindow>(
             {.rewards = {shown.reward}, .giveAgainForAd = [](const auto&) {}});
     },
     nullptr, ""},
    {"goal", "item",
     [](const Shown& shown) {
         Configure(keys::TopUpLiveopsData,
                   R"({"Levels": [{"Index": 1, "Goal": "quenvel.hearts.5d", "Rewards": [REWARD, REWARD]}]})",
                   ToJson(shown.reward));
         WindowsManager::OpenWindow<TopUpLiveopsWindow>();
     },
     nullptr, "x"},
    {"television", "greenButton",
     [](const Shown& shown) {
         Configure(keys::AdsAllInData, R"({"FirstTVBlock": {"ScrollCapacity": 3, "Rewards": )" + List(3) + "}}",
                   ToJson(shown.reward));
         WindowsManager::OpenWindow<AdsAllInWindow>("menu");
     },
     nullptr, "x"},
    {"calendar", "prize", OpenCalendar, nullptr, "x"},
    {"streak", "goal", OpenCalendar, nullptr, "x"},
    {"challenge", "prize",
     [](const Shown& shown) {
         for (const auto& holder : ChallengesService::Get().Running())
             for (NewChallenge* const challenge : holder->CurrentChallenges()) challenge->Rewards = {shown.reward};
         WindowsManager::OpenWindow<ChallengesV2Window>("menu");
     },
     nullptr, ""},
    {"challenge_done", "prize",
     [](const Shown& shown) { BaseWindow::Create<ComplitedChallengePopUpWindow>(ChallengeFor(shown.reward)); }},
    {"wheel", "0",
     [](const Shown& shown) {
         Configure(
             keys::DailySpinerDrop, R"({"defaultWheelData": )" + List(8) + "}",
             fmt::format(R"({{"itemName": "{}", "count": {}, "chance": 1}})", shown.onWheel, shown.reward.amount));
         WindowsManager::OpenWindow<DailySpinWheelWindow>("menu", "menu");
     },
     &Shown::onWheel},
    {"week", "first",
     [](const Shown& shown) {
         Configure(keys::D7RewardData, List(7), fmt::format("{{{}}}", shown.inWeek));
         WindowsManager::OpenWindow<SevenDaysWindow>("menu");
     },
     &Shown::inWeek},
};

TEST(ShownRewardsTest, EveryPlaceShowsPictureAndTextOfEveryReward) {
    TestGame game(0.25f);
    game.Start();
    for (const auto& [name, element, open, configured, sign] : places)
        for (const Shown& shown : rewards) {
            if (configured && !(shown.*configured)) continue;
            SCOPED_TRACE(fmt::format("{}: {} {}", name, shown.picture, shown.text));
            WindowsManager::CloseAllWindows();
            game.RunFor(0.3);
            open(shown);
            game.RunFor(0.6);
            Node* const node = game.Find(element);
            ASSERT_TRUE(node);
            Pic* const picture = node->FirstOf<Pic>();
            EXPECT_TRUE(picture->Shown() &&
                        picture->Shown() == LoadPicture(fmt::format("interface/{}", shown.picture)));
            Text* const text = node->FirstOf<Text>();
            EXPECT_EQ(text->GetText(), ReplaceAll(shown.text, "+", sign));
            EXPECT_TRUE(picture->IsActiveInScene() && text->IsActiveInScene());
            const bool isOnlySold = shown.reward.type == RewardType::EndlessUnlimitedReader;
            EXPECT_TRUE(isOnlySold || text->Lines() <= 1);
        }
}

}  // namespace
}  // namespace Quenvel
