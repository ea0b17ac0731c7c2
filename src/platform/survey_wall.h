#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/text/date_time.h"
#include "platform/cloud_tree.h"

namespace Quenvel {

// An external service that offers paid surveys. This stand-in asks one question a day.
class SurveyWall : public Current<SurveyWall>, public Owner {
  public:
    // Raises `Initialized` when done. The token authenticates the game. Neither the token nor the player's ID may be
    // sent anywhere else.
    void Configure(const std::string& token, const std::string& userId);
    Signal<> Initialized;
    Signal<int, const std::string&> Unavailable;

    bool CanShow() const;
    void Show();
    Signal<> Opened;
    Signal<> Closed;
    // Raised with the earned diamonds. Give them to the player immediately: they aren't reported again.
    Signal<const std::vector<int>&> RewardsReceived;

    // Shows the question and returns whether the player answered it. If empty, each question counts as answered
    // immediately.
    std::function<Task<bool>()> ask;

  private:
    Task<> Ask();
    void SaveAnswerDay();

    CloudNode lastAnswer;  // stores the day of the last answer
    DateTime answeredAt;
    bool isConfigured = false;
    Tasks questions;
};

}  // namespace Quenvel
