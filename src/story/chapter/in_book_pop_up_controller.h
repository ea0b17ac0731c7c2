#pragma once

#include <functional>

#include "ui/popups/pop_up_queue.h"

namespace Quenvel {

// What pops up within a book: when a chapter begins, and at its end before the next one is offered.
class InBookPopUpController {
  public:
    InBookPopUpController();

    // `done` is called when the last of them has closed, at once when none is due.
    void ShowChapterStartPopUps() { start.Show({}); }
    void ShowChapterEndPopUps(std::function<void()> done) { end.Show(std::move(done)); }

  private:
    PopUpQueue start, end;
};

}  // namespace Quenvel
