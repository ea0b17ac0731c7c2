#pragma once

#include "core/services/offer_rules.h"
#include "economy/offers/offers_waterfall_service.h"
#include "economy/offers/per_unit_offer.h"

namespace Quenvel {

// Shows the choice that the player wanted, and packs that pay for it and some more.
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
    bool CanShow() override;  // true if at least one pack is on sale
    void Show(const std::string& place, Action closed) override;
};

// Follows a purchase in `PerUnitOfferWindow`: offers the same packs again, with twice the diamonds.
class PerUnitOfferWindowUpsell : public UpsellWindow {
  public:
    PerUnitOfferWindowUpsell() : UpsellWindow("UpsellAfterPerUnitWindow") {}

  private:
    void OnStarted() override;

    Element<PerUnitOffers> offers{this, "offers"};
};

}  // namespace Quenvel
