#pragma once

#include <filesystem>

#include "engine/current.h"
#include "engine/loop/task.h"

namespace Quenvel {

// The store's own way to ask for a review, within the game. It decides itself whether to ask, and never says what came
// of it.
class StoreReview : public Current<StoreReview> {
  public:
    explicit StoreReview(std::filesystem::path sentTo) : outbox(std::move(sentTo)) {}
    Task<> Ask();  // throws when the store can't be asked

    bool isForcedToFail = false;

  private:
    const std::filesystem::path outbox;
};

}  // namespace Quenvel
