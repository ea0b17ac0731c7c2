#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/current.h"
#include "engine/loop/task.h"

namespace Quenvel {

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
    std::string url;  // http, https, file (a folder as server) or local (a handler in this program)
    std::string method = "GET";
    HttpHeaders headers;
    std::string body;
    double timeout = 30;                   // real seconds for the whole exchange; 0: as long as it takes
    std::function<void(double)> progress;  // the share of the answer that has arrived, 0 to 1

    std::string_view Path() const;  // "/part/part", between host and query, as it stands in the address
};

struct HttpAnswer {
    enum class Failure { None, Address, Resolve, Connect, TimeOut, Interrupted };

    int status = 0;  // 0: no answer came, and `failure` and `error` say why
    HttpHeaders headers;
    std::string body;
    Failure failure = Failure::None;
    std::string error;  // also for a status that is no success

    bool IsGood() const { return failure == Failure::None && status >= 200 && status < 300; }
    std::string_view Header(std::string_view name) const;  // any letter case; empty when absent
};

// Requests to servers, folders and handlers in this program. A request ends with the task that awaits it, and never
// throws: what went wrong stands in the answer.
//     HttpRequest request{.url = address};
//     const HttpAnswer answer = co_await Http::Get().Send(std::move(request));
// Needs the frame loop and the jobs, and goes before them.
class Http : public Current<Http> {
  public:
    Http();
    ~Http();

    Task<HttpAnswer> Send(HttpRequest request);

    // Answers requests to local://name/… on the game's thread. What they received is written to the outbox.
    using Handler = std::function<HttpAnswer(const HttpRequest&)>;
    void AddLocalHost(std::string name, Handler handler) { localHosts[std::move(name)] = std::move(handler); }
    // One file for each local host, one line of JSON for each request. Secret headers and the query are left out.
    void SetOutbox(std::filesystem::path folder) { outbox = std::move(folder); }

    // Whether the device has a network. Without one every request fails at once.
    bool IsReachable() const { return reachable; }
    void SetReachable(bool isReachable) { reachable = isReachable; }

  private:
    class Transfers;
    struct Transfer;
    Task<HttpAnswer> SendOverNetwork(HttpRequest request, std::function<void(double)> progress);
    HttpAnswer AskLocalHost(const HttpRequest& request);

    std::shared_ptr<Transfers> transfers;
    std::map<std::string, Handler, std::less<>> localHosts;
    std::filesystem::path outbox;
    bool reachable = true;
};

}  // namespace Quenvel
