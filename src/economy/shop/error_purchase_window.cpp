#include "economy/shop/error_purchase_window.h"

#include "analytics/analytics_sender.h"
#include "ui/localization/localization.h"

namespace Quenvel {

namespace {

std::string_view TextFor(std::string_view reason) {
    if (reason == "PurchasingUnavailable" || reason == "ProductUnavailable") return "TXT_STORE_UNAVAILABLE";
    if (reason == "PaymentDeclined") return "TXT_PAYMENT_DECLINED";
    if (reason == "ExistingPurchasePending" || reason == "DuplicateTransaction") return "TXT_PURCHASE_PENDING";
    return "TXT_PURCHASE_UNCLEAR";
}

}  // namespace

void ErrorPurchaseWindow::HandleParameters() {
    message->SetText(Localization::Translate(TextFor(parameters.reason)));
    AnalyticsSender::SendEvent(events::ErrorShown(parameters));
}

}  // namespace Quenvel
