#pragma once

#include <concepts>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/game.h"
#include "engine/text/type_name.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// All windows that are open, one above the other.
//     WindowsManager::OpenWindow<ShopWindow>(GetWindowPath(), [this] { Refresh(); });
class WindowsManager : public Owner {
  public:
    using Action = std::function<void()>;
    WindowsManager();
    ~WindowsManager();
    static WindowsManager& Get() { return Game::The<WindowsManager>(); }

    // Each call opens another one, even of the same kind. `source` is the path of the place that opens it.
    template <class T>
    requires(!IsParametrized<T>) static T& OpenWindow(std::string source = {}, Action onClosed = {}) {
        return static_cast<T&>(Get().Open(typeid(T), Make<T>, std::move(source), std::move(onClosed), {}));
    }
    template <class T>
    requires IsParametrized<T>
    static T& OpenWindow(typename T::ParametersType parameters, std::string source = {}, Action onClosed = {}) {
        const auto handOver = [&parameters](DefaultWindow& opened) {
            T& window = static_cast<T&>(opened);
            window.parameters = std::move(parameters);
            window.HandleParameters();
        };
        return static_cast<T&>(Get().Open(typeid(T), Make<T>, std::move(source), std::move(onClosed), handOver));
    }

    // None without a window. A kind means exactly this class.
    static DefaultWindow* GetTopWindow();
    static std::string GetTopWindowPath();
    template <class T>
    static T* GetOpenWindow() {  // the oldest of its kind
        return static_cast<T*>(Get().Find(typeid(T)));
    }
    template <class T>
    static bool IsWindowOpen() {
        return GetOpenWindow<T>() != nullptr;
    }
    static std::vector<DefaultWindow*> GetOpenWindows();  // from back to front

    // The player has this window before the eyes, or the scene when none is given. What runs out by itself waits else.
    static bool IsSeen(const DefaultWindow* window = nullptr);

    // All but those that outlive a scene. A change of scene does it by itself.
    static void CloseAllWindows();
    Signal<> AllWindowsClosing;

    Signal<DefaultWindow*> TopWindowChanged;  // none: the last one has closed
    Signal<DefaultWindow&> WindowOpened;
    Signal<const std::string&> WindowClosed;  // the name of its class

  private:
    friend class DefaultWindow;
    friend class DefaultAnimatedWindow;
    using Maker = DefaultWindow& (*)(SceneObject& parent);
    template <class T>
    static DefaultWindow& Make(SceneObject& parent) {
        return Quenvel::Open<T>(parent);
    }
    DefaultWindow& Open(const std::type_info& type, Maker make, std::string source, Action onClosed,
                        const std::function<void(DefaultWindow&)>& handOver);
    DefaultWindow* Find(const std::type_info& type) const;
    void KeepForemost();
    static void CloseWindow(DefaultWindow& window);
    void Remove(DefaultWindow& window, bool isForGood);
    static void UpdateCanvases();

    std::vector<Ref<DefaultWindow>> open;
    std::vector<Ref<DefaultWindow>> cached;
    std::vector<Ref<DefaultWindow>> doomed;  // not to be cached when they close
    Tasks routines;
};

}  // namespace Quenvel
