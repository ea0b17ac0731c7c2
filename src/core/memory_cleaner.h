#pragma once

#include "core/game.h"
#include "engine/loop/task.h"

namespace Quenvel {

// Frees pictures that aren't on the screen when the game uses too much memory.
class MemoryCleaner : public Singleton<MemoryCleaner> {
  public:
    void Start();

  private:
    static Task<> Watch();
    Tasks routine;
};

}  // namespace Quenvel
