#include "platform/remote_values.h"

#include "engine/net/http.h"
#include "engine/storage/device_settings.h"
#include "engine/text/json.h"
#include "platform/cloud_server.h"

namespace Quenvel {

static constexpr std::string_view settingsKey = "RemoteValues";

Task<json::value> RemoteValues::Download() const {
    if (CloudServer* const server = CloudServer::Find()) {
        constexpr double timeout = 60;  // seconds; values that arrive after the start apply to the next one
        const CloudServer::Response response = co_await server->Ask("GET", "/config", nullptr, timeout);
        if (!response.body.contains("params")) throw std::runtime_error("the server gives no configuration");
        co_return response.Object("params");
    }
    const HttpResponse response = co_await Http::Get().Send({.url = address});
    constexpr int nothingSet = 404;
    if (!response.IsSuccess() && response.status != nothingSet) throw std::runtime_error(response.error);
    co_return response.IsSuccess() ? ParseJson(response.body) : json::object();
}

Task<> RemoteValues::Fetch() {
    const json::value downloaded = co_await Download();
    Values fetched;
    for (const auto& [name, value] : downloaded.as_object())
        if (!value.is_null()) fetched[name] = value.is_string() ? std::string(value.get_string()) : ToJson(value);
    DeviceSettings::Get().Set(settingsKey, ToJson(fetched));
}

std::optional<RemoteValues::Values> RemoteValues::LastFetched() try {
    return FromJson<std::optional<Values>>(DeviceSettings::Get().GetText(settingsKey));
} catch (const JsonError&) {
    return std::nullopt;  // the text is damaged
}

std::string RemoteValues::GetText(std::string_view name) const {
    if (const auto found = values.find(name); found != values.end()) return found->second;
    const auto plan = planned.find(name);
    return plan == planned.end() ? "" : plan->second();
}

}  // namespace Quenvel
