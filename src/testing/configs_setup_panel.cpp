#include "testing/configs_setup_panel.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/startup.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "engine/render/text_block.h"
#include "engine/text/strings.h"
#include "engine/view/clipboard.h"
#include "testing/auto_disappear_message.h"
#include "testing/json_editor.h"
#include "testing/tester_configs.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"

namespace Quenvel {

namespace {

const LocalSetting<std::string> search{"CheatConfigSearcher"};

// Finds a key by its name. The key stays valid as long as the program runs.
RemoteKey KeyOf(std::string_view name) {
    for (const RemoteKey key : RemoteConfigProvider::Get().Keys())
        if (key.name == name) return key;
    return {};
}

}  // namespace

// --- One value -------------------------------------------------------------------------------------------------------

void StartingSetupWindowItem::OnCreated() {
    inputField->FocusChanged.Connect(this, [this](bool hasFocus) {
        if (!hasFocus) Commit(inputField->GetText());
    });
    inputField->Submitted.Connect(this, &StartingSetupWindowItem::Commit);
    toggle->Changed.Connect(this, [this](bool isOn) { SetValue(isOn ? "1" : "0"); });
    jsonEditorClick->Tapped.Connect(this, [this] {
        JsonEditor::Edit(configName, lastValue, [row = Ref(this)](const std::string& text) {
            if (row) row->SetValue(text);
        });
    });
    copyButton->Tapped.Connect(this, [this] { CopyToClipboard(lastValue); });
    pasteButton->Tapped.Connect(this, [this] { SetValue(ClipboardText()); });
    EventsManager::Get().Subscribe<CheatsStyleChangedEvent>(this,
                                                            [this](const CheatsStyleChangedEvent&) { Refresh(); });
}

void StartingSetupWindowItem::Setup(RemoteKey shown, int number) {
    configName = shown.name;
    lastValue = RemoteConfigProvider::Get().TextOf(shown);
    index->SetText(std::to_string(number));
    label->SetText(EscapeMarkup(configName));
    Refresh();
}

// A value counts as a switch if it is a whole number and its name says so, as in "EnableChats" or "MusicEnabled".
void StartingSetupWindowItem::Refresh() {
    const bool isSwitch = LocalSettings::useModernConfigsWindow.Get() &&
                          ToLower(configName).find("enable") != std::string::npos && ParseInt(lastValue).has_value();
    const bool isJson = lastValue.starts_with('{') || lastValue.starts_with('[');
    toggle->SetActive(isSwitch);
    enableText->SetActive(isSwitch);
    jsonEditorClick->SetActive(isJson);
    inputField->SetActive(!isSwitch && !isJson);
    toggle->SetOn(lastValue == "1");
    enableText->SetText(lastValue == "1" ? "on" : "off");
    jsonEditorClick->SetText(lastValue.starts_with('[') ? "[ … ]" : "{ … }");
    if (inputField->GetText() != lastValue) inputField->SetText(lastValue);
}

void StartingSetupWindowItem::SetValue(const std::string& value) {
    Commit(value);
    Refresh();
}

void StartingSetupWindowItem::Commit(const std::string& value) {
    if (value == lastValue) return;
    lastValue = value;
    TesterConfigs::SetOverride(KeyOf(configName), value);
    AnalyticsSender::SendEvent(events::ConfigValue(configName, value));
    AnalyticsSender::SetUserProperty(properties::ConfigValue(configName, value));
}

// --- All of them -----------------------------------------------------------------------------------------------------

void ConfigsSetupPanel::OnCreated() {
    searchInput->Changed.Connect(this, &ConfigsSetupPanel::Filter);
    styleToggle->Changed.Connect(this, [](bool isModern) {
        LocalSettings::useModernConfigsWindow.Set(isModern);
        EventsManager::Get().Publish(CheatsStyleChangedEvent());
    });
    exportConfigsButton->Tapped.Connect(this, [] {
        CopyToClipboard(TesterConfigs::Export());
        AutoDisappearMessage::Show("All values are copied.", 2);
    });
    importConfigsButton->Tapped.Connect(this, &ConfigsSetupPanel::Import);
}

// The search and the style may have been changed in the other list.
void ConfigsSetupPanel::Refresh() {
    searchInput->SetText(search.Get());
    styleToggle->SetOn(LocalSettings::useModernConfigsWindow.Get());
    const std::vector<RemoteKey> keys = RemoteConfigProvider::Get().Keys();
    int number = static_cast<int>(keys.size());
    rows.Show(std::vector(keys.rbegin(), keys.rend()),
              [&number](StartingSetupWindowItem& row, RemoteKey key) { row.Setup(key, number--); });
    defaultConfigsText->SetText(fmt::format("{} REMOTE VALUES", keys.size()));
    Filter(searchInput->GetText());
}

void ConfigsSetupPanel::Import() {
    const std::string text = ClipboardText();
    if (!TesterConfigs::IsExport(text)) return AutoDisappearMessage::ShowError("The clipboard contains no values.", 3);
    const auto paste = [panel = Ref(this), text] {
        if (const int unknown = TesterConfigs::Import(text); unknown > 0)
            AutoDisappearMessage::ShowError(fmt::format("{} unknown values were skipped.", unknown), 3);
        if (panel) panel->Refresh();
    };
    WindowsManager::OpenWindow<MessageWindow>({.title = "Paste all values?",
                                               .text = "They replace the values on this device.",
                                               .onConfirm = paste,
                                               .confirmText = "Paste",
                                               .closeText = "Cancel"},
                                              "cheats");
}

void ConfigsSetupPanel::Filter(const std::string& query) {
    search.Set(query);
    for (std::size_t i = 0; i < rows.Count(); ++i)
        rows[i].Root().SetActive(ToLower(rows[i].Name()).find(ToLower(query)) != std::string::npos);
}

}  // namespace Quenvel
