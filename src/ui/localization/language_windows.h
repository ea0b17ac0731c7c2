#pragma once

#include <map>
#include <string>
#include <vector>

#include "ui/localization/localization.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// The languages in which a book is available.
struct BookLanguages {
    std::string bookId;
    std::vector<std::string> locales;                // language codes of the book
    std::vector<std::vector<std::string>> chapters;  // language codes of each chapter
};

class LanguageOption;

// Shows the languages of a book and how many chapters are translated into each. The player can switch to another
// language or request a missing translation.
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

// A row of `ChooseLanguageWindow`.
class LanguageOption : public Panel {
  public:
    struct State {
        int translated = 0;
        int chapters = 0;
        bool isOn = false;
        bool isOffered = false;  // if false, the player can request the translation
        bool wasUpvoted = false;
    };
    void Show(const Language& language, const State& state);
    Signal<const Language&> Chosen;
    Signal<const Language&> Upvoted;

  private:
    Element<Pic> flag{this, "flag"};
    Element<Text> name{this, "name"};
    Element<Text> chaptersStatusText{this, "chaptersStatusText"};
    Element<Toggle> toggle{this, "toggle"};
    Element<Button> upvoteButton{this, "upvoteButton"};

    void OnCreated() override;
    const Language* shown = nullptr;
};

// Tells the player once that the game is available in the device's language.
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
