#pragma once

#include "economy/memberships/offers_window_model.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// A window that sells what its model holds. It closes once something of it is bought, and by itself when there is
// nothing to sell. A subclass fills the model and calls `LoadOffer`.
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
    // `isComplete`: all of the model can be bought now. Yields whether the window stays.
    virtual bool ShowOffer(bool isComplete) = 0;

    // For the purchases of the model, whose answer may come when the window has gone. With a key, reports learn what
    // the player is a member of.
    std::function<void()> WhenBought(std::string offeringKey = {});
    virtual void OnBought() { Close(); }
    virtual void OnClosing() {}  // once, when it begins to leave

    std::optional<OffersWindowModel> model;

  private:
    Task<> Load();

    bool purchaseMade = false;
    bool isClosing = false;
};

}  // namespace Quenvel
