#pragma once

#include <string_view>

#include "engine/view/text_field.h"
#include "ui/rating/star_row.h"

namespace Quenvel {

// Stars, and words for those who give few. Stands in windows that ask how a book is: their button works once there are
// stars. While the player writes, the window's card makes room for the keyboard.
class NewRatePanel : public Panel {
  public:
    int Rating() { return starsController->Stars(); }  // 0: none yet
    // How much was written. The words themselves are for nobody who counts.
    std::string FeedbackLength();
    // The words go to the makers, as a letter does: Game::The<NewRatePanel::Words>().send = …
    struct Words {
        std::function<void(std::string)> send;
    };
    void SendWords();
    // Reports the stars, if any were given.
    void SendRating(std::string_view source);
    Signal<> Rated;

  private:
    Setting<int> minRateToShowFeedbackPanel{this, "minRateToShowFeedbackPanel",
                                            3};  // the most stars that ask for words
    Element<RateUsStarSelector> starsController{this, "starsController"};
    Element<Node> feedbackPanel{this, "feedbackPanel"};
    Element<TextField> feedbackInputField{this, "feedbackInputField"};

    void OnCreated() override;
    void OnRated(int stars);
    void MakeRoom(bool isWriting);
};

}  // namespace Quenvel
