#pragma once

#include <algorithm>
#include <random>

#include "core/game.h"

namespace Quenvel {

// The game's chance. A test seeds it: Game::The<Random>().Seed(7).
class Random {
  public:
    Random() : engine(std::random_device()()) {}
    void Seed(unsigned seed) { engine.seed(seed); }

    // From 0 to below the count; 0 when there is nothing to choose from.
    static int Below(int count) { return count > 1 ? std::uniform_int_distribution(0, count - 1)(Engine()) : 0; }
    static double Between(double least, double most) { return std::uniform_real_distribution(least, most)(Engine()); }
    template <class List>
    static auto& Pick(List& list) {
        return list[static_cast<std::size_t>(Below(static_cast<int>(list.size())))];
    }
    template <class List>
    static void Shuffle(List& list) {
        std::ranges::shuffle(list, Engine());
    }

  private:
    static std::mt19937& Engine() { return Game::The<Random>().engine; }
    std::mt19937 engine;
};

}  // namespace Quenvel
