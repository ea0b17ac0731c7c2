#include "platform/support_desk.h"

namespace Quenvel {

SupportDesk::SupportDesk() {
    const auto answer = [this](const char* body) {
        return [this, body](const HttpRequest&) { return forced.value_or(HttpResponse{.status = 200, .body = body}); };
    };
    Http::Get().AddLocalHost("support", answer(R"({"success": true})"));
    Http::Get().AddLocalHost("newsletter", answer("subscribed"));
    Http::Get().AddLocalHost("contacts", answer("1"));
}

}  // namespace Quenvel
