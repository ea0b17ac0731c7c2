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
    std::string url;  // http, https, file (a folder that acts as a server) or local (a handler in this program)
    std::string method = "GET";
    // With credentials in a header other than `Authorization` or `Cookie`, redirects aren't followed.
    HttpHeaders headers;
    std::string body;
    double timeout = 30;  // real seconds for the whole request; 0: no timeout
    // Called when data arrives, with the received part of the response, 0 to 1. If the server doesn't send the length,
    // the part is 0 until the end.
    std::function<void(double)> progress;

    std::string_view Path() const;  // the path of the URL, such as "/part/part", not decoded
};

struct HttpResponse {
    enum class Failure { None, Address, Resolve, Connect, Timeout, Interrupted, TooLarge };

    int status = 0;  // 0 if there was no response; then `failure` and `error` give the reason
    HttpHeaders headers;
    std::string body;
    Failure failure = Failure::None;
    std::string error;  // also set if the status isn't a success

    bool IsSuccess() const { return failure == Failure::None && status >= 200 && status < 300; }
    std::string_view Header(std::string_view name) const;  // case-insensitive; empty if missing
};

// Sends requests to servers, folders and handlers in this program. Destroying the task cancels the request. A request
// never throws: the response contains the error.
//     const HttpResponse response = co_await Http::Get().Send({.url = address});
// Uses the frame loop and the jobs, so it must be destroyed before them.
class Http : public Current<Http> {
  public:
    Http();
    ~Http();

    Task<HttpResponse> Send(HttpRequest request);

    // The handler answers requests to local://name/… on the game thread. Each request is written to the outbox.
    using Handler = std::function<HttpResponse(const HttpRequest&)>;
    void AddLocalHost(std::string name, Handler handler) { localHosts[std::move(name)] = std::move(handler); }
    // The outbox has one file per local host, with one line of JSON per request. It omits the query and the values of
    // secret headers.
    void SetOutbox(std::filesystem::path folder) { outbox = std::move(folder); }

    // Whether the device has a network. Always true if all servers that the game needs are on this device.
    bool IsReachable() const { return reachable && hasNetwork; }
    // Names a server that the game needs. Unless it is on this device, `IsReachable` follows the device's network from
    // now on.
    void AddServer(std::string_view url);
    // For tests. If false, the device has no network, and every request fails immediately.
    void SetReachable(bool isReachable) { reachable = isReachable; }

  private:
    class Transfers;
    struct Transfer;
    Task<HttpResponse> SendOverNetwork(HttpRequest request, std::function<void(double)> progress);
    HttpResponse SendToLocalHost(const HttpRequest& request);
    Task<> WatchNetwork();

    std::shared_ptr<Transfers> transfers;
    std::map<std::string, Handler, std::less<>> localHosts;
    std::filesystem::path outbox;
    bool reachable = true;
    bool hasNetwork = true;
    Task<> watching;
};

}  // namespace Quenvel
