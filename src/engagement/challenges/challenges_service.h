#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/services/game_services.h"
#include "economy/rewards/reward_service.h"
#include "engagement/challenges/challenges_category_holder.h"
#include "engine/current.h"
#include "userdata/events.h"

namespace Quenvel {

class DefaultWindow;

// Published when a challenge is completed. Its reward isn't collected yet.
struct NewChallengeEvent {
    NewChallenge challenge;
};

// A reference to a running challenge. Pointers become invalid when a new period starts.
struct ChallengeRef {
    ChallengesCategory category = ChallengesCategory::Daily;
    std::size_t index = 0;
};

// The player's challenges: chooses the running categories, counts the progress and gives the rewards.
class ChallengesService : public GameService, public Current<ChallengesService> {
  public:
    ChallengesService();

    using Categories = std::vector<std::unique_ptr<ChallengesCategoryHolder>>;
    const Categories& Running();
    ChallengesCategoryHolder* Find(ChallengesCategory category);  // nullptr if it isn't running
    NewChallenge* Find(ChallengeRef ref);
    // Starts and ends categories and periods that are due. May wait for data from the player's other devices.
    void RefreshChallenges();
    Signal<> ListsReplaced;

    // These numbers don't include milestones.
    int GetChallengesCount();
    int GetFinishedChallengesCount();
    bool HasRewardToCollect();
    // True if only members get the rewards and the player isn't one. Progress is counted for everybody.
    static bool IsCovered(ChallengesCategory category);

    // Does nothing if there is no reward to collect. An offer may follow if the source is `RewardSource::Challenge`.
    void GiveReward(ChallengeRef ref, RewardSource source);

    // Raised when the player completes a challenge during a chapter.
    Signal<const NewChallenge&> CompletedWhileReading;

    // Completes the challenge to allow notifications if they are allowed now. The player can change this in the game or
    // in the device's settings.
    static void CheckNotifications();

    // Defined in challenges_windows.cpp.
    DefaultWindow& OpenChallengesWindow(std::string source, std::function<void()> onClosed = {});

  private:
    void ChooseCategories();
    void StartRegular();
    void StartCategory(ChallengesCategory category);
    bool IsOnboardingOver() const;
    Task<> EndLists();
    void UpdateLists();
    void RestoreNotificationChallenge();

    void OnAction(const ChallengeActionEvent& event);
    void AddProgress(ChallengesCategoryHolder& holder, NewChallenge& challenge, const ChallengeActionEvent& event);
    void OnChallengeCompleted(const NewChallenge& challenge, ChallengesCategory category);

    Categories running;
    bool areCategoriesChosen = false;
    bool usesSets = false;  // sets instead of categories; doesn't change until the game restarts
    bool isCatchingUp = false;
    bool isRefreshing = false;
};

}  // namespace Quenvel
