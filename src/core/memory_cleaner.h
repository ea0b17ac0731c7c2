#pragma once

#include <cstddef>
#include <functional>
#include <vector>

#include "engine/loop/task.h"

namespace Quenvel {

// Frees what can be made again when there is too much of it.
//     Game::The<MemoryCleaner>().Add([] { return lua.UsedBytes(); }, [] { lua.Collect(); });
class MemoryCleaner {
  public:
    void Add(std::function<std::size_t()> usedBytes, std::function<void()> clean);
    void Start();

  private:
    Task<> Watch();

    struct Store {
        std::function<std::size_t()> usedBytes;
        std::function<void()> clean;
    };
    std::vector<Store> stores;
    Tasks routine;
};

}  // namespace Quenvel
