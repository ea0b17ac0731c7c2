#include "ui/windows/windows_manager.h"

#include <algorithm>

#include "analytics/analytics_context.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/game_manager.h"
#include "core/logging/load_timing.h"
#include "core/logging/logger.h"
#include "core/utils/useful_coroutines.h"
#include "engine/view/stage.h"

namespace Quenvel {

namespace {

using Windows = std::vector<Ref<DefaultWindow>>;

bool Has(const Windows& windows, DefaultWindow& window) {
    return std::ranges::find(windows, Ref<DefaultWindow>(window)) != windows.end();
}

bool Erase(Windows& windows, DefaultWindow& window) {
    const bool wasFound = Has(windows, window);
    std::erase_if(windows, [&window](const auto& one) { return !one || one.Get() == &window; });
    return wasFound;
}

DefaultWindow* FirstOf(const Windows& windows, const std::type_info& type) {
    for (const Ref<DefaultWindow>& window : windows)
        if (DefaultWindow* const one = window.Get(); one && typeid(*one) == type) return one;
    return nullptr;
}

}  // namespace

WindowsManager::WindowsManager() {
    EventsManager::Get().Subscribe<SceneClosingEvent>(this, [](const SceneClosingEvent&) { CloseAllWindows(); });
    AnalyticsContext::Get().topWindowPath = &WindowsManager::GetTopWindowPath;
}

WindowsManager::~WindowsManager() = default;

DefaultWindow& WindowsManager::Open(const std::type_info& type, Maker make, std::string source, Action onClosed,
                                    const std::function<void(DefaultWindow&)>& passParameters) {
    const std::string name = ShortTypeName(type);
    LoadTimingTracker::StartTimer(name);
    Stage::Get().input.SetFocus(nullptr);  // a text field below must not keep the focus
    DefaultWindow* const kept = FirstOf(cached, type);
    DefaultWindow& window = kept ? *kept : make(Stage::Get().Root());
    if (kept)
        Erase(cached, window);
    else
        window.Prepare();
    GameManager::Get().PostponeDrawing();
    Node& root = window.Root();
    const DefaultWindow* const top = GetTopWindow();
    root.SetOrder(top ? top->Root().Order().value_or(0) + 2 : 0);
    root.SetVisible(true);
    window.source = std::move(source);
    window.onClosed = std::move(onClosed);
    try {
        if (passParameters) passParameters(window);
    } catch (...) {
        window.Destroy();  // nobody could close it
        throw;
    }
    if (!root.IsDestroyed()) {
        open.emplace_back(window);
        BringForemostToFront();
        if (ICachedWindow* const cachedWindow = dynamic_cast<ICachedWindow*>(&window)) cachedWindow->SetHidden(false);
        window.Appear();
        TopWindowChanged.Raise(GetTopWindow());
        WindowOpened.Raise(window);
        routines.Run(UsefulCoroutines::DoOnNextFrame(&WindowsManager::UpdateCanvases));
    }
    LoadTimingTracker::StopTimer(name);
    return window;
}

void WindowsManager::BringForemostToFront() {
    DefaultWindow& opened = *open.back();
    std::ranges::stable_partition(open, [&opened](const auto& window) {
        const IForemostWindow* const foremost = dynamic_cast<IForemostWindow*>(window.Get());
        return !foremost || !foremost->StaysInFrontOf(opened);
    });
    int order = 0;
    for (const Ref<DefaultWindow>& window : open) {
        if (!window) continue;
        if (dynamic_cast<IForemostWindow*>(window.Get())) window->Root().SetOrder(order + 2);
        order = std::max(order, window->Root().Order().value_or(0));
    }
}

DefaultWindow* WindowsManager::GetTopWindow() {
    const std::vector<DefaultWindow*> windows = GetOpenWindows();
    return windows.empty() ? nullptr : windows.back();
}

std::string WindowsManager::GetTopWindowPath() {
    std::string path;
    for (const DefaultWindow* const window : GetOpenWindows())
        if (!dynamic_cast<const IOutsideWindow*>(window)) path = window->GetWindowPath();
    return path;
}

DefaultWindow* WindowsManager::Find(const std::type_info& type) const { return FirstOf(open, type); }

std::vector<DefaultWindow*> WindowsManager::GetOpenWindows() {
    std::vector<DefaultWindow*> windows;
    for (const Ref<DefaultWindow>& window : Get().open)
        if (window) windows.push_back(window.Get());
    return windows;
}

bool WindowsManager::IsVisibleToPlayer(const DefaultWindow* window) {
    return FrameLoop::Get().IsFocused() && GetTopWindow() == window;
}

void WindowsManager::CloseWindow(DefaultWindow& window) {
    WindowsManager& manager = Get();
    if (window.Root().IsDestroyed() || Has(manager.cached, window)) return;
    manager.Remove(window, Erase(manager.toDestroy, window));
}

void WindowsManager::Remove(DefaultWindow& window, bool shouldDestroy) {
    const std::string name = ShortTypeName(typeid(window));
    Erase(open, window);
    ICachedWindow* const cachedWindow = dynamic_cast<ICachedWindow*>(&window);
    if (cachedWindow) cachedWindow->SetHidden(true);
    if (cachedWindow && !shouldDestroy) {
        cached.emplace_back(window);
        window.Root().SetVisible(false);
    } else {
        window.Destroy();
    }
    WindowClosed.Raise(name);
    TopWindowChanged.Raise(GetTopWindow());
    Logger::Log(*this, "closed {}", name);
    UpdateCanvases();
}

void WindowsManager::CloseAllWindows() {
    WindowsManager& manager = Get();
    manager.AllWindowsClosing.Raise();
    // A closing window may open or close others, so `closeEach` works on copies of the lists.
    const auto closeEach = [](const Windows& windows, const auto& close) {
        for (auto window = windows.rbegin(); window != windows.rend(); ++window)
            if (*window && !(*window)->Root().IsDestroyed() && !dynamic_cast<IPersistentWindow*>(window->Get()))
                close(**window);
    };
    closeEach(Windows(manager.open), [&manager](DefaultWindow& window) {
        manager.toDestroy.emplace_back(window);
        window.Close();
    });
    closeEach(Windows(manager.cached), [&manager](DefaultWindow& window) {
        Erase(manager.cached, window);
        manager.Remove(window, true);
    });
}

// Draws the foremost window, and one more behind it for each window that is an overlay, blurs its background or is
// still moving.
void WindowsManager::UpdateCanvases() {
    const std::vector<DefaultWindow*> windows = GetOpenWindows();
    std::size_t shown = 1;
    std::size_t depth = 0;
    for (auto window = windows.rbegin(); window != windows.rend(); ++window, ++depth) {
        const bool isSeenThrough = dynamic_cast<IOverlayWindow*>(*window) || (*window)->Root().GetLook().blur > 0;
        if (isSeenThrough || (*window)->IsMoving()) ++shown;
        Node& root = (*window)->Root();
        const bool isShown = depth < shown;
        if (isShown && !root.IsVisible()) GameManager::Get().PostponeDrawing();  // its pictures may not be loaded yet
        root.SetVisible(isShown);
    }
}

}  // namespace Quenvel
