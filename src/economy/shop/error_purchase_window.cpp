#include "economy/shop/error_purchase_window.h"

#include "analytics/analytics_sender.h"
#include "ui/localization/localization.h"

namespace Quenvel {

namespace {

struct Words {
    const char* title;
    const char* message;
};
// What may still be paid is not called unpaid: who believed it would pay twice.
Words WordsFor(std::string_view reason) {
    if (reason == "PurchasingUnavailable" || reason == "ProductUnavailable")
        return {"TXT_PURCHASE_FAILED", "TXT_STORE_UNAVAILABLE"};
    if (reason == "PaymentDeclined") return {"TXT_PURCHASE_FAILED", "TXT_PAYMENT_DECLINED"};
    const bool isPending = reason == "ExistingPurchasePending" || reason == "DuplicateTransaction";
    return {"TXT_MEMBERSHIP_UNCONFIRMED", isPending ? "TXT_PURCHASE_PENDING" : "TXT_PURCHASE_UNCLEAR"};
}

}  // namespace

void ErrorPurchaseWindow::HandleParameters() {
    const Words words = WordsFor(parameters.reason);
    title->SetText(Localization::Translate(words.title));
    message->SetText(Localization::Translate(words.message));
    AnalyticsSender::SendEvent(events::ErrorShown(parameters));
}

}  // namespace Quenvel
