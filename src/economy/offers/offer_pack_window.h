#pragma once

#include <optional>

#include "economy/memberships/cross_sale_vip_window_v2.h"
#include "economy/rewards/offer_report.h"
#include "economy/rewards/purchase_request.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// A window that sells packs and closes once one of them is bought.
class OfferPackWindow : public DefaultAnimatedWindow, public IOfferWindow {
  public:
    using DefaultAnimatedWindow::DefaultAnimatedWindow;
    bool PurchaseMade() const override { return purchaseMade; }
    void SendOfferClosed() override {
        if (report) report->SendClosed();
    }

  protected:
    // `value` is the purchase that led here.
    void BeginReport(const std::string& type, std::string value = {});
    void Buy(const GameProduct& pack, UpsellPlace upsell = UpsellPlace::None,
             const CrossSaleContinuationData& offered = {});

    std::optional<OfferReport> report;
    bool purchaseMade = false;
};

// Offers more right after a purchase. Closing it asks once more, as the offer is gone then.
class UpsellWindow : public OfferPackWindow {
  public:
    using OfferPackWindow::OfferPackWindow;

  protected:
    void OnCreated() override;
    void OnBackKey() override { AskAndClose(); }
    void AskAndClose();

  private:
    Element<Button> askAndCloseButton{this, "askAndCloseButton"};
};

}  // namespace Quenvel
