#pragma once

#include "engine/loop/task.h"

namespace Quenvel {

// Frees what can be made again when the game holds too much memory: pictures that nobody sees.
class MemoryCleaner {
  public:
    void Start();

  private:
    static Task<> Watch();
    Tasks routine;
};

}  // namespace Quenvel
