#pragma once

#include "engine/view/panel.h"
#include "ui/widgets/timer_text.h"

namespace Quenvel {

// On a preview and at a chapter's end: how long the book is still free.
class BingeReadingPassBookPreviewLabel : public Panel {
  public:
    void SetUpReadingPass(const std::string& bookId);

  private:
    Element<TimerText> timerText{this, "timerText"};
};

}  // namespace Quenvel
