#pragma once

#include "ui/popups/pop_up_queue.h"

namespace Quenvel {

// Diamonds every few days for players who came with a book that they had begun on the web.
class WebIntegrationFeatureRewardChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

}  // namespace Quenvel
