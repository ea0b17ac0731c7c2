#pragma once

#include "engine/view/panel.h"
#include "ui/widgets/timer_text.h"

namespace Quenvel {

// A countdown that shows how long a book is still free. It appears in the preview and at the end of a chapter.
class BingeReadingPassBookPreviewLabel : public Panel {
  public:
    void SetUpReadingPass(const std::string& bookId);

  private:
    Element<TimerText> timerText{this, "timerText"};
};

}  // namespace Quenvel
