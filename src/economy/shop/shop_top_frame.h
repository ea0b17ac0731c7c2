#pragma once

#include <functional>

#include "economy/rewards/products.h"
#include "engine/motion/tween.h"
#include "engine/view/panel.h"
#include "ui/widgets/timer_text.h"

namespace Quenvel {

// A banner for a pack of diamonds and tickets: a picture above a ticket with the price.
class ShopTopFrameNew : public Panel {
  public:
    struct Prices {
        std::string now;
        std::string old;  // struck out; empty if there is none
    };
    void SetBackground(ShopPackKind pack);
    void InitItem(const PackOfferData& pack, const Prices& prices, std::function<void()> buy);

    // These are for banners with a time limit, and for those that give more than usual: 0.5 is shown as "50% more", 3
    // as "3 times as much".
    void StartTimer(DateTime end, std::function<void()> onFinish);
    void SetXTimesText(float value);

  private:
    Element<Button> button{this, "button"};
    Element<Pic> background{this, "background"};
    Element<Text> diamondsAmountLabel{this, "diamondsAmountLabel"};
    Element<Text> ticketsAmountLabel{this, "ticketsAmountLabel"};
    Element<Text> priceLabel{this, "priceLabel"};
    Element<Text> oldPriceLabel{this, "oldPriceLabel"};
    Element<Node> endsIn{this, "endsIn"};
    Element<TimerText> timer{this, "timer"};
    Element<Node> xTimesText{this, "xTimesText"};
};

// The packs that each player can buy once. The row fades in.
class ShopOffersRow : public Panel {
  public:
    template <class Fill>
    void Show(const std::vector<PackOfferData>& packs, const Fill& fill) {
        frames.Show(packs, fill);
        Root().SetActive(!packs.empty());
        Animate(Root(), {Property::Opacity, 0, 1, 0.7f});
    }

  private:
    Copies<ShopTopFrameNew> frames{this, "packOffer"};
};

}  // namespace Quenvel
