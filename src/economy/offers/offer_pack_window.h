#pragma once

#include <optional>

#include "economy/memberships/cross_sale_vip_window_v2.h"
#include "economy/rewards/offer_report.h"
#include "economy/rewards/purchase_request.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// Base class of windows that sell packs and close after a purchase.
class OfferPackWindow : public DefaultAnimatedWindow, public IOfferWindow {
  public:
    using DefaultAnimatedWindow::DefaultAnimatedWindow;
    bool PurchaseMade() const override { return purchaseMade; }
    void SendOfferClosed() override {
        if (report) report->SendClosed();
    }

  protected:
    // `value` is the analytics ID of the purchase that triggered this offer, if any.
    void CreateReport(const std::string& type, std::string value = {});
    // `upsell` is where the upsell that follows is offered, or `None` if this pack is an upsell itself. `offered` tells
    // how the player answered the offer of a VIP pass before.
    void Buy(const GameProduct& pack, UpsellPlace upsell = UpsellPlace::None,
             const CrossSaleContinuationData& offered = {});

    std::optional<OfferReport> report;
    bool purchaseMade = false;
};

// Base class of offers that follow a purchase. They appear only once, so the player must confirm closing them.
class UpsellWindow : public OfferPackWindow {
  public:
    using OfferPackWindow::OfferPackWindow;
    void SendOfferClosed() override {
        if (report) report->SendUpsellClosed("Upsell");
    }

  protected:
    void OnCreated() override;
    void OnBackKey() override { AskAndClose(); }
    void AskAndClose();

  private:
    Element<Button> askAndCloseButton{this, "askAndCloseButton"};
};

}  // namespace Quenvel
