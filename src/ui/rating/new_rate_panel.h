#pragma once

#include <string_view>

#include "core/game.h"
#include "engine/view/text_field.h"
#include "ui/rating/rate_us_star_selector.h"

namespace Quenvel {

// Star rating for a book, with a text field if the player gives few stars. Windows that contain it enable their button
// once the player has rated. While the player types, the window's card moves up to leave space for the keyboard.
class NewRatePanel : public Panel {
  public:
    int Rating() { return starsController->Stars(); }  // 0 if the player hasn't rated yet
    // The number of characters, or an empty text if there are none. Analytics get only the length, never the text.
    std::string FeedbackLength();
    // Sends the text to the support team, like a support request: NewRatePanel::Feedback::Get().send = …
    struct Feedback : Singleton<Feedback> {
        std::function<void(std::string)> send;
    };
    void SendFeedback();
    // Reports the rating to analytics. Does nothing if the player hasn't rated.
    void SendRating(std::string_view source);
    Signal<> Rated;

  private:
    Setting<int> minRateToShowFeedbackPanel{this, "minRateToShowFeedbackPanel",
                                            3};  // the highest rating that asks for feedback
    Element<RateUsStarSelector> starsController{this, "starsController"};
    Element<Node> feedbackPanel{this, "feedbackPanel"};
    Element<TextField> feedbackInputField{this, "feedbackInputField"};

    void OnCreated() override;
    void OnRated(int stars);
    void MakeSpaceForKeyboard(bool isWriting);
};

}  // namespace Quenvel
