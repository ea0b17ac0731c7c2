#pragma once

#include "core/services/offer_rules.h"
#include "economy/offers/per_unit_offer.h"

namespace Quenvel {

// What the player lacks diamonds for.
struct WantedChoice {
    std::string text;
    int price = 0;
};

// The answer that the player wanted, and packs that bring it and some more.
class PerUnitOfferWindow : public OfferPackWindow, public IParametrizedWindow<WantedChoice> {
  public:
    PerUnitOfferWindow() : OfferPackWindow("PerUnitOfferThreeBoxes") {}
    void HandleParameters() override;

  private:
    void OnStarted() override;
    void TryPurchase(const PerUnitOfferRecord& record);

    Element<Text> choiceText{this, "choiceText"};
    Element<Text> choicePrice{this, "price"};
    Element<Node> header{this, "header"};
    Element<PerUnitOffers> offers{this, "offers"};
};

class PerUnitOfferRule : public IOfferRule {
    bool CanShow() override;  // with a pack to sell at least
    void Show(const std::string& place, Action closed) override;
};

// After a purchase there: the same packs once more, with twice the diamonds.
class PerUnitOfferWindowUpsell : public UpsellWindow {
  public:
    PerUnitOfferWindowUpsell() : UpsellWindow("UpsellAfterPerUnitWindow") {}

  private:
    void OnStarted() override;

    Element<PerUnitOffers> offers{this, "offers"};
};

}  // namespace Quenvel
