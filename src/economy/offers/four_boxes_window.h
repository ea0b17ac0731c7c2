#pragma once

#include "economy/memberships/selling_window.h"
#include "economy/offers/four_boxes.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/widgets/timer_text.h"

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
    Element<Node> once{this, "once"};  // the diamonds, unlike the price
    Element<Text> priceLabel{this, "priceLabel"};
};

// Four packs of diamonds, for a while. Some may be memberships that bring their diamonds at once.
class FourBoxesWindow : public SellingWindow {
  public:
    FourBoxesWindow() : SellingWindow("4BoxesOffer") {}

  private:
    void OnStarted() override;
    bool ShowOffer(bool isComplete) override;
    void ShowBox(BlackOffer& place, std::size_t number);

    FourBoxes::Offer offer;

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
