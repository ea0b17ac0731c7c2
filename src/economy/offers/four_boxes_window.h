#pragma once

#include "economy/memberships/selling_window.h"
#include "economy/offers/four_boxes.h"
#include "ui/popups/pop_up_queue.h"
#include "ui/widgets/timer_text.h"

namespace Quenvel {

// Shows one of the four boxes.
class BlackOffer : public Panel {
  public:
    void Setup(const FourBoxesBox& box, const std::string& price, bool isMembership);
    Element<Button> button{this, "button"};

  private:
    Element<Node> percentExtra{this, "percentExtra"};
    Element<Node> percentExtraLabel{this, "percentExtraLabel"};
    Element<Text> diamondsAmountLabel{this, "diamondsAmountLabel"};
    Element<Text> diamondsAmountWereLabel{this, "diamondsAmountWereLabel"};
    Element<Node> once{this, "once"};  // a note that the diamonds are granted only once, unlike the recurring price
    Element<Text> priceLabel{this, "priceLabel"};
};

// Sells four packs of diamonds for a limited time. Some may be memberships that include diamonds.
class FourBoxesWindow : public SellingWindow {
  public:
    FourBoxesWindow() : SellingWindow("4BoxesOffer") {}

  private:
    void OnStarted() override;
    bool ShowOffer(bool isComplete) override;
    void ShowBox(BlackOffer& view, std::size_t index);

    FourBoxes::Offer offer;
    std::array<std::size_t, 4> tiers{};  // of the model, for the boxes that sell a membership

    Element<Node> terms{this, "terms"};
    Element<TimerText> timer{this, "timer"};
    Element<Pic> bgImage{this, "bgImage"};
    Element<BlackOffer> box1{this, "box1"};
    Element<BlackOffer> box2{this, "box2"};
    Element<BlackOffer> box3{this, "box3"};
    Element<BlackOffer> box4{this, "box4"};
};

// Opens the window automatically, once for each offer.
class FourBoxesChecker : public IPopUp {
    bool Check() override;
    void Show(std::function<void()> callbackOnClose) override;
};

// The banner that opens the offer while it runs. It shows the largest box and the remaining time: `fourBoxes = true` on
// a node that contains an `OfferBanner`.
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
