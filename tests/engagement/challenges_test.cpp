#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "economy/memberships/premium_for_cheap_users_window.h"
#include "engagement/challenges/challenges_service.h"
#include "engagement/challenges/challenges_windows.h"
#include "engine/storage/files.h"
#include "tests/engagement/engagement_test.h"
#include "tests/ui/windows/every_window.h"
#include "userdata/events.h"
#include "userdata/sections/challenges_data.h"
#include "userdata/sections/premium_data.h"

namespace Quenvel {
namespace {

using enum ChallengeType;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

const EveryWindow windows[] = {EveryWindow::Of<ChallengesV2Window>(), EveryWindow::Of<NewChallengesWindow>()};

class ChallengesTest : public EngagementTest {
  protected:
    static ChallengesService& Service() { return ChallengesService::Get(); }
    static ChallengesData& Data() { return UserData::Get().newChallengesData; }
    static void Act(ChallengeType action, int times = 1, const std::string& book = "") {
        for (int i = 0; i < times; ++i) EventsManager::Get().Publish(ChallengeActionEvent{action, book});
    }
    static std::vector<ChallengesCategory> Running() {
        std::vector<ChallengesCategory> running;
        for (const auto& holder : Service().Running()) running.push_back(holder->category);
        return running;
    }
    // The first running challenge of this type.
    static ChallengeRef PlaceOf(ChallengeType type) {
        for (const auto& holder : Service().Running())
            for (std::size_t i = 0; i < holder->CurrentChallenges().size(); ++i)
                if (holder->CurrentChallenges()[i]->Type == type) return {holder->category, i};
        ADD_FAILURE() << "no such challenge runs";
        return {};
    }
    static int PointsOf(ChallengeType type) { return Service().Find(PlaceOf(type))->CurrentPointsCount; }
    static void EndOnboarding() {
        Data().tutorChallangesStarted.Set(true);
        Data().tutorChallangesFinished.Set(true);
        Service().RefreshChallenges();
    }
    void CollectAll() {
        for (const ChallengesCategory category : Running()) {
            ChallengeRef place{category, 0};
            for (NewChallenge* challenge = Service().Find(place); challenge; challenge = Service().Find(place)) {
                challenge->TrySetPoints(99);
                Service().GiveReward(place, {});
                ++place.index;
            }
        }
        game.RunFor(1);
    }
};

TEST_F(ChallengesTest, RegularChallengesStartAfterTheLastOnboardingReward) {
    for (const bool usesSets : {false, true}) {
        SCOPED_TRACE(usesSets ? "sets" : "categories");
        if (usesSets) {
            game.Restart([this] {
                for (const auto& part : std::filesystem::directory_iterator(game.folder)) remove_all(part.path());
                std::filesystem::create_directories(game.folder / "cloud");
                WriteFile(
                    game.folder / "cloud/remote_values.json",
                    R"({"EnableChallengesV2": "0", "EnablePremiumSubscription": "0", "EnablePremiumForCheapUsers": "0"})");
            });
            Start();
        }
        const auto first = usesSets ? ChallengesCategory::OnboardingSet : ChallengesCategory::Onboarding;
        EXPECT_THAT(Running(), ElementsAre(first));
        CollectAll();
        EXPECT_THAT(Running(), usesSets ? ElementsAre(ChallengesCategory::RegularSet)
                                        : testing::Matcher<std::vector<ChallengesCategory>>(
                                              ElementsAre(ChallengesCategory::Daily, ChallengesCategory::Weekly,
                                                          ChallengesCategory::Premium)));
        EXPECT_TRUE(Data().tutorChallangesFinished);
        EXPECT_FALSE(Service().HasRewardToCollect());
        const int diamonds = Diamonds();
        game.Restart();
        Start();
        EXPECT_THAT(Running(), testing::Not(Contains(first)));
        CollectAll();
        EXPECT_GT(Diamonds(), diamonds);
    }
}

TEST_F(ChallengesTest, OnboardingChallengesEndTogetherWithThoseOfAnotherDevice) {
    ASSERT_THAT(Running(), ElementsAre(ChallengesCategory::Onboarding));
    Data().tutorChallangesFinished.Set(true);
    EventsManager::Get().Publish(PlayerDataMergedEvent());
    EXPECT_THAT(Running(), testing::Not(Contains(ChallengesCategory::Onboarding)));
}

TEST_F(ChallengesTest, OnboardingEndsEvenIfItIsRemovedFromTheConfiguration) {
    ASSERT_THAT(Running(), ElementsAre(ChallengesCategory::Onboarding));
    game.Restart();
    game.SetRemoteValue("ChallengesV2Data", R"({"DailyChallenges": {"ChallengesLastingHours": 24, "challenges": [
                                                {"Type": "MakeFreeChoice", "TargetPointsCount": 1}]}})");
    Start();
    EXPECT_THAT(Running(), ElementsAre(ChallengesCategory::Daily));
    EXPECT_TRUE(Data().tutorChallangesFinished);
}

TEST_F(ChallengesTest, OneActionCanCompleteAChallengeAndAMilestone) {
    EndOnboarding();
    std::vector<std::string> completed;
    EventsManager::Get().Subscribe<NewChallengeEvent>(nullptr, [&completed](const NewChallengeEvent& event) {
        completed.push_back(boost::describe::enum_to_string(event.challenge.Type, ""));
    });
    Act(MakeFreeChoice, 4);
    Act(CompleteChapter, 2);
    Act(ReadMinutes, 15);
    EXPECT_THAT(completed, ElementsAre("CompleteChapter", "ReadMinutes"));
    Act(MakeFreeChoice, 3);
    EXPECT_THAT(completed, ElementsAre("CompleteChapter", "ReadMinutes", "MakeFreeChoice", "Milestone"));
    EXPECT_EQ(PointsOf(MakeFreeChoice), 5);
    EXPECT_EQ(PointsOf(Milestone), 3);
    EXPECT_TRUE(Service().HasRewardToCollect());
    EventsManager::Get().ClearHandlers<NewChallengeEvent>();
}

// They may end while the player reads.
TEST_F(ChallengesTest, EndOfTheOnboardingChallengesOpensNoOffer) {
    Configure(keys::EnablePremiumForCheapUsers, "1");
    Act(CompleteChapter);
    Later(75);
    EXPECT_EQ(Diamonds(), 5);
    game.RunFor(1);
    EXPECT_FALSE(IsOpen<PremiumForCheapUsersWindow>());
    EndOnboarding();
    Act(MakeFreeChoice, 5);
    game.Tap("challengesTab");
    game.RunFor(0.6);
    game.Tap("collectBut");
    game.RunFor(0.6);
    EXPECT_FALSE(IsOpen<PremiumForCheapUsersWindow>()) << "it would cover the flying diamond";
    game.RunFor(1);
    EXPECT_TRUE(IsOpen<PremiumForCheapUsersWindow>());
}

// The player comes back after days, with the challenges still open.
TEST_F(ChallengesTest, ActionCountsAtTheEndOfTheOnboardingChallenges) {
    game.Tap("challengesTab");
    game.RunFor(1);
    game->engine.loop.SetNow(GameTimeService::Now().PlusDays(4));
    Act(CompleteChapter);
    game.RunFor(1);
    EXPECT_EQ(Diamonds(), 5);
    EXPECT_THAT(Running(), Contains(ChallengesCategory::Daily));
}

TEST_F(ChallengesTest, RewardIsGivenOnceIfTheGameIsKilled) {
    EndOnboarding();
    Act(CompleteChapter, 2);
    const ChallengeRef place = PlaceOf(CompleteChapter);
    Service().Find(place)->Rewards.push_back({RewardType::Ticket, "", 1});
    Service().GiveReward(place, {});
    Service().GiveReward(place, {});
    EXPECT_EQ(Diamonds(), 5);
    game.RunFor(1);  // until the reward window is open
    game.SimulateKill();
    game.Restart();
    Start();
    EXPECT_EQ(Diamonds(), 5);
    EXPECT_FALSE(Service().Find(place)->CanCollectReward());
    Service().GiveReward(place, {});
    EXPECT_EQ(Diamonds(), 5);
}

// The newer version may run on another device of the player.
TEST_F(ChallengesTest, ChallengesOfANewerVersionAreKeptAndIgnored) {
    EndOnboarding();
    auto& stored = Data().challengesV2Data.daily.challenges;
    const std::size_t shown = Service().Find(ChallengesCategory::Daily)->CurrentChallenges().size();
    const NewChallenge newer[] = {{.Type = static_cast<ChallengeType>(99), .Rewards = {{RewardType::Diamond, "", 7}}},
                                  {.Type = ReadMinutes, .Rewards = {{static_cast<RewardType>(42), "", 7}}}};
    stored.Edit().insert(stored.Edit().end(), std::begin(newer), std::end(newer));
    stored.Save();
    game.Restart();
    Start();
    EXPECT_EQ(Service().Find(ChallengesCategory::Daily)->CurrentChallenges().size(), shown);
    EXPECT_FALSE(Service().HasRewardToCollect());
    CollectAll();
    Later(25);
    Service().RefreshChallenges();
    const std::string now = ToJson(*Data().challengesV2Data.daily.challenges);
    for (const NewChallenge& challenge : newer) EXPECT_THAT(now, testing::HasSubstr(ToJson(challenge)));
}

TEST_F(ChallengesTest, EachBookCountsOnceAndItsChaptersAreSaved) {
    EndOnboarding();
    Act(ReadChapterInBooks, 1, "a");
    game.Restart();
    Start();
    Act(ReadChapterInBooks, 1, "a");
    EXPECT_EQ(PointsOf(ReadChapterInBooks), 1);
    Act(ReadChapterInBooks, 3, "a");
    EXPECT_EQ(PointsOf(ReadChapterInBooks), 1);
    Act(ReadChapterInBooks, 2, "b");
    EXPECT_TRUE(Service().Find(PlaceOf(ReadChapterInBooks))->CanCollectReward());
}

TEST_F(ChallengesTest, PeriodsEndOnTimeAndLoginDaysCountAcrossMonths) {
    const DateTime start(2026, 1, 31, 18, 40);
    SetNow(start);
    EndOnboarding();
    const auto refreshAt = [this](DateTime now) {
        game->engine.loop.SetNow(now);
        Service().RefreshChallenges();
        game.RunFor(0.03);  // lists end in the next frame
    };
    const auto daily = [] { return Service().Find(ChallengesCategory::Daily); };
    refreshAt(start.PlusSeconds(60));
    Act(MakeFreeChoice);
    const DateTime end = *daily()->ChallengesExpireDate();
    refreshAt(end.PlusSeconds(-2));
    EXPECT_EQ(PointsOf(MakeFreeChoice), 1);
    refreshAt(end);
    EXPECT_EQ(PointsOf(MakeFreeChoice), 0);
    EXPECT_EQ(daily()->ChallengesExpireDate()->ToText(), end.PlusDays(1).ToText());

    EXPECT_EQ(PointsOf(LoginForDays), 2);  // the 31st and the 1st
    refreshAt(end.PlusSeconds(600));
    EXPECT_EQ(PointsOf(LoginForDays), 2);
    refreshAt(DateTime(2026, 2, 2, 8));
    EXPECT_EQ(PointsOf(LoginForDays), 3);

    // If the clock is set back, the points are kept and the period starts again.
    refreshAt(DateTime(2025, 12, 1));
    EXPECT_EQ(PointsOf(LoginForDays), 3);
    EXPECT_EQ(daily()->ChallengesExpireDate()->ToText(), DateTime(2025, 12, 2).ToText());
}

TEST_F(ChallengesTest, MemberChallengesCountButGiveNothingWithoutMembership) {
    EndOnboarding();
    Configure(keys::EnablePremiumSubscription, "1");
    Act(ChangeOutfit, 2);
    const ChallengeRef place = PlaceOf(ChangeOutfit);
    EXPECT_EQ(place.category, ChallengesCategory::Premium);
    EXPECT_TRUE(Service().Find(place)->CanCollectReward());
    EXPECT_FALSE(Service().HasRewardToCollect());
    UserData::Get().premiumData.isSubscriber.Set(true);
    EXPECT_TRUE(Service().HasRewardToCollect());
}

TEST_F(ChallengesTest, OpenWindowShowsTheChallengesOfTheNextPeriod) {
    EndOnboarding();
    Act(CompleteChapter, 2);
    game.RunFor(0.5);
    EXPECT_TRUE(game.Find("challengesTab")->FindNode("notificationPoint")->IsActive());
    game.Tap("challengesTab");
    game.RunFor(0.6);
    ASSERT_TRUE(IsOpen<ChallengesV2Window>());
    const Text& shownDiamonds = dynamic_cast<Text&>(*game.Find("diamonds"));
    game.Tap("collectBut");
    game.RunFor(0.3);
    EXPECT_EQ(shownDiamonds.GetText(), "0") << "a diamond is still flying there";
    game.RunFor(0.7);
    EXPECT_EQ(shownDiamonds.GetText(), "5");
    EXPECT_EQ(Diamonds(), 5);
    EXPECT_FALSE(game.Find("collectBut"));

    Later(24.1);
    game.RunFor(1);
    EXPECT_EQ(PointsOf(CompleteChapter), 0);
    Act(CompleteChapter, 2);
    game.RunFor(0.1);
    game.Tap("collectBut");
    game.RunFor(1);
    EXPECT_EQ(Diamonds(), 10);
}

TEST_F(ChallengesTest, EveryTypeHasAnIconAndATextForOneAndForMore) {
    std::vector<NewChallenge> challenges;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<ChallengeType>>([&challenges](auto type) {
        if (type.value == None || type.value == Milestone) return;
        for (const int target : {1, 2}) challenges.push_back({.Type = type.value, .TargetPointsCount = target});
    });
    Data().challengesV2Data.onboarding.challenges.Set(challenges);
    WindowsManager::OpenWindow<ChallengesV2Window>();
    game.RunFor(1);
    std::size_t rows = 0;
    const std::function<void(Node&)> visit = [&](Node& node) {
        if (!node.IsActive()) return;
        if (node.name == "challengeImg") {
            ++rows;
            const std::string text = node.ParentNode()->FindNode<Text>("descriptionLabel")->GetText();
            EXPECT_NE(text, "");  // the log names the missing key
            EXPECT_TRUE(dynamic_cast<Pic&>(node).Shown()) << text << ": there is no icon in engagement.lua";
        }
        for (Node* const inner : node.Nodes()) visit(*inner);
    };
    visit(WindowsManager::GetTopWindow()->Root());
    EXPECT_EQ(rows, challenges.size());
}

TEST_F(ChallengesTest, AdButtonComesBackUntilTheChallengeIsDone) {
    Configure(keys::EnableAdsAllIn, "1");
    const std::string watch = R"({"ChallengesLastingHours": 24, "challenges": [{"Type": 8, "TargetPointsCount": 2}]})";
    Configure(keys::ChallengesV2Data,
              fmt::format(R"({{"DailyChallenges": {}, "WeeklyChallenges": {}}})", watch, watch));
    EndOnboarding();
    game.Tap("challengesTab");
    game.RunFor(1);
    for (const char* const progress : {"1 / 2", "2 / 2"}) {
        ASSERT_TRUE(game.Find("adButton"));
        game.Tap("adButton");
        game.RunFor(1);
        const std::vector<std::string> texts = game.Texts();
        EXPECT_EQ(std::ranges::count(texts, progress), 2);
    }
    EXPECT_FALSE(game.Find("adButton"));
}

TEST_F(ChallengesTest, AllowingNotificationsCompletesTheirChallenge) {
    game.Tap("challengesTab");
    game.RunFor(1);
    for (const char* const answer : {"maybeLaterButton", "turnOnNotificationsButton"}) {
        EXPECT_FALSE(Service().Find(PlaceOf(PushNotificationAllowed))->IsCompleted());
        ASSERT_TRUE(game.Find("button"));
        game.Tap("button");
        game.RunFor(1);
        game.Tap(answer);
        game.RunFor(1);
    }
    EXPECT_TRUE(Service().Find(PlaceOf(PushNotificationAllowed))->CanCollectReward());
    EXPECT_FALSE(game.Find("button"));
}

TEST_F(ChallengesTest, AchievementsReplaceTheChallengesOnTheSameTab) {
    game.Tap("challengesTab");
    game.RunFor(0.5);
    game.Tap("achievementsButton");
    game.RunFor(0.5);
    EXPECT_TRUE(game.Find("achievementView"));
    EXPECT_FALSE(IsOpen<ChallengesV2Window>());
    game.Tap("challengesButton");
    game.RunFor(0.5);
    EXPECT_TRUE(IsOpen<ChallengesV2Window>());
    EXPECT_EQ(WindowsManager::GetTopWindow()->source, "Achievements");
    game.Tap("achievementsButton");
    game.RunFor(0.5);
    game.Tap("profileTab");
    game.RunFor(0.5);
    EXPECT_FALSE(game.Find("achievementView"));
    EXPECT_EQ(WindowsManager::GetOpenWindows().size(), 1u);
}

TEST_F(ChallengesTest, AchievementsStayOpenWhenTheFirstChallengesEnd) {
    game.Tap("challengesTab");
    game.RunFor(0.5);
    game.Tap("achievementsButton");
    Later(73);
    game.RunFor(1);
    EXPECT_TRUE(Data().tutorChallangesFinished);
    EXPECT_TRUE(game.Find("achievementView"));
}

TEST_F(ChallengesTest, RewardIsKeptIfThePlayerLeavesAtOnce) {
    EndOnboarding();
    Act(CompleteChapter, 2);
    game.Tap("challengesTab");
    game.RunFor(1);
    game.Tap("collectBut");
    game.Tap("profileTab");
    game.RunFor(1);
    EXPECT_EQ(Diamonds(), 5);
}

// A player who reads every evening at the same time comes back when the period is just over.
TEST_F(ChallengesTest, EarnedRewardIsKeptAfterThePeriod) {
    const struct {
        bool isNew;
        DateTime start;
        int days;
    } cases[] = {{true, DateTime(2027, 3, 1, 20), 3}, {false, DateTime(2027, 3, 10, 20), 1}};
    for (const auto& [isNew, start, days] : cases) {
        SCOPED_TRACE(isNew ? "onboarding" : "daily");
        SetNow(start);
        if (!isNew) EndOnboarding();
        Act(CompleteChapter, 2);
        EXPECT_TRUE(Service().HasRewardToCollect());
        const int before = Diamonds();
        game.Restart();
        game->engine.loop.SetNow(start.PlusDays(days).PlusSeconds(300));
        Start();
        EXPECT_TRUE(Diamonds() > before || Service().HasRewardToCollect());
    }
}

TEST_F(ChallengesTest, EachDayCountsInAGameThatStaysOpen) {
    EndOnboarding();
    game.Tap("challengesTab");
    for (const char* const progress : {"2 / 5", "3 / 5", "4 / 5"}) {
        Later(24);
        EXPECT_THAT(game.Texts(), Contains(progress));
    }
}

TEST_F(ChallengesTest, UncollectedRewardsAreMergedIntoAShortList) {
    constexpr int days = 30;
    EndOnboarding();
    for (int day = 0; day < days; ++day) {
        Act(MakeFreeChoice, 5);
        Later(25);
        Service().RefreshChallenges();
    }
    ChallengeRef place{ChallengesCategory::Daily};
    EXPECT_LE(Service().Find(place.category)->CurrentChallenges().size(), 8);
    for (; Service().Find(place); ++place.index) Service().GiveReward(place, {});
    EXPECT_EQ(Diamonds(), 5 * days);
}

TEST_F(ChallengesTest, RewardsForMembersDoNotPileUpUntilThePlayerJoins) {
    Configure(keys::EnablePremiumSubscription, "1");
    EndOnboarding();
    for (int week = 0; week < 10; ++week) {
        Act(MakePremiumChoice, 3);
        Later(7 * 24 + 1);
        Service().RefreshChallenges();
    }
    UserData::Get().premiumData.isSubscriber.Set(true);
    for (ChallengeRef place{ChallengesCategory::Premium}; Service().Find(place); ++place.index)
        Service().GiveReward(place, {});
    EXPECT_EQ(Diamonds(), 20);
}

TEST_F(ChallengesTest, RewardForAllowingNotificationsIsGivenOnce) {
    const std::string allow = R"({"ChallengesLastingHours": 24, "challenges": [
        {"Type": 9, "TargetPointsCount": 1, "Rewards": [{"type": "Diamond", "amount": 5}]}]})";
    Configure(keys::ChallengesV2Data,
              fmt::format(R"({{"DailyChallenges": {}, "WeeklyChallenges": {}}})", allow, allow));
    EndOnboarding();
    for (int day = 0; day < 3; ++day) {
        Act(PushNotificationAllowed);
        Later(25);
        Service().RefreshChallenges();
    }
    for (const ChallengesCategory category : Running())
        for (ChallengeRef place{category}; Service().Find(place); ++place.index) Service().GiveReward(place, {});
    EXPECT_EQ(Diamonds(), 5);
}

TEST_F(ChallengesTest, EveryMilestoneCanBeCollected) {
    const auto challenges = [](int milestones) {
        std::string list = R"({"Type": 2, "TargetPointsCount": 1, "Rewards": [{"type": "Diamond", "amount": 1}]})";
        for (int points = 1; points <= milestones; ++points)
            list += fmt::format(
                R"(, {{"Type": 7, "TargetPointsCount": {}, "Rewards": [{{"type": "Diamond", "amount": 1}}]}})", points);
        return fmt::format(R"({{"ChallengesLastingHours": 24, "challenges": [{}]}})", list);
    };
    Configure(keys::ChallengesV2Data,
              fmt::format(R"({{"DailyChallenges": {}, "WeeklyChallenges": {}}})", challenges(1), challenges(4)));
    EndOnboarding();
    Act(MakeFreeChoice);
    Act(Milestone, 3);
    game.Tap("challengesTab");
    game.RunFor(1);
    game.Picture("challenges_milestones");
    EXPECT_TRUE(dynamic_cast<Pic&>(*game.Find("challengeImg")).Shown());
    for (const char* const button : {"milestone1", "milestone2", "milestone3"}) {
        game.Tap(button);
        game.RunFor(1);
    }
    while (game.Find("collectBut")) {
        game.Tap("collectBut");
        game.RunFor(1);
    }
    EXPECT_FALSE(Service().HasRewardToCollect());
}

}  // namespace
}  // namespace Quenvel
