#include "economy/shop/error_purchase_window.h"

#include "analytics/analytics_sender.h"
#include "ui/localization/localization.h"

namespace Quenvel {

namespace {

struct MessageKeys {
    const char* title;
    const char* message;
};
// A purchase that may still be paid isn't called failed, or the player might buy it again and pay twice.
MessageKeys MessageFor(std::string_view reason) {
    if (reason == "PurchasingUnavailable" || reason == "ProductUnavailable")
        return {"TXT_PURCHASE_FAILED", "TXT_STORE_UNAVAILABLE"};
    if (reason == "PaymentDeclined") return {"TXT_PURCHASE_FAILED", "TXT_PAYMENT_DECLINED"};
    const bool isPending = reason == "ExistingPurchasePending" || reason == "DuplicateTransaction";
    return {"TXT_MEMBERSHIP_UNCONFIRMED", isPending ? "TXT_PURCHASE_PENDING" : "TXT_PURCHASE_UNCLEAR"};
}

}  // namespace

void ErrorPurchaseWindow::HandleParameters() {
    const MessageKeys textKeys = MessageFor(parameters.reason);
    title->SetText(Localization::Translate(textKeys.title));
    message->SetText(Localization::Translate(textKeys.message));
    AnalyticsSender::SendEvent(events::ErrorShown(parameters));
}

}  // namespace Quenvel
