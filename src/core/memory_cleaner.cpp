#include "core/memory_cleaner.h"

#include <malloc.h>

#include "engine/render/renderer.h"

namespace Quenvel {

namespace {

constexpr std::size_t limit = 150 << 20;

std::size_t UsedBytes() {
    const struct mallinfo2 memory = mallinfo2();
    return memory.uordblks + memory.hblkhd;
}

}  // namespace

void MemoryCleaner::Start() {
    if (!routine.AreRunning()) routine.Run(Watch());
}

Task<> MemoryCleaner::Watch() {
    for (;;) {
        co_await Seconds(1);
        if (UsedBytes() <= limit) continue;
        if (Renderer* const renderer = Renderer::Find()) renderer->DropUnused(0);
        malloc_trim(0);
        co_await Seconds(10);
    }
}

}  // namespace Quenvel
