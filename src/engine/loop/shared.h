#pragma once

#include <map>
#include <variant>

#include "engine/loop/task.h"

namespace Quenvel {

// Work that several callers may want at once, by key: a call for work already under way joins it. It goes on as long as
// anybody waits, whoever asked first, and gives each its value or its exception. A call after its end begins anew.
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
    bool IsUnderWay(const auto& key) const { return Find(key) != nullptr; }

    // Lets the work under way come to its end though nobody else waits.
    void Keep(const Key& key) {
        if (std::shared_ptr<Load> load = Find(key)) kept.Run(EndOf(std::move(load)));
    }
    // Whoever still waits gets an empty value.
    void End() {
        for (const auto& [key, one] : std::exchange(loads, {}))
            if (const std::shared_ptr<Load> load = one.lock(); load && !load->IsOver()) {
                load->value.emplace();
                load->task.reset();
            }
    }

  private:
    struct Load {  // lives as long as somebody waits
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
    static Task<> EndOf(std::shared_ptr<Load> load) {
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

// The same for work of which there is only one.
template <class T>
using SharedWork = Shared<std::monostate, T>;

}  // namespace Quenvel
