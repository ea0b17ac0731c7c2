#include "platform/support_desk.h"

namespace Quenvel {

SupportDesk::SupportDesk() {
    const auto respondWith = [this](const char* body) {
        return [this, body](const HttpRequest&) { return forced.value_or(HttpResponse{.status = 200, .body = body}); };
    };
    Http::Get().AddLocalHost("support", respondWith(R"({"success": true})"));
    Http::Get().AddLocalHost("newsletter", respondWith(R"({"state": "subscribed"})"));
    Http::Get().AddLocalHost("contacts", respondWith("1"));
}

}  // namespace Quenvel
