#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/services/game_services.h"
#include "engagement/challenges/challenges_category_holder.h"
#include "userdata/events.h"

namespace Quenvel {

class DefaultWindow;

// This challenge has just been completed; its reward waits.
struct NewChallengeEvent {
    NewChallenge challenge;
};

// A running challenge by where it stands, as a new period replaces the challenges themselves.
struct ChallengePlace {
    ChallengesCategory category = ChallengesCategory::Daily;
    std::size_t index = 0;
};

// The player's challenges: which categories run, what counts for them and what they give.
class ChallengesService : public GameService {
  public:
    ChallengesService();

    using Categories = std::vector<std::unique_ptr<ChallengesCategoryHolder>>;
    const Categories& Running();
    ChallengesCategoryHolder* Find(ChallengesCategory category);  // none: it doesn't run
    NewChallenge* Find(ChallengePlace place);
    // Begins and ends what is due.
    void RefreshChallenges();
    Signal<> ListsReplaced;

    // Milestones don't count.
    int GetChallengesCount();
    int GetFinishedChallengesCount();
    bool HasRewardToCollect();
    // Those of members earn points for everybody. What they give lies under a cover for all others.
    static bool IsCovered(ChallengesCategory category);

    // Does nothing when there is nothing to take. `done` comes when the player has seen it.
    void GiveReward(ChallengePlace place, std::function<void()> done);

    // Completed by what the reader did just now.
    Signal<const NewChallenge&> CompletedWhileReading;

    // They may have been allowed meanwhile, in the game or in the phone's settings.
    static void CheckNotifications();

    // (challenges_windows.cpp)
    DefaultWindow& OpenChallengesWindow(std::string source, std::function<void()> onClosed = {});

  private:
    void ChooseCategories();
    void BeginUsual();
    void Begin(ChallengesCategory category);
    bool IsOnboardingOver() const;
    void RestoreNotificationChallenge();

    void OnAction(const ChallengeActionEvent& event);
    void Count(ChallengesCategoryHolder& holder, NewChallenge& challenge, const ChallengeActionEvent& event);
    void OnChallengeCompleted(const NewChallenge& challenge, ChallengesCategory category);

    Categories running;
    bool isChosen = false;
    bool areSets = false;  // in place of categories; for this run of the game
    bool isRefreshing = false;
};

}  // namespace Quenvel
