#include "userdata/sections/purchasing_data.h"

#include "core/events/events_manager.h"
#include "userdata/events.h"

namespace Quenvel {

void PurchasingData::SetMadePurchase(bool made, const std::string& windowName) {
    if (made && !madePurchase) firstPurchaseWindowName.Set(windowName);
    madePurchase.Set(made);
}

void PurchasingData::RegisterPurchase(float value) {
    if (value > maxPurchaseValue) {
        maxPurchaseValue.Set(value);
        EventsManager::Get().Publish(LargestPurchaseEvent{value});
    }
    if (isTopUpLiveopsRunning && isTopUpLiveopsRunning()) totalPurchasesSumTopupLiveops.Add(value);
    totalPurchasesSum.Add(value);
    madePurchaseTotalCount.Add(1);
}

}  // namespace Quenvel
