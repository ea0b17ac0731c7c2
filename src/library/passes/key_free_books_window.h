#pragma once

#include "library/menu/book_view.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/widgets/timer_text.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// Tells of the books that need no ticket today.
class KeyFreeBooksWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    KeyFreeBooksWindow() : DefaultAnimatedWindow("KeyFreeBooksModal") {}

  private:
    Element<TimerText> timerText{this, "timerText"};
    Copies<BookView> tiles{this, "book"};

    void OnCreated() override;
    void OnStarted() override;
    void ShowBooks();
};

// Once for each set of books. The first check that finds the feature on begins their order.
class KeyFreeBooksWindowChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
