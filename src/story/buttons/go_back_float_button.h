#pragma once

#include <functional>

#include "story/buttons/floating_button.h"

namespace Quenvel {

// Takes the player back to a choice whose paid answer was missed.
class GoBackFloatButton : public FloatingButton {
  public:
    void AddOnClickListener(std::function<void()> action) { onClick = std::move(action); }

  private:
    void OnButtonClick() override;
    std::function<void()> onClick;
};

}  // namespace Quenvel
