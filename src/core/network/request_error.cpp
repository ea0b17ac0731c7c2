#include "core/network/request_error.h"

#include "engine/text/json.h"

namespace Quenvel {

std::string WebExtensions::RequestError::ToString() const {
    return fmt::format("Request error code {}. {}. Status: {}", code, title, status);
}

bool WebExtensions::EndWithError(const HttpResponse& response) {
    return !response.IsSuccess() || response.body.empty();
}

WebExtensions::RequestError WebExtensions::GetRequestError(const HttpResponse& response) {
    if (response.failure != HttpResponse::Failure::None)
        return {response.status, Http::Get().IsReachable() ? -2 : -1, response.error};
    if (response.IsSuccess()) return {response.status, -4, response.error};
    try {
        const json::value error = ParseJson(response.body);
        if (error.is_object()) return FromJson<RequestError>(error);
    } catch (const std::exception&) {  // probably an HTML page
    }
    return {response.status, -3, response.error};
}

}  // namespace Quenvel
