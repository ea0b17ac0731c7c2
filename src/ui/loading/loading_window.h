#pragma once

#include <string>

#include "ui/windows/default_window.h"

namespace Quenvel {

// What the background of the loading window shows.
enum class LoadingBackgroundMode {
    None,
    Default,         // the loading screen
    DefaultDynamic,  // a first picture of the book; doesn't replace a preview
    Menu,
    Preview,
    Other,  // a picture set by the loader; nothing replaces it
};

// Shows the progress of loading a book over a full-screen picture: first a loading screen, then the book's cover. If
// loading takes long, a button leads back to the menu.
class LoadingWindow : public DefaultWindow, public IPersistentWindow {
  public:
    void SetTargetProgress(float share);  // 0 to 1; the bar moves there gradually, 0 resets it
    // Shows the current loading screen if `picture` is nullptr.
    void SetBackground(PicturePtr picture, LoadingBackgroundMode mode);

    void ShowHomeButtonLater();  // shows the button to the menu after `delayBeforeHomeButton`
    // Adds a second button with the text of the key `caption`.
    void AddAlternativeButton(const std::string& caption, std::function<void()> onTaken);

    Signal<> HomePressed;  // the loader must stop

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
    bool isHomeButtonScheduled = false;
    Task<> fading;
    LoadingBackgroundMode mode = LoadingBackgroundMode::None;
};

}  // namespace Quenvel
