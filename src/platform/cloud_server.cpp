#include "platform/cloud_server.h"

#include "engine/net/http.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "platform/random_id.h"

namespace Quenvel {

namespace {

// Returns nullopt if the text isn't a JSON object.
std::optional<json::object> ReadObject(const std::string& text) try {
    const json::value read = ParseJson(text);
    return read.is_object() ? std::optional(read.get_object()) : std::nullopt;
} catch (const JsonError&) {
    return std::nullopt;
}

}  // namespace

std::string CloudServer::Response::Text(std::string_view name) const {
    const json::value* const found = body.if_contains(name);
    return found && found->is_string() ? std::string(found->get_string()) : "";
}

std::int64_t CloudServer::Response::Number(std::string_view name) const {
    const json::value* const found = body.if_contains(name);
    boost::system::error_code error;
    const auto number = found ? found->to_number<std::int64_t>(error) : 0;
    return error ? 0 : number;
}

json::object CloudServer::Response::Object(std::string_view name) const {
    const json::value* const found = body.if_contains(name);
    return found && found->is_object() ? found->get_object() : json::object();
}

CloudServer::CloudServer(std::string serverAddress, std::filesystem::path sessionFile)
    : address(std::move(serverAddress)), file(std::move(sessionFile)) {
    try {
        const Response stored{.body = ReadObject(ReadFile(file).value_or("")).value_or(json::object())};
        session = {stored.Text("userId"), stored.Text("token")};
    } catch (const std::exception& error) {
        spdlog::error("The session can't be read: {}", error.what());
    }
}

void CloudServer::SetSession(Session next) {
    session = std::move(next);
    try {
        WriteFile(file, json::serialize(json::object{{"userId", session.userId}, {"token", session.token}}));
    } catch (const std::exception& error) {
        spdlog::error("The session is not saved, and ends with the game: {}", error.what());
    }
}

void CloudServer::SignOut() {
    if (!session.userId.empty()) SetSession({});
}

Task<CloudServer::Response> CloudServer::Ask(std::string method, std::string path, json::value body, double timeout) {
    HttpRequest request{.url = address + path, .method = std::move(method), .timeout = timeout};
    request.headers = {{"X-Parse-Application-Id", "quenvel"}, {"X-Parse-Installation-Id", InstallationId()}};
    const std::string token = session.token;
    if (!token.empty()) request.headers.emplace_back("X-Parse-Session-Token", token);
    if (!body.is_null()) {
        request.headers.emplace_back("Content-Type", "application/json");
        request.body = json::serialize(body);
        constexpr double slowUpload = 20'000;  // bytes per second
        request.timeout += static_cast<double>(request.body.size()) / slowUpload;
    }
    const HttpResponse received = co_await Http::Get().Send(std::move(request));

    const std::optional<json::object> content = ReadObject(received.body);
    Response response{.body = content.value_or(json::object())};
    if (!received.IsSuccess()) response.code = static_cast<int>(response.Number("code"));
    constexpr int tooManyRequests = 429;  // perhaps from other players with the same address
    const bool isFailure = !received.IsSuccess() && (response.code == 0 || received.status == tooManyRequests);
    if (!content || isFailure) response.code = noResponse;
    if (response.code == noSession && session.token == token) SignOut();
    const Response result{.body = response.body.contains("result") ? response.Object("result") : response.body};
    if (const std::string next = result.Text("sessionToken"); response.IsSuccess() && !next.empty())
        SetSession({result.body.contains("objectId") ? result.Text("objectId") : session.userId, next});
    co_return response;
}

}  // namespace Quenvel
