#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/loop/task.h"
#include "engine/net/http.h"
#include "engine/text/json.h"

namespace Quenvel {

struct Letter {
    std::string email;
    std::string message;
};

// Takes what players write to the people behind the game. Nothing of it stands in a log.
//     const bool hasArrived = co_await Letters::Send({email, message});
class Letters {
  public:
    static Task<bool> Send(Letter letter);  // false when it didn't get through in any way
    static bool LooksLikeAddress(std::string_view email);

    // What goes along with a letter, by the keys of its labels: the writer sees it before.
    static std::vector<std::pair<std::string, std::string>> SentAlong();

    // Nobody reads at the other end yet.
    static bool StayOnDevice() { return StayOnDevice(Address()); }
    static bool StayOnDevice(std::string_view address) { return address.starts_with("local://"); }

    // The post below all that players write. It goes only where nobody listens in.
    static Task<HttpAnswer> Post(std::string address, json::value body, HttpHeaders headers = {});

  private:
    static std::string Address();
    static Task<bool> SendToDesk(Letter letter);
    static Task<bool> SendByMail(Letter letter);
};

}  // namespace Quenvel
