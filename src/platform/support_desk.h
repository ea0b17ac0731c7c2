#pragma once

#include <optional>

#include "engine/current.h"
#include "engine/net/http.h"

namespace Quenvel {

// The people who read letters and reports, at local://support, and those who send the newsletter, at
// local://newsletter, with their list of readers at local://contacts. Nobody is there yet: each answers that it has
// come, and it stays in the outbox.
class SupportDesk : public Current<SupportDesk> {
  public:
    SupportDesk();
    std::optional<HttpAnswer> forced;  // so that a test can have them fail
};

}  // namespace Quenvel
