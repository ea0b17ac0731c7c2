#pragma once

#include <optional>

#include "engine/current.h"
#include "engine/net/http.h"

namespace Quenvel {

// Stand-ins for three servers: the support desk at local://support, the newsletter at local://newsletter, and its list
// of subscribers at local://contacts. They confirm each request, which then stays in the outbox.
class SupportDesk : public Current<SupportDesk> {
  public:
    SupportDesk();
    std::optional<HttpResponse> forced;  // the response to all requests in tests
};

}  // namespace Quenvel
