#pragma once

#include "economy/memberships/offers_window_model.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// Base class of windows that sell the products of `model`. Closes after a purchase, and also if there is nothing to
// sell. Subclasses fill the model and call `LoadOffer`.
class SellingWindow : public DefaultAnimatedWindow, public IOfferWindow {
  public:
    using DefaultAnimatedWindow::DefaultAnimatedWindow;
    void Close() final;
    bool PurchaseMade() const override { return purchaseMade; }
    void SendOfferClosed() override {
        if (model) model->SendClosed();
    }

  protected:
    void LoadOffer() { Run(Load()); }
    virtual Task<bool> LoadPrices() { return model->LoadAllSubscriptions(); }
    // `isComplete` is true if all products of the model can be bought now. Returns whether the window stays open.
    virtual bool ShowOffer(bool isComplete) = 0;

    // Returns the callback for purchases of the model. It may be called after the window has closed. If `offeringKey`
    // is set, analytics store it as the player's membership.
    std::function<void()> PurchaseCallback(std::string offeringKey = {});
    virtual void OnBought() { Close(); }
    virtual void OnClosing() {}  // called once, when the window starts to close
    // Closes an offer that has expired, or whose membership was bought elsewhere, for example through a link. Waits for
    // a purchase in progress, which the next pop-up would cover. After a purchase in this window, `OnBought` decides.
    Task<> CloseAfterPurchase();

    std::optional<OffersWindowModel> model;

  private:
    Task<> Load();

    bool purchaseMade = false;
    bool isClosing = false;
};

}  // namespace Quenvel
