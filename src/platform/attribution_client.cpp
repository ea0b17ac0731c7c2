#include "platform/attribution_client.h"

#include "engine/loop/frame_loop.h"
#include "engine/net/http.h"
#include "engine/net/json_lines.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "platform/random_id.h"

namespace Quenvel {

std::string AttributionClient::Id() { return PersistentId("attribution_id"); }

void AttributionClient::AddServer(std::filesystem::path file) {
    Http::Get().AddLocalHost("push_api", [file = std::move(file)](const HttpRequest&) {
        return HttpResponse{.status = 200, .body = ReadFile(file).value_or("[]")};
    });
}

void AttributionClient::LogEvent(std::string_view name, const json::object& parameters) {
    json::object texts;
    for (const auto& [key, value] : parameters) {
        if (value.is_null())
            texts[key] = "";
        else
            texts[key] = value.is_string() ? value : json::value(ToJson(value));
    }
    AppendJsonLine(outbox, {{"time", FrameLoop::Get().Now().ToText()},
                            {"event", name},
                            {"installation", Id()},
                            {"user", userId},
                            {"parameters", std::move(texts)}});
}

Task<json::object> AttributionClient::GetConversionData() {
    const HttpResponse response = co_await Http::Get().Send({.url = address});
    constexpr int unknown = 404;
    if (response.status == unknown) co_return json::object();
    if (!response.IsSuccess()) throw std::runtime_error(response.error);
    co_return ParseJson(response.body).as_object();
}

}  // namespace Quenvel
