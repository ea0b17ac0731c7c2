#pragma once

#include "ui/popups/pop_up_queue.h"

namespace Quenvel {

// Gives diamonds every few days to players who came to the game with a book that they had started on the web.
class WebIntegrationFeatureRewardChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
