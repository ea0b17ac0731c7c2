#pragma once

#include <boost/describe.hpp>
#include <cstdint>
#include <string>

#include "engine/net/http.h"

namespace Quenvel::WebExtensions {

// Why a request failed, in the server's own words when it has some.
struct RequestError {
    std::int64_t code = 0;
    std::int64_t status = 0;  // the server's, or: -1 no network, -2 no answer, -3 refused, -4 no failure
    std::string title;
    std::string ToString() const;
};
BOOST_DESCRIBE_STRUCT(RequestError, (), (code, status, title))

// Also when nothing came back.
bool EndWithError(const HttpAnswer& answer);
RequestError GetRequestError(const HttpAnswer& answer);

}  // namespace Quenvel::WebExtensions
