#pragma once

#include <algorithm>
#include <random>

#include "core/game.h"

namespace Quenvel {

// The game's random numbers. For tests, set the seed: Random::Get().Seed(7).
class Random : public Singleton<Random> {
  public:
    Random() : engine(std::random_device()()) {}
    void Seed(unsigned seed) { engine.seed(seed); }

    // Returns a number from 0 to count - 1, or 0 if the count is 0.
    static int Below(int count) { return count > 1 ? std::uniform_int_distribution(0, count - 1)(Engine()) : 0; }
    static double Between(double min, double max) { return std::uniform_real_distribution(min, max)(Engine()); }
    template <class List>
    static auto& Pick(List& list) {
        return list[static_cast<std::size_t>(Below(static_cast<int>(list.size())))];
    }
    template <class List>
    static void Shuffle(List& list) {
        std::ranges::shuffle(list, Engine());
    }

  private:
    static std::mt19937& Engine() { return Get().engine; }
    std::mt19937 engine;
};

}  // namespace Quenvel
