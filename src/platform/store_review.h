#pragma once

#include <filesystem>

#include "engine/current.h"
#include "engine/loop/task.h"

namespace Quenvel {

// The store's own review dialog, which it shows within the game. The store decides whether to show it, and never
// reports the result.
class StoreReview : public Current<StoreReview> {
  public:
    explicit StoreReview(std::filesystem::path path) : outbox(std::move(path)) {}
    Task<> Ask();  // throws if the request fails

    bool isForcedToFail = false;

  private:
    const std::filesystem::path outbox;
};

}  // namespace Quenvel
