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

// Opens and closes windows. The open windows form a stack.
//     WindowsManager::OpenWindow<ShopWindow>(GetWindowPath(), [this] { Refresh(); });
class WindowsManager : public Owner, public Singleton<WindowsManager> {
  public:
    using Action = std::function<void()>;
    WindowsManager();
    ~WindowsManager();

    // Each call opens another window, even if one of this class is already open. `source` is the path of the place that
    // opens it, for analytics.
    template <class T>
    requires(!IsParametrized<T>) static T& OpenWindow(std::string source = {}, Action onClosed = {}) {
        return static_cast<T&>(Get().Open(typeid(T), Make<T>, std::move(source), std::move(onClosed), {}));
    }
    template <class T>
    requires IsParametrized<T>
    static T& OpenWindow(typename T::ParametersType parameters, std::string source = {}, Action onClosed = {}) {
        const auto passParameters = [&parameters](DefaultWindow& opened) {
            T& window = static_cast<T&>(opened);
            window.parameters = std::move(parameters);
            window.HandleParameters();
        };
        return static_cast<T&>(Get().Open(typeid(T), Make<T>, std::move(source), std::move(onClosed), passParameters));
    }

    // Returns nullptr if no window is open.
    static DefaultWindow* GetTopWindow();
    static std::string GetTopWindowPath();
    // Finds the window of exactly this class that was opened first, not one of a derived class.
    template <class T>
    static T* GetOpenWindow() {
        return static_cast<T*>(Get().Find(typeid(T)));
    }
    template <class T>
    static bool IsWindowOpen() {
        return GetOpenWindow<T>() != nullptr;
    }
    static std::vector<DefaultWindow*> GetOpenWindows();  // from back to front

    // Whether the player can see this window now: it is the foremost one and the game has the focus. nullptr means
    // the scene without any window. Countdowns that act by themselves wait until this is true.
    static bool IsVisibleToPlayer(const DefaultWindow* window = nullptr);

    // Closes all windows except those that are an `IPersistentWindow`. Also called when the scene changes.
    static void CloseAllWindows();
    Signal<> AllWindowsClosing;

    Signal<DefaultWindow*> TopWindowChanged;  // nullptr if the last one has closed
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
                        const std::function<void(DefaultWindow&)>& passParameters);
    DefaultWindow* Find(const std::type_info& type) const;
    void BringForemostToFront();
    static void CloseWindow(DefaultWindow& window);
    void Remove(DefaultWindow& window, bool shouldDestroy);
    static void UpdateCanvases();

    std::vector<Ref<DefaultWindow>> open;
    std::vector<Ref<DefaultWindow>> cached;
    std::vector<Ref<DefaultWindow>> toDestroy;  // to be destroyed on closing, even if they could be cached
    Tasks routines;
};

}  // namespace Quenvel
