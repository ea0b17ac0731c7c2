#include "story/chapter/chapter_progress_canvas.h"

#include <algorithm>

#include "story/phone/smartphone_window.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

void ChapterProgressCanvas::OnCreated() {
    WindowsManager::Get().TopWindowChanged.Connect(this, &ChapterProgressCanvas::OnTopWindowChanged);
}

void ChapterProgressCanvas::OnTopWindowChanged(DefaultWindow* window) {
    const bool isPhone = dynamic_cast<const SmartphoneWindow*>(window) != nullptr;
    Root().SetOrder(isPhone ? std::optional(1000) : std::nullopt);
}

// Fills the line a little early, so that no chapter seems to end before it is complete.
void ChapterProgressCanvas::SetProgress(float share) { bar->SetFilled(std::min(share * 1.2f, 1.0f)); }

}  // namespace Quenvel
