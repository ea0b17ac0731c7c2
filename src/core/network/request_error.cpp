#include "core/network/request_error.h"

#include "engine/text/json.h"

namespace Quenvel {

std::string WebExtensions::RequestError::ToString() const {
    return fmt::format("Request error code {}. {}. Status: {}", code, title, status);
}

bool WebExtensions::EndWithError(const HttpResponse& answer) { return !answer.IsSuccess() || answer.body.empty(); }

WebExtensions::RequestError WebExtensions::GetRequestError(const HttpResponse& answer) {
    if (answer.failure != HttpResponse::Failure::None)
        return {answer.status, Http::Get().IsReachable() ? -2 : -1, answer.error};
    if (answer.IsSuccess()) return {answer.status, -4, answer.error};
    try {
        const json::value error = ParseJson(answer.body);
        if (error.is_object()) return FromJson<RequestError>(error);
    } catch (const std::exception&) {  // probably an HTML page
    }
    return {answer.status, -3, answer.error};
}

}  // namespace Quenvel
