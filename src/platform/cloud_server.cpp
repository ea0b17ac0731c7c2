#include "platform/cloud_server.h"

#include "engine/net/http.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "platform/random_id.h"

namespace Quenvel {

namespace {

json::object ReadObject(const std::string& text) try {
    const json::value read = ParseJson(text);
    return read.is_object() ? read.get_object() : json::object();
} catch (const JsonError&) {
    return {};
}

}  // namespace

std::string CloudServer::Reply::Text(std::string_view name) const {
    const json::value* const found = body.if_contains(name);
    return found && found->is_string() ? std::string(found->get_string()) : "";
}

std::int64_t CloudServer::Reply::Number(std::string_view name) const {
    const json::value* const found = body.if_contains(name);
    boost::system::error_code error;
    const auto number = found ? found->to_number<std::int64_t>(error) : 0;
    return error ? 0 : number;
}

json::object CloudServer::Reply::Object(std::string_view name) const {
    const json::value* const found = body.if_contains(name);
    return found && found->is_object() ? found->get_object() : json::object();
}

CloudServer::CloudServer(std::string serverAddress, std::filesystem::path sessionFile)
    : address(std::move(serverAddress)), file(std::move(sessionFile)) {
    const Reply stored{.body = ReadObject(ReadFile(file).value_or(""))};
    session = {stored.Text("userId"), stored.Text("token")};
}

void CloudServer::SetSession(Session next) {
    session = std::move(next);
    WriteFile(file, json::serialize(json::object{{"userId", session.userId}, {"token", session.token}}));
}

void CloudServer::SignOut() {
    if (!session.userId.empty()) SetSession({});
}

Task<CloudServer::Reply> CloudServer::Ask(std::string method, std::string path, json::value body, double timeout) {
    HttpRequest request{.url = address + path, .method = std::move(method), .timeout = timeout};
    request.headers = {{"X-Parse-Application-Id", "quenvel"}, {"X-Parse-Installation-Id", InstallationId()}};
    const std::string token = session.token;
    if (!token.empty()) request.headers.emplace_back("X-Parse-Session-Token", token);
    if (!body.is_null()) {
        request.headers.emplace_back("Content-Type", "application/json");
        request.body = json::serialize(body);
    }
    const HttpResponse answer = co_await Http::Get().Send(std::move(request));

    Reply reply{.body = ReadObject(answer.body)};
    if (!answer.IsSuccess()) reply.code = static_cast<int>(reply.Number("code"));
    constexpr int tooManyRequests = 429;  // maybe of others, whose address is the same
    if (!answer.IsSuccess() && (reply.code == 0 || answer.status == tooManyRequests)) reply.code = noAnswer;
    if (reply.code == noSession && session.token == token) SignOut();
    const Reply result{.body = reply.body.contains("result") ? reply.Object("result") : reply.body};
    if (const std::string next = result.Text("sessionToken"); reply.IsSuccess() && !next.empty())
        SetSession({result.body.contains("objectId") ? result.Text("objectId") : session.userId, next});
    co_return reply;
}

}  // namespace Quenvel
