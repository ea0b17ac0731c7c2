#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/loop/jobs.h"
#include "engine/net/http.h"

namespace Quenvel {

// One request over the network. The game's thread gives it away and gets it back when `over` is set.
struct Http::Transfer {
    explicit Transfer(HttpRequest asked) : request(std::move(asked)) {}
    const HttpRequest request;  // its `progress` stays with who awaits
    HttpAnswer answer;
    std::atomic<double> share = 0;
    std::atomic<bool> cancelled = false;
    bool over = false;
};

// All requests over the network, on one thread of their own that begins with the first.
class Http::Transfers {
  public:
    ~Transfers();  // ends those under way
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
    std::atomic<void*> multi = nullptr;  // the library's handle for many exchanges at once
    std::thread thread;
};

}  // namespace Quenvel
