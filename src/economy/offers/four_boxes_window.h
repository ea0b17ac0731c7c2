#pragma once

#include "economy/memberships/offers_window_model.h"
#include "economy/offers/four_boxes.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/widgets/timer_text.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// One of the boxes.
class BlackOffer : public Panel {
  public:
    void Setup(const FourBoxesBox& box, const std::string& price, bool isMembership);
    Element<Button> button{this, "button"};

  private:
    Element<Node> percentExtra{this, "percentExtra"};
    Element<Node> percentExtraLabel{this, "percentExtraLabel"};
    Element<Text> diamondsAmountLabel{this, "diamondsAmountLabel"};
    Element<Text> diamondsAmountWereLabel{this, "diamondsAmountWereLabel"};
    Element<Text> priceLabel{this, "priceLabel"};
};

// Four packs of diamonds, for a while. Some may be memberships that bring their diamonds at once.
class FourBoxesWindow : public DefaultAnimatedWindow, public IOfferWindow {
  public:
    FourBoxesWindow() : DefaultAnimatedWindow("4BoxesOffer") {}
    bool PurchaseMade() const override { return purchaseMade; }
    void SendOfferClosed() override {
        if (model) model->SendClosed();
    }

  private:
    void OnStarted() override;
    Task<> Open(FourBoxes::Offer offer);
    void ShowBoxes(const FourBoxes::Offer& offer);

    std::optional<OffersWindowModel> model;
    bool purchaseMade = false;
    Element<Node> terms{this, "terms"};

    Element<TimerText> timer{this, "timer"};
    Element<Pic> bgImage{this, "bgImage"};
    Element<BlackOffer> box1{this, "box1"};
    Element<BlackOffer> box2{this, "box2"};
    Element<BlackOffer> box3{this, "box3"};
    Element<BlackOffer> box4{this, "box4"};
};

// Shows each offer once by itself.
class FourBoxesChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

// Leads to the offer while there is one: a ticket with its largest box and how long it still runs. `fourBoxes = true`
// puts it on what holds the piece `OfferBanner`.
class FourBoxesBanner : public Panel {
  private:
    void OnCreated() override;
    void Refresh();

    Element<Button> button{this, "banner"};
    Element<Text> title{this, "title"};
    Element<Text> priceLabel{this, "priceLabel"};
    Element<Text> diamondsAmountWereLabel{this, "diamondsAmountWereLabel"};
    Element<TimerText> timer{this, "timer"};
};

}  // namespace Quenvel
