#include "userdata/local_settings.h"

#include "core/scenes/scenes_service.h"
#include "engine/storage/device_settings.h"
#include "engine/text/strings.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

template <class T>
T LocalSetting<T>::Get() const {
    const DeviceSettings& device = DeviceSettings::Get();
    if constexpr (std::same_as<T, std::string>) {
        return device.GetText(key, defaultValue);
    } else if constexpr (std::same_as<T, DateTime>) {
        const auto ticks = ParseInt<std::int64_t>(device.GetText(key));
        return ticks ? DateTime::FromTicks(*ticks) : defaultValue;
    } else if constexpr (std::same_as<T, bool>) {
        const std::string text = device.GetText(key);
        if (EqualsIgnoringCase(text, "true")) return true;
        if (EqualsIgnoringCase(text, "false")) return false;
        return device.GetInt(key, defaultValue) != 0;  // stored by an earlier version
    } else if constexpr (std::same_as<T, double>) {
        const std::optional<double> number = ParseDouble(device.GetText(key));
        return number ? *number : device.GetDouble(key, defaultValue);  // stored by an earlier version
    } else {
        return device.GetInt(key, defaultValue);
    }
}

template <class T>
void LocalSetting<T>::Set(const T& value) const {
    if constexpr (std::same_as<T, DateTime>)
        DeviceSettings::Get().Set(key, std::to_string(value.SinceYearOne().count()));
    else if constexpr (std::same_as<T, bool>)
        DeviceSettings::Get().Set(key, value ? "True" : "False");
    else if constexpr (std::same_as<T, double>)
        DeviceSettings::Get().Set(key, fmt::to_string(value));
    else
        DeviceSettings::Get().Set(key, value);
}

template struct LocalSetting<bool>;
template struct LocalSetting<int>;
template struct LocalSetting<double>;
template struct LocalSetting<std::string>;
template struct LocalSetting<DateTime>;

namespace LocalSettings {

namespace {

std::string FromServerOr(Stored<std::string> AttributionFromPushApiUserData::*fromServer, const std::string& fallback) {
    if (UserData* const data = UserData::Find()) {
        const AttributionFromPushApiUserData& attribution = data->retentionData.attributionFromPushApiData;
        if (attribution.dataFromPushApiReceived && !(attribution.*fromServer)->empty()) return attribution.*fromServer;
    }
    return fallback;
}

}  // namespace

std::string CampaignName() {
    return FromServerOr(&AttributionFromPushApiUserData::campaignNameFromPushApi, ThisRun().campaignName);
}
std::string CreativeId() {
    return FromServerOr(&AttributionFromPushApiUserData::creativeIdFromPushApi, ThisRun().creativeId);
}
std::string MediaSource() {
    return FromServerOr(&AttributionFromPushApiUserData::mediaSourceFromPushApi, ThisRun().mediaSource);
}

Task<bool> WaitForCreativeId(double seconds) {
    const double end = FrameLoop::Get().RealTime() + seconds;
    const auto isKnown = [] { return !ThisRun().isAttributionInFlight || !CreativeId().empty(); };
    co_await Until([&] { return isKnown() || FrameLoop::Get().RealTime() >= end; });
    co_return isKnown();
}

int RequestTimeout() { return ThisRun().loadBooksBundleFailed && ScenesService::IsOnboardingSceneActive() ? 600 : 120; }

void MakePaidAnswer(float x, float y) {
    if (UserData::Get().commonData.madePaidAnswer.Set(true)) ThisRun().MadePaidAnswerChanged.Raise(x, y);
}

}  // namespace LocalSettings

}  // namespace Quenvel
