#pragma once

#include <functional>

#include "ui/popups/pop_up_queue.h"

namespace Quenvel {

// The pop-ups within a book: at the start of a chapter, and at its end before the next chapter is offered.
class InBookPopUpController {
  public:
    InBookPopUpController();

    // `done` is called when the last pop-up has closed, or immediately if there is none to show.
    void ShowChapterStartPopUps() { start.Show({}); }
    void ShowChapterEndPopUps(std::function<void()> done) { end.Show(std::move(done)); }

  private:
    PopUpQueue start, end;
};

}  // namespace Quenvel
