#pragma once

#include <functional>

#include "core/game.h"
#include "ui/localization/localization.h"
#include "ui/profile/player_profile_motivations.h"
#include "ui/settings/settings_remove_customization.h"
#include "ui/windows/default_window.h"
#include "ui/windows/notice.h"

namespace Quenvel {

// Functions that open pages of other features on top of the settings. The pages close themselves. If a function isn't
// set, its row is hidden.
struct SettingsPages : Singleton<SettingsPages> {
    using Opener = std::function<void(Node& over)>;
    Opener favourites;  // fills a permanent strip among the rows
    Opener getHelp;
    Opener deleteAccount;
    // Calls `restored` if purchases were restored. Otherwise tells the player the reason itself.
    std::function<void(std::function<void()> restored)> restorePurchases;
};

// The player's settings, with the account ID and the ways to contact support.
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
    Element<Node> overlay{this, "overlay"};  // the parent of the pages that open on top
    Element<Notice> copiedPopUp{this, "copiedPopUp"};
    Element<Button> buttonRestore{this, "buttonRestore"};
    Element<Notice> restoredPopUp{this, "restoredPopUp"};
    Element<Notice> requestSentPopUp{this, "requestSentPopUp"};

    void OnCreated() override;
    void Fill();
    void ShowAvailableRows();
    void Copy(const std::string& text);
    void ToggleContactUs();
    void OpenGetHelp();
    void OnDeleteAccountClicked();
    void RestorePurchases();

    bool isContactOpen = false;
};

// The list of languages, on top of the settings. Choosing one changes the whole interface immediately.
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

// Applies the stored choice between light and dark windows.
void ApplyStoredTheme();
void SetDarkWindows(bool isDark);  // applies and stores the choice

}  // namespace Quenvel
