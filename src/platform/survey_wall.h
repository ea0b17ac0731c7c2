#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/text/date_time.h"
#include "platform/cloud_tree.h"

namespace Quenvel {

// A wall of surveys that pay, by those who want to know something. Nobody does yet: one question a day stands for them.
class SurveyWall : public Current<SurveyWall>, public Owner {
  public:
    // `Initialized` follows. The token proves who the game is; neither it nor the player's id goes anywhere else.
    void Configure(const std::string& token, const std::string& userId);
    Signal<> Initialized;
    Signal<int, const std::string&> Unavailable;

    bool CanShow() const;
    void Show();
    Signal<> Opened;
    Signal<> Closed;
    // What was earned, which must be given at once: it is not reported again.
    Signal<const std::vector<int>&> RewardsReceived;

    // Puts the question; yields whether it was answered. Without it each is answered at once.
    std::function<Task<bool>()> ask;

  private:
    Task<> Ask();
    void KeepAnswered();

    CloudNode lastAnswer;  // when it was
    DateTime answeredAt;
    bool isConfigured = false;
    Tasks questions;
};

}  // namespace Quenvel
