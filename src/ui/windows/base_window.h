#pragma once

#include <functional>
#include <string>

#include "engine/view/panel.h"
#include "engine/view/stage.h"

namespace Quenvel {

// A lightweight window that isn't managed by `WindowsManager`. `Create` passes its arguments to the constructor:
//     BaseWindow::Create<HintWindow>("Swipe to turn the page").Show();
// A tap on the element "locker" closes it.
class BaseWindow : public Panel {
  public:
    BaseWindow() : path(GetTopPath()) {
        if (path.empty()) path = "/BaseWindow";
    }
    template <std::derived_from<BaseWindow> T, class... Arguments>
    static T& Create(Arguments&&... arguments) {
        T& window = Open<T>(Stage::Get().Root(), LayoutNameOf(typeid(T)), std::forward<Arguments>(arguments)...);
        window.locker->Tapped.Connect(&window, [&window] { window.Close(); });
        return window;
    }
    // Returns the path of the newest window of this kind, or an empty text if none is open.
    static std::string GetTopPath() {
        std::string top;
        Stage::Get().Root().ForEachInChildren<BaseWindow>([&top](BaseWindow& window) { top = window.path; });
        return top;
    }

    virtual void Show(const std::function<void()>& done = {}) { SetShown(true, done); }
    virtual void Hide(const std::function<void()>& done = {}) { SetShown(false, done); }
    virtual void Close() {
        const Ref<BaseWindow> self(this);
        Closed.Raise(*this);
        if (self) Root().Destroy();
    }
    Signal<BaseWindow&> Closed;

  private:
    void SetShown(bool isShown, const std::function<void()>& done) {
        Root().SetVisible(isShown);
        if (done) done();
    }
    Element<Button> locker{this, "locker", Optional};
    std::string path;
};

}  // namespace Quenvel
