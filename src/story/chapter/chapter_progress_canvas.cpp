#include "story/chapter/chapter_progress_canvas.h"

#include <algorithm>

#include "ui/windows/windows_manager.h"

namespace Quenvel {

void ChapterProgressCanvas::OnCreated() {
    WindowsManager::Get().TopWindowChanged.Connect(this, &ChapterProgressCanvas::OnTopWindowChanged);
}

void ChapterProgressCanvas::OnTopWindowChanged(DefaultWindow* window) {
    const bool isPhone = window && window->analyticName == "TelephoneWindow";
    Root().SetOrder(isPhone ? std::optional(1000) : std::nullopt);
}

// The line is full a little before the last words: nobody likes to see that something is left when it ends.
void ChapterProgressCanvas::SetProgress(float share) { bar->SetFilled(std::min(share * 1.2f, 1.0f)); }

}  // namespace Quenvel
