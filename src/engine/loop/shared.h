#pragma once

#include <map>
#include <variant>

#include "engine/loop/task.h"

namespace Quenvel {

// Shares work in flight: callers that ask for the same key wait for one result, and each of them gets the value or the
// exception. The work is cancelled when nobody waits for it any more. Finished work is not cached: the next call starts
// it again.
//     Shared<std::string, PicturePtr> portraits;
//     Task<PicturePtr> coming = portraits.Join(id, [this, id] { return Fetch(id); });
template <class Key, class T>
class Shared {
  public:
    Shared() = default;
    Shared(const Shared&) = delete;
    Shared& operator=(const Shared&) = delete;
    ~Shared() { End(); }

    template <class Begin>
    Task<T> Join(const Key& key, Begin&& begin) {
        std::erase_if(loads, [](const auto& one) { return one.second.expired(); });
        std::shared_ptr<Load> load = Find(key);
        if (!load) {
            loads[key] = load = std::make_shared<Load>();
            load->task = begin();
        }
        return ResultOf(std::move(load));
    }
    bool IsInFlight(const auto& key) const { return Find(key) != nullptr; }

    // Keeps the work running even if nobody waits for it any more.
    void Keep(const Key& key) {
        if (std::shared_ptr<Load> load = Find(key)) kept.Run(WaitForEnd(std::move(load)));
    }
    // Cancels all the work. Callers that still wait get a default-constructed value.
    void End() {
        for (const auto& [key, one] : std::exchange(loads, {}))
            if (const std::shared_ptr<Load> load = one.lock(); load && !load->IsOver()) {
                load->value.emplace();
                load->task.reset();
            }
    }

  private:
    struct Load {  // owned by the callers that wait for it
        std::optional<Task<T>> task;
        std::optional<T> value;
        std::exception_ptr failure;

        bool IsOver() const { return value || failure || (task && task->IsDone()); }
    };

    std::shared_ptr<Load> Find(const auto& key) const {
        const auto found = loads.find(key);
        std::shared_ptr<Load> load = found == loads.end() ? nullptr : found->second.lock();
        return load && !load->IsOver() ? load : nullptr;
    }
    static Task<> WaitForEnd(std::shared_ptr<Load> load) {
        co_await Until([&load] { return load->IsOver(); });
    }
    static Task<T> ResultOf(std::shared_ptr<Load> load) {
        co_await Until([&load] { return load->IsOver(); });
        if (!load->value && !load->failure) try {
                load->value = load->task->Take();
            } catch (...) {
                load->failure = std::current_exception();
            }
        if (load->failure) std::rethrow_exception(load->failure);
        co_return *load->value;
    }

    std::map<Key, std::weak_ptr<Load>, std::less<>> loads;
    Tasks kept;
};

// The same for a single piece of work, which needs no key.
template <class T>
using SharedWork = Shared<std::monostate, T>;

}  // namespace Quenvel
