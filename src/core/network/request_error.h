#pragma once

#include <boost/describe.hpp>
#include <cstdint>
#include <string>

#include "engine/net/http.h"

namespace Quenvel::WebExtensions {

// Why a request failed: the server's own description if it sent one.
struct RequestError {
    std::int64_t code = 0;
    std::int64_t status = 0;  // from the server, or: -1 no network, -2 no response, -3 other HTTP error, -4 no error
    std::string title;
    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(RequestError, (), (code, status, title))

// True also if the response is empty.
bool EndWithError(const HttpResponse& response);
RequestError GetRequestError(const HttpResponse& response);

}  // namespace Quenvel::WebExtensions
