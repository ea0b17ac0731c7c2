#include "economy/offers/offer_pack_window.h"

#include "economy/offers/upsell_close_window.h"
#include "economy/rewards/shop_service.h"

namespace Quenvel {

void OfferPackWindow::CreateReport(const std::string& type, std::string value) {
    report.emplace(
        events::PaidOffer{.screenId = analyticName, .type = type, .place = GetWindowPath(), .value = std::move(value)});
}

void OfferPackWindow::Buy(const GameProduct& pack, UpsellPlace upsell, const CrossSaleContinuationData& offered) {
    const auto onPurchased = [window = Ref(this)](bool isPaid, const GameProduct&) {
        if (!isPaid || !window) return;
        window->purchaseMade = true;
        window->Close();
    };
    const bool isUpsell = upsell == UpsellPlace::None;  // all other packs trigger one
    // If the player lacked diamonds, analytics name the screen below this window, where they were needed.
    const std::string place = isUpsell ? GetWindowPath() : source;
    PurchaseRequestData request{.product = pack,
                                .analyticsData = {"purchase", place, ""},
                                .trialAnalyticsData = report->AnalyticsForPurchase(pack.ForReports()),
                                .upsell = upsell};
    request.trialAnalyticsData.place = place;
    offered.ChangeRequest(request);
    // The rewards of upsells are reported without an ID, those of other packs with the window that sold them: if a VIP
    // pass comes with the pack, that is the window of the pass.
    if (!isUpsell) request.analyticsData.id = request.trialAnalyticsData.screenId;
    ShopService::Get().Purchase(std::move(request), onPurchased);
}

void UpsellWindow::OnCreated() { askAndCloseButton->Tapped.Connect(this, &UpsellWindow::AskAndClose); }

void UpsellWindow::AskAndClose() {
    UpsellCloseWindow::Ask([window = Ref(this)] {
        if (window) window->Close();
    });
}

}  // namespace Quenvel
