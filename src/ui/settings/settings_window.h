#pragma once

#include <functional>

#include "ui/localization/localization.h"
#include "ui/profile/player_profile_motivations.h"
#include "ui/settings/settings_remove_customization.h"
#include "ui/windows/default_window.h"
#include "ui/windows/notice.h"

namespace Quenvel {

// Pages that lie over the settings and belong to other features. Each is opened there and goes by itself; without one
// its row is missing.
struct SettingsPages {
    using Opener = std::function<void(Node& over)>;
    Opener favourites;  // a strip among the rows, for good
    Opener getHelp;
    Opener deleteAccount;
    std::function<void(std::function<void()> restored)> restorePurchases;  // says itself why it was in vain
};

// The player's settings, with the account's number and the ways to us.
class SettingsWindow : public DefaultWindow, public ICachedWindow {
  public:
    void SetHidden(bool isHidden) override;

  private:
    Element<Text> userID{this, "userID"};
    Element<Text> appVersion{this, "appVersion"};
    Element<Text> supportEmail{this, "supportEmail"};
    Element<Text> languageName{this, "languageName"};
    Element<Pic> languageFlag{this, "languageFlag"};
    Element<Button> userIdCopy{this, "userIdCopy"};
    Element<PlayerProfileMotivations> motivations{this, "motivations"};
    Element<Node> favourites{this, "favourites"};
    Element<Toggle> darkWindows{this, "darkWindows"};
    Element<Button> languageButton{this, "languageButton"};
    Element<SettingsRemoveCustomization> customization{this, "customization"};
    Element<Button> buttonContactUs{this, "buttonContactUs"};
    Element<Node> buttonContactUsArrowImage{this, "buttonContactUsArrowImage"};
    Element<Node> contact{this, "contact"};
    Element<Button> buttonContactUsEmailCopy{this, "buttonContactUsEmailCopy"};
    Element<Button> getHelpButton{this, "getHelpButton"};
    Element<Node> californiaNotice{this, "californiaNotice"};
    Element<Button> doNotSellData{this, "doNotSellData"};
    Element<Button> deleteAccount{this, "deleteAccount"};
    Element<Node> overlay{this, "overlay"};  // where the pages stand
    Element<Notice> copiedPopUp{this, "copiedPopUp"};
    Element<Button> buttonRestore{this, "buttonRestore"};
    Element<Notice> restoredPopUp{this, "restoredPopUp"};
    Element<Notice> requestSentPopUp{this, "requestSentPopUp"};

    void OnCreated() override;
    void Fill();
    void OfferPages();
    void Copy(const std::string& text);
    void ToggleContactUs();
    void OpenGetHelp();
    void OnDeleteAccountClicked();
    void RestorePurchases();

    bool isContactOpen = false;
};

// The list of languages, over the settings. Turning one on changes the whole interface at once.
class LanguageRow;
class SettingsLanguage : public Panel {
    Element<Button> goBackButton{this, "goBackButton"};
    Copies<LanguageRow> rows{this, "language"};
    Element<Notice> settingsChangedPopup{this, "settingsChangedPopup"};

    void OnCreated() override;
    void ApplyLanguage(const Language& language);
};

class LanguageRow : public Panel {
  public:
    void Show(const Language& language, bool isOn);
    Signal<> Chosen;

  private:
    Element<Pic> flag{this, "flag"};
    Element<Text> name{this, "name"};
    Element<Toggle> toggle{this, "toggle"};
    void OnCreated() override;
};

// The dark variant of windows, as the player left it.
void ApplyStoredTheme();
void SetDarkWindows(bool isDark);  // and leaves it so

}  // namespace Quenvel
