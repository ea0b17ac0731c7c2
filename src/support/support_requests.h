#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/loop/task.h"
#include "engine/net/http.h"
#include "engine/text/json.h"

namespace Quenvel {

struct SupportRequest {
    std::string email;
    std::string message;
};

// Sends players' messages to the support team. Their content is never logged.
//     const bool hasArrived = co_await SupportRequests::Send({email, message});
class SupportRequests {
  public:
    static Task<bool> Send(SupportRequest request);  // returns false if it wasn't delivered, whatever the reason
    static bool LooksLikeEmail(std::string_view email);

    // The data that is sent along with a request, for the player to see first: pairs of a label's text key and a value.
    static std::vector<std::pair<std::string, std::string>> SentAlong();

    // True while there is no server to receive requests.
    static bool StaysOnDevice() { return StaysOnDevice(Address()); }
    static bool StaysOnDevice(std::string_view address) { return address.starts_with("local://"); }
    // Whether a player's text may be sent to this address.
    static bool IsAllowed(std::string_view address) {
        return address.starts_with("https://") || StaysOnDevice(address);
    }

    // Sends a POST request with a player's text. Fails unless the address is `https` or local. If the same text is
    // already in flight, it isn't sent again: both callers get the same response. If the request fails and `failure`
    // isn't empty, analytics receive it and the error message with the request's duration.
    static Task<HttpResponse> Post(std::string address, json::value body, HttpHeaders headers = {},
                                   std::string failure = "");

  private:
    static std::string Address();
    static Task<bool> SendToDesk(SupportRequest request);
    static Task<bool> SendByMail(SupportRequest request);
};

}  // namespace Quenvel
