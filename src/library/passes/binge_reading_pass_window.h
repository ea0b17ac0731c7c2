#pragma once

#include "ui/popups/pop_up_queue.h"
#include "ui/widgets/timer_text.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

class GameBook;

// Offers a pass for the next book. If the player doesn't claim it, it is offered again a day later.
class BingeReadingPassWindow : public DefaultAnimatedWindow,
                               public IOverlayWindow,
                               public IParametrizedWindow<GameBook*> {
  public:
    BingeReadingPassWindow() : DefaultAnimatedWindow("BookPass") {}
    void HandleParameters() override;
    void Close() override;

  private:
    Element<Pic> bookCover{this, "bookCover"};
    Element<Text> bookName{this, "bookName"};
    Element<Text> messageText{this, "messageText"};
    Element<TimerText> timer{this, "timer"};
    Element<Node> particles{this, "particles"};
    Element<Button> claimButton{this, "claimButton"};
    Element<Button> saveForLaterButton{this, "saveForLaterButton"};

    void OnCreated() override;
    void Claim();
};

class BingeReadingPassWindowChecker : public IPopUp {
  public:
    bool Check() override;
    void Show(std::function<void()> callback) override;
};

// Opens the same window at the end of a chapter.
class BingeReadingPassWindowInBookChecker : public BingeReadingPassWindowChecker {
  public:
    bool Check() override;
};

}  // namespace Quenvel
