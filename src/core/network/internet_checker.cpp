#include "core/network/internet_checker.h"

#include "core/game_config.h"
#include "engine/net/http.h"

namespace Quenvel {

Task<> InternetChecker::Check() {
    bool wasOnline = false;
    for (;;) {
        HttpRequest request{.url = Config<EndpointsConfig>().onlineCheck};
        bool isOnline = Http::Get().IsReachable();
        if (!request.url.empty()) {
            const HttpResponse response = co_await Http::Get().Send(std::move(request));
            isOnline = response.status == 204;
        }
        if (isOnline != wasOnline) StatusChanged.Raise(wasOnline = isOnline);
        co_await Seconds(checkPeriod);
    }
}

}  // namespace Quenvel
