#pragma once

#include <functional>

#include "story/buttons/floating_button.h"

namespace Quenvel {

// Leads back to a paid answer that was passed by.
class GoBackFloatButton : public FloatingButton {
  public:
    void AddOnClickListener(std::function<void()> action) { parameters = std::move(action); }

  private:
    void OnButtonClick() override;
    std::function<void()> parameters;
};

}  // namespace Quenvel
