#include "testing/starting_setup_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/startup.h"
#include "core/network/connectivity_service.h"
#include "economy/ads/ads_service.h"
#include "engine/text/json.h"
#include "engine/view/layouts.h"
#include "engine/view/stage.h"
#include "platform/crash_reports.h"
#include "testing/cheat_window.h"
#include "testing/tester_configs.h"
#include "testing/tester_data.h"
#include "ui/localization/localization.h"
#include "ui/settings/settings_window.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/local_settings.h"
#include "userdata/sections/premium_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

const LocalSetting<bool> reportsCrashes{"CrashReports"};

void SetIpResponse(std::string IpResponseJson::*member, const std::string& text) {
    std::string& stored = LocalSettings::ThisRun().testerSysData;
    IpResponseJson response = TryFromJson<IpResponseJson>(stored, "a tester's location").value_or(IpResponseJson());
    response.*member = text;
    stored = ToJson(response);
}

// Applies the text when the field loses the focus or the tester presses Enter.
void BindControl(Owner* owner, TextField& field, const std::string& shown,
                 std::function<void(const std::string&)> set) {
    field.SetText(shown);
    field.FocusChanged.Connect(owner, [&field, set](bool hasFocus) {
        if (!hasFocus) set(field.GetText());
    });
    field.Submitted.Connect(owner, set);
}

void BindControl(Owner* owner, Toggle& toggle, bool isOn, std::function<void(bool)> set) {
    toggle.SetOn(isOn);
    toggle.Changed.Connect(owner, std::move(set));
}

}  // namespace

void StartingSetupWindow::OnCreated() {
    ConnectTexts();
    ConnectSwitches();
    configsSetupPanel->Refresh();
    start->Tapped.Connect(this, [this] { Close(); });
    resetButton->Tapped.Connect(this, &StartingSetupWindow::ConfirmReset);
    openDebugger->Tapped.Connect(this, [] {
        Stage::Get().Root().ForEachInChildren<CheatWindow>([](CheatWindow& tools) { tools.OpenPage("Options"); });
    });
}

void StartingSetupWindow::ConnectTexts() {
    LocalSettings::RunValues& run = LocalSettings::ThisRun();
    BindControl(this, *playerIP, ConnectivityService::GetIp(), [](const std::string& text) {
        SetIpResponse(&IpResponseJson::ip, text);
        if (AdsService* const ads = AdsService::Find()) ads->ApplyAdUnitsConfig();
    });
    BindControl(this, *countryCode, ConnectivityService::GetCountry(),
                [](const std::string& text) { SetIpResponse(&IpResponseJson::country, text); });
    BindControl(this, *language, std::string(Localization::Current().name), [this](const std::string& text) {
        for (const Language* const offered : Localization::Offered())
            if (offered->name == text) return Localization::SetLanguage(offered->code);
        language->SetText(Localization::Current().name);
    });
    BindControl(this, *mediaSource, run.mediaSource, [&run](const std::string& text) { run.mediaSource = text; });
    BindControl(this, *campaignName, run.campaignName, [&run](const std::string& text) {
        if (std::exchange(run.campaignName, text) != text)
            AnalyticsSender::SetUserProperty(properties::ConfigValue("tester_campaign", text));
    });
    BindControl(this, *creativeName, run.creativeId, [&run](const std::string& text) {
        if (std::exchange(run.creativeId, text) != text)
            AnalyticsSender::SetUserProperty(properties::ConfigValue("tester_creative", text));
    });
    bundleVersion->SetText(CloudPlatformService::ContentVersion());
    bundleVersion->Changed.Connect(this, [](const std::string& text) { LocalSettings::bundleVersion.Set(text); });
}

void StartingSetupWindow::ConnectSwitches() {
    const auto bindSetting = [this](Toggle& toggle, const LocalSetting<bool>& setting) {
        BindControl(this, toggle, setting.Get(), [&setting](bool isOn) { setting.Set(isOn); });
    };
    bindSetting(*skipOnboardingToggle, LocalSettings::skipOnboarding);
    bindSetting(*ignoreLocalizedTagToggle, LocalSettings::ignoreLocalizedTag);
    bindSetting(*controlSegmentationToggle, LocalSettings::controlSegmentation);
    BindControl(this, *configsCachingEnabledToggle, TesterConfigs::AreEnabled(), TesterConfigs::SetEnabled);
    BindControl(this, *isMarketing, UserData::Get().premiumData.isMarketing, TesterData::SetMarketing);
    CrashReports::Get().SetEnabled(reportsCrashes.Get());
    BindControl(this, *crashReportsToggle, reportsCrashes.Get(), [](bool isOn) {
        reportsCrashes.Set(isOn);
        CrashReports::Get().SetEnabled(isOn);
    });
    BindControl(this, *darkMode, Layouts::Get().theme.IsDark(), SetDarkWindows);
}

void StartingSetupWindow::ConfirmReset() {
    WindowsManager::OpenWindow<MessageWindow>(
        {.title = "Wipe all data?",
         .text = "This deletes the player and all data on this device, and closes the game.",
         .onConfirm =
             [] {
                 TesterData::ApplyAndQuit([] {
                     TesterData::RemovePlayer();
                     TesterData::WipeDevice();
                 });
             },
         .confirmText = "Wipe",
         .closeText = "Cancel"},
        "cheats");
}

}  // namespace Quenvel
