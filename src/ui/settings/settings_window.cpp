#include "ui/settings/settings_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/settings.h"
#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/game_config.h"
#include "core/game_manager.h"
#include "core/network/connectivity_service.h"
#include "core/version.h"
#include "engine/storage/device_settings.h"
#include "engine/view/clipboard.h"
#include "platform/cloud_accounts.h"
#include "ui/legal/consent_windows.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"
#include "userdata/sections/offers_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {
constexpr const char* darkKey = "dark_windows";
}  // namespace

void ApplyStoredTheme() { Theme::Get().SetDark(DeviceSettings::Get().GetInt(darkKey) != 0); }

void SetDarkWindows(bool isDark) {
    DeviceSettings::Get().Set(darkKey, isDark ? 1 : 0);
    Theme::Get().SetDark(isDark, 0.15f);
    GameManager::Get().PostponeDrawing();  // until the icons for this look are loaded
}

void SettingsWindow::OnCreated() {
    userIdCopy->Tapped.Connect(this, [this] { Copy(CloudAccounts::Get().UserId()); });
    buttonContactUsEmailCopy->Tapped.Connect(this, [this] { Copy(Config<GameConfig>().emailForContactUs); });
    buttonContactUs->Tapped.Connect(this, &SettingsWindow::ToggleContactUs);
    languageButton->Tapped.Connect(this, [this] { Open<SettingsLanguage>(*overlay); });
    getHelpButton->Tapped.Connect(this, &SettingsWindow::OpenGetHelp);
    doNotSellData->Tapped.Connect(this, [this] { WindowsManager::OpenWindow<DoNotSellMyDataWindow>(GetWindowPath()); });
    deleteAccount->Tapped.Connect(this, &SettingsWindow::OnDeleteAccountClicked);
    buttonRestore->Tapped.Connect(this, &SettingsWindow::RestorePurchases);
    darkWindows->Changed.Connect(this, [](bool isOn) {
        SetDarkWindows(isOn);
        AnalyticsSender::SendEvent(events::SettingChangedShort("dark_windows", isOn ? "on" : "off", GetScreenPath()));
    });
    GameManager::Get().LanguageChanged.Connect(this, &SettingsWindow::Fill);
    if (const auto& fill = SettingsPages::Get().favourites) {
        favourites->SetActive(true);
        fill(*favourites);
    }
}

void SettingsWindow::SetHidden(bool isHidden) {
    if (isHidden) return;
    overlay->SetOrder(Root().Order().value_or(0) + 1);  // above the menu's tabs as well
    ShowAvailableRows();
    Fill();
}

void SettingsWindow::Fill() {
    const std::string id = CloudAccounts::Get().UserId();
    userID->SetText(id);
    userIdCopy->SetActive(!id.empty());
    appVersion->SetText(Localization::Translate("TXT_VERSION", {std::string(applicationVersion)}));
    supportEmail->SetText(Config<GameConfig>().emailForContactUs);
    languageName->SetText(Localization::Current().ownName);
    languageFlag->SetPicture(Localization::Current().Flag());
    darkWindows->SetOn(Theme::Get().IsDark());
    if (UserData* const player = UserData::Find()) motivations->SetMotivations(*player->offerData.motivationPoints);
}

void SettingsWindow::ShowAvailableRows() {
    const SettingsPages& pages = SettingsPages::Get();
    const auto show = [](Node& row, bool isAvailable) { row.ParentNode()->SetActive(isAvailable); };
    show(*getHelpButton, static_cast<bool>(pages.getHelp));
    show(*deleteAccount, pages.deleteAccount && RemoteConfigProvider::IsEnabled(keys::EnableDeleteUser));
    show(*buttonRestore, static_cast<bool>(pages.restorePurchases));
    const bool isCalifornian = ConnectivityService::IsCaliforniaNoticeDue();
    californiaNotice->SetActive(isCalifornian);
    show(*doNotSellData, isCalifornian);
}

void SettingsWindow::Copy(const std::string& text) {
    CopyToClipboard(text);
    copiedPopUp->Show();
}

void SettingsWindow::ToggleContactUs() {
    isContactOpen = !isContactOpen;
    Animate(*buttonContactUsArrowImage, {Property::Turn, {}, isContactOpen ? 90.f : 0.f, 0.5f});
    Animate(*contact, {Property::Height, {}, isContactOpen ? 112.f : 0.f, 0.5f});
    Animate(*contact, {Property::Opacity, {}, isContactOpen ? 1.f : 0.f, 0.4f});
}

void SettingsWindow::OpenGetHelp() {
    if (isContactOpen) ToggleContactUs();
    SettingsPages::Get().getHelp(*overlay);
}

void SettingsWindow::OnDeleteAccountClicked() {
    if (LocalSettings::deleteAccountRequestSent.Get()) return requestSentPopUp->Show();
    WindowsManager::OpenWindow<AgreeWithTimerWindow>(GetWindowPath()).SetContent("", "", [self = Ref(this)] {
        if (self) SettingsPages::Get().deleteAccount(*self->overlay);
    });
}

void SettingsWindow::RestorePurchases() {
    SettingsPages::Get().restorePurchases([self = Ref(this)] {
        if (self) self->restoredPopUp->Show();
    });
}

void SettingsLanguage::OnCreated() {
    goBackButton->Tapped.Connect(this, [this] { Destroy(); });
    WindowsManager::Get().TopWindowChanged.Connect(this, [this](DefaultWindow*) { Destroy(); });
    rows.Show(Localization::Offered(), [this](LanguageRow& row, const Language* language) {
        row.Show(*language, language == &Localization::Current());
        row.Chosen.Connect(this, [this, language] { ApplyLanguage(*language); });
    });
}

void SettingsLanguage::ApplyLanguage(const Language& language) {
    Localization::SetLanguage(language.code);
    settingsChangedPopup->Show();
    AnalyticsSender::SendEvent(events::SettingChangedShort("language", language.code, GetScreenPath()));
}

void LanguageRow::OnCreated() {
    Root().Tapped.Connect(this, [this] { toggle->Tap(); });
    toggle->Changed.Connect(this, [this](bool isOn) {
        if (isOn) Chosen.Raise();
    });
}

void LanguageRow::Show(const Language& language, bool isOn) {
    flag->SetPicture(language.Flag());
    name->SetText(language.ownName);
    toggle->SetOn(isOn);
}

}  // namespace Quenvel
