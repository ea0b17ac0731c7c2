#pragma once

#include <functional>
#include <string>

#include "engine/motion/tween.h"
#include "engine/view/panel.h"

namespace Quenvel {

class DefaultWindow;

// Additional base classes that change how `WindowsManager` treats a window.

// The window below stays visible.
class IOverlayWindow {};
// Stays open when the scene changes.
class IPersistentWindow {};
// Stays in front of windows opened later.
class IForemostWindow {
  public:
    virtual ~IForemostWindow() = default;
    virtual bool StaysInFrontOf(DefaultWindow&) const { return true; }
};
// Stands in for something outside the game, such as the store's dialog. Paths in analytics don't contain it.
class IOutsideWindow {};
// Is cached instead of destroyed when it closes, and reused the next time it opens.
class ICachedWindow {
  public:
    virtual void SetHidden(bool isHidden) = 0;

  protected:
    ~ICachedWindow() = default;
};
// Is opened with parameters. They are set just before `HandleParameters` is called.
template <class P>
class IParametrizedWindow {
  public:
    using ParametersType = P;
    P parameters{};
    virtual void HandleParameters() = 0;

  protected:
    ~IParametrizedWindow() = default;
};
template <class T>
concept IsParametrized = requires {
    typename T::ParametersType;
};

// Sells something. Reports to analytics when it is closed without a purchase.
class IOfferWindow {
  public:
    virtual bool PurchaseMade() const = 0;
    virtual void SendOfferClosed() = 0;

  protected:
    ~IOfferWindow() = default;
};

// A screen or a message that is opened by `WindowsManager`. The button "closeButton" and the back key close it. While
// it opens and closes, it swallows all touches and keys, so that the second tap of a double tap has no effect.
class DefaultWindow : public Panel {
  public:
    // `name` is the window's name in analytics. Default: the name of the class.
    explicit DefaultWindow(std::string name = {});
    ~DefaultWindow() override;

    std::string analyticName;
    std::string source;              // the path of the place that opened it; not yet set in `OnCreated`
    std::function<void()> onClosed;  // called once, when it closes
    std::string GetWindowPath() const { return source + "/" + analyticName; }

    virtual void Close();

    Element<Button> closeButton{this, "closeButton", Optional};

  protected:
    virtual void OnBackKey() { closeButton->Tap(); }

    // Seconds until it takes input after opening. Layouts with a longer opening animation set it.
    Setting<float> appearSeconds{this, "appearSeconds", 0.26f};

  private:
    friend class WindowsManager;
    friend class DefaultAnimatedWindow;
    virtual void Appear();
    virtual bool IsMoving() const { return false; }
    void Prepare();

    TweenHandle inputDelay;
};

// Opens and closes with an animation: the `motion` of its layout, or else a fade. The content of an overlay also slides
// up.
class DefaultAnimatedWindow : public DefaultWindow {
  public:
    using DefaultWindow::DefaultWindow;
    void Close() override;

  protected:
    bool openWithoutAnimation = false;
    bool closeWithoutAnimation = false;

  private:
    void Appear() override;
    bool IsMoving() const override { return state != State::Shown; }
    void PlayTransition(bool isClosing, std::function<void()> done);

    enum class State { Appearing, Shown, Closing } state = State::Appearing;
};

}  // namespace Quenvel
