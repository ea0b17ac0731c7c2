#pragma once

#include <string>

#include "ui/windows/default_window.h"

namespace Quenvel {

// What the loading window's picture shows.
enum class LoadingBackgroundMode {
    None,
    Default,         // the loading screen
    DefaultDynamic,  // a first picture of the book; does not replace a preview
    Menu,
    Preview,
    Other,  // the loader's own picture, which stays
};

// A full picture with the progress of a book that is being loaded: first a loading screen, then the book's cover. When
// that takes long, a button leads back to the menu.
class LoadingWindow : public DefaultWindow, public IPersistentWindow {
  public:
    void SetTargetProgress(float share);  // 0: something else begins
    // Without a picture the current loading screen.
    void SetBackground(PicturePtr picture, LoadingBackgroundMode mode);

    void OfferWayBack();  // soon
    void OfferOtherWay(const std::string& caption, std::function<void()> onTaken);

    std::string reason;    // why it was opened, for reports
    Signal<> HomePressed;  // whoever loads stops it and closes the window

  private:
    Element<Pic> background{this, "background"};
    Element<Node> logo{this, "logo"};
    Element<Text> percentage{this, "percentage"};
    Element<ProgressBar> bar{this, "bar"};
    Element<Button> home{this, "home"};
    Element<Button> otherButton{this, "otherButton"};
    Setting<float> delayBeforeHomeButton{this, "delayBeforeHomeButton", 2.5f};

    void OnCreated() override;
    void OnUpdate(double seconds) override;
    void Show(float share);
    void GoHome();

    float shown = 0;
    float target = 0;
    bool isWayBackOffered = false;
    LoadingBackgroundMode mode = LoadingBackgroundMode::None;
};

}  // namespace Quenvel
