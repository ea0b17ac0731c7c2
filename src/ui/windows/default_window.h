#pragma once

#include <functional>
#include <string>

#include "engine/motion/tween.h"
#include "engine/view/panel.h"

namespace Quenvel {

// What a window may be besides, as further base classes.

// Leaves the window below it on the screen.
class IOverlayWindow {};
// Stays open when the scene changes.
class IPersistentWindow {};
// Is kept when it closes, and shown again at the next opening.
class ICachedWindow {
  public:
    virtual void SetHidden(bool isHidden) = 0;

  protected:
    ~ICachedWindow() = default;
};
// Is opened with parameters: they are there when `HandleParameters` is called, not before.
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

// Sells something.
class IOfferWindow {
  public:
    virtual bool PurchaseMade() const = 0;
    virtual void SendOfferClosed() = 0;

  protected:
    ~IOfferWindow() = default;
};

// A screen or a message that is opened by `WindowsManager`. Its button "closeButton" closes it, as the back key does.
// While it comes and goes it catches all touches and keys, and acts on none: who taps twice has seen only what was
// there before.
class DefaultWindow : public Panel {
  public:
    // The name in reports; without one it is that of the class.
    explicit DefaultWindow(std::string name = {});
    ~DefaultWindow() override;

    std::string analyticName;
    std::string source;              // the place that opened it; set once the window stands
    std::function<void()> onClosed;  // called once, when it closes
    std::string GetWindowPath() const { return source + "/" + analyticName; }

    virtual void Close();

    Element<Button> closeButton{this, "closeButton", Optional};

  protected:
    virtual void OnBackKey() { closeButton->Tap(); }

    static constexpr float appearing = 0.26f;  // seconds until it stands

  private:
    friend class WindowsManager;
    friend class DefaultAnimatedWindow;
    virtual void Appear();
    virtual bool IsMoving() const { return false; }
    void Prepare();

    TweenHandle standing;
};

// Comes and goes with a motion: that of its layout, or it fades in while what lies on it rises.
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
    void Move(bool isLeaving, std::function<void()> done);

    enum class State { Appearing, Shown, Closing } state = State::Appearing;
};

}  // namespace Quenvel
