#pragma once

#include "ui/popups/pop_up_queue.h"

namespace Quenvel {

// Gives diamonds for the first and the last chapter of a book, each time they are read.
class RewardAfterChapterChecker : public IPopUp {
  public:
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

// Offers diamonds for watching an ad, except after a book's last chapter and a new player's first one.
class BonusRewardInBookChecker : public IPopUp {
  public:
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
