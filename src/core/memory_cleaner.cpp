#include "core/memory_cleaner.h"

#include <numeric>

namespace Quenvel {

namespace {
constexpr std::size_t limit = 150 << 20;
}

void MemoryCleaner::Add(std::function<std::size_t()> usedBytes, std::function<void()> clean) {
    stores.push_back({std::move(usedBytes), std::move(clean)});
}

void MemoryCleaner::Start() {
    if (!routine.AreRunning()) routine.Run(Watch());
}

Task<> MemoryCleaner::Watch() {
    for (;;) {
        co_await Seconds(1);
        const std::size_t used = std::accumulate(stores.begin(), stores.end(), std::size_t{0},
                                                 [](std::size_t sum, const Store& s) { return sum + s.usedBytes(); });
        if (used <= limit) continue;
        for (const Store& store : stores) store.clean();
        co_await Seconds(10);
    }
}

}  // namespace Quenvel
