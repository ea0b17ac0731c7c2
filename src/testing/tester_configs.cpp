#include "testing/tester_configs.h"

#include "core/config/remote_config_provider.h"
#include "engine/storage/device_settings.h"
#include "userdata/local_settings.h"

namespace Quenvel {

namespace {

constexpr std::string_view idPrefix = "Quenvel.";
const LocalSetting<int> areEnabled{"ConfigsCachingEnabled", 1};  // 1 or 0

std::string StorageKey(std::string_view name) { return fmt::format("StartingSetupWindow_configsDataCaching{}", name); }

struct ExportedValue {
    std::string Id;
    std::string Value;
    bool IsNew = false;
};
BOOST_DESCRIBE_STRUCT(ExportedValue, (), (Id, Value, IsNew))
struct ExportConfigData {
    std::optional<std::vector<ExportedValue>> DefaultConfigs;
};
BOOST_DESCRIBE_STRUCT(ExportConfigData, (), (DefaultConfigs))

std::optional<std::vector<ExportedValue>> Read(std::string_view text) {
    try {
        return FromJson<ExportConfigData>(text).DefaultConfigs;
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

}  // namespace

bool TesterConfigs::AreEnabled() { return LocalSettings::ThisRun().isTester && areEnabled.Get(); }
void TesterConfigs::SetEnabled(bool on) { areEnabled.Set(on); }

void TesterConfigs::SetOverride(RemoteKey key, const std::string& value) {
    RemoteConfigProvider::Get().Override(key, value);
    DeviceSettings::Get().Set(StorageKey(key.name), value);
}

std::string TesterConfigs::ValueOf(std::string_view name) {
    return AreEnabled() ? DeviceSettings::Get().GetText(StorageKey(name)) : "";
}

std::string TesterConfigs::Export() {
    RemoteConfigProvider& provider = RemoteConfigProvider::Get();
    ExportConfigData all{.DefaultConfigs = std::vector<ExportedValue>()};
    for (const RemoteKey key : provider.Keys())
        all.DefaultConfigs->push_back({.Id = fmt::format("{}{}", idPrefix, key.name), .Value = provider.TextOf(key)});
    return ToJson(all);
}

bool TesterConfigs::IsExport(std::string_view text) { return Read(text).has_value(); }

int TesterConfigs::Import(std::string_view text) {
    const std::vector<RemoteKey> keys = RemoteConfigProvider::Get().Keys();
    int unknown = 0;
    for (const ExportedValue& entry : Read(text).value_or(std::vector<ExportedValue>())) {
        const auto key = std::ranges::find_if(
            keys, [&](RemoteKey known) { return entry.Id == fmt::format("{}{}", idPrefix, known.name); });
        if (key == keys.end())
            ++unknown;
        else
            SetOverride(*key, entry.Value);
    }
    return unknown;
}

}  // namespace Quenvel
