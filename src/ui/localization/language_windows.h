#pragma once

#include <map>
#include <string>
#include <vector>

#include "ui/localization/localization.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// In which languages a book can be had.
struct BookLanguages {
    std::string bookId;
    std::vector<std::string> locales;                // of the book
    std::vector<std::vector<std::string>> chapters;  // of each chapter
};

class LanguageOption;

// The languages of one book, with how much of it is translated. The player reads on in another one, or asks for a
// translation that is missing.
class ChooseLanguageWindow : public DefaultAnimatedWindow,
                             public IParametrizedWindow<BookLanguages>,
                             public IOverlayWindow {
  public:
    ChooseLanguageWindow() : DefaultAnimatedWindow("book_language") {}
    void HandleParameters() override;

  private:
    Element<Button> applyButton{this, "applyButton"};
    Copies<LanguageOption> options{this, "option"};

    void OnCreated() override;
    void InitializeUI();
    void Upvote(const Language& language);
    void OnApplyClick();
    std::string GetUpvotePrefsKey(const Language& language) const;

    const Language* chosen = nullptr;
};

// A row of that window.
class LanguageOption : public Panel {
  public:
    struct State {
        int translated = 0;
        int chapters = 0;
        bool isOn = false;
        bool isOffered = false;  // else the player may ask for it
        bool wasAskedFor = false;
    };
    void Show(const Language& language, const State& state);
    Signal<const Language&> Chosen;
    Signal<const Language&> AskedFor;

  private:
    Element<Pic> flag{this, "flag"};
    Element<Text> name{this, "name"};
    Element<Text> chaptersStatusText{this, "chaptersStatusText"};
    Element<Toggle> toggle{this, "toggle"};
    Element<Button> upvoteButton{this, "upvoteButton"};

    void OnCreated() override;
    const Language* shown = nullptr;
};

// Tells once that the game speaks the phone's language.
class LocalizationPopUpWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    LocalizationPopUpWindow() : DefaultAnimatedWindow("LocalizationPopUp") {}

  private:
    Element<Text> description{this, "description"};
    Element<Button> continueButton{this, "continueButton"};

    void OnCreated() override;
    void OnStarted() override;
    void OnBackKey() override { continueButton->Tap(); }
};

class LocalizationPopUpWindowChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
