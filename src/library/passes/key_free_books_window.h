#pragma once

#include "library/menu/book_view.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/widgets/timer_text.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// Announces the books that need no ticket today.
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

// Opens the window once for each set of books. The first check with the feature switched on starts the first set.
class KeyFreeBooksWindowChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
