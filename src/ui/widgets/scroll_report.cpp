#include "ui/widgets/scroll_report.h"

#include <cmath>

#include "analytics/analytics_sender.h"
#include "analytics/events/scrolling.h"
#include "core/game_manager.h"
#include "engine/view/attributes.h"
#include "engine/view/scroll.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

ScrollReport::ScrollReport(const boost::json::value& name) : list(Attribute::Text(name)), isShop(list == "Shop") {}

void ScrollReport::OnCreated() {
    dynamic_cast<Scroll&>(Object()).Scrolled.Connect(this, [this](float) { UpdateDeepest(); });
    WindowsManager::Get().WindowOpened.Connect(this, [this](DefaultWindow& opened) {
        if (&opened == Object().FindInParents<DefaultWindow>()) isOpen = true;
    });
    WindowsManager::Get().WindowClosed.Connect(this, [this](const std::string&) {
        const std::vector<DefaultWindow*> open = WindowsManager::GetOpenWindows();
        if (std::ranges::find(open, Object().FindInParents<DefaultWindow>()) == open.end()) SendClosed();
    });
    GameManager::Get().PauseChanged.Connect(this, [this](bool isPaused) {
        const DefaultWindow* const top = WindowsManager::GetTopWindow();
        if (isPaused && top && top == Object().FindInParents<DefaultWindow>()) Send("pause");
    });
}

void ScrollReport::OnDisabled() {
    if (!isShop) SendClosed();
}

void ScrollReport::UpdateDeepest() {
    const Scroll& view = dynamic_cast<const Scroll&>(Object());
    if (view.Limit() <= 0) return;
    const int percent = static_cast<int>(std::nearbyint(100 * view.Offset() / view.Limit()));
    if (percent <= 100) deepest = std::max(deepest, percent);
}

void ScrollReport::Send(const char* state) {
    UpdateDeepest();  // a cached window opens again at its old position
    AnalyticsSender::SendEvent(events::UserScrolled2(list, deepest, state));
    AnalyticsSender::SendEvent(events::UserScrolled(list, deepest, state, Localization::Current().code));
}

void ScrollReport::SendClosed() {
    if (!std::exchange(isOpen, false)) return;
    Send("close");
    deepest = 0;
}

}  // namespace Quenvel
