#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/loop/jobs.h"
#include "engine/net/http.h"

namespace Quenvel {

// Returns true for headers with credentials, which are neither logged nor sent to another host.
bool IsSecretHeader(std::string_view name);

// One network request. The network thread owns it until the game thread has set `over`.
struct Http::Transfer {
    explicit Transfer(HttpRequest asked) : request(std::move(asked)) {}
    const HttpRequest request;  // without `progress`, which only the game thread uses
    HttpResponse response;
    std::atomic<double> share = 0;          // the received part; 0 if the length is unknown
    std::atomic<std::int64_t> arrived = 0;  // bytes
    std::atomic<bool> cancelled = false;
    bool over = false;
};

// Runs all network requests on a separate thread, which starts with the first request.
class Http::Transfers {
  public:
    ~Transfers();  // cancels the requests in flight
    void Start(std::shared_ptr<Transfer> transfer);
    void Cancel(Transfer& transfer);

  private:
    struct Exchange;
    void Work();
    void Wake();
    void Finish(const std::shared_ptr<Transfer>& transfer);

    FrameLoop& loop = FrameLoop::Get();
    Jobs& jobs = Jobs::Get();
    std::mutex lock;
    std::vector<std::shared_ptr<Transfer>> added;
    std::atomic<bool> closing = false;
    std::atomic<void*> multi = nullptr;  // curl's handle for simultaneous requests
    std::thread thread;
};

}  // namespace Quenvel
