#pragma once

#include "ui/popups/pop_up_queue.h"

namespace Quenvel {

// Diamonds for reading the first and the last chapter of a book, each time.
class RewardAfterChapterChecker : public IPopUp {
  public:
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

// After the other chapters: some diamonds for an advertisement.
class BonusRewardInBookChecker : public IPopUp {
  public:
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
