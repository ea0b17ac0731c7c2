#pragma once

#include "core/services/offer_rules.h"
#include "economy/memberships/offer_window_params.h"
#include "economy/memberships/selling_window.h"
#include "economy/memberships/vip_tiers.h"
#include "engine/view/toggle.h"

namespace Quenvel {

// Lists the benefits of a tier. Lines for missing benefits are hidden.
class Vip2BenefitsViewController : public Panel {
  public:
    void Show(const Vip2TiersBenefits& benefits);

  private:
    Element<Text> choices{this, "choices"};
    Element<Text> diamonds{this, "diamonds"};
    Element<Node> unlimited{this, "unlimited"};
    Element<Node> content{this, "content"};
    Element<Node> customization{this, "customization"};
};

// Offers the VIP pass in two tiers. A player who selects the cheap one is offered a better deal first.
class Vip2TiersWindow : public SellingWindow, public IParametrizedWindow<OfferWindowParams> {
  public:
    Vip2TiersWindow() : SellingWindow("HighValueVipTwoSubOffer") {}
    void HandleParameters() override;

  private:
    using Tier = Vip2TiersConfigData;

    void OnBackKey() override;
    Task<bool> LoadPrices() override;
    bool ShowOffer(bool isComplete) override;
    void ShowPrices();

    // The offering under which a tier is sold at the moment. All prices and purchases use it.
    const std::string& KeyOf(const Tier& tier) const;
    const SubscriptionPackageInfo& InfoOf(const Tier& tier) const { return *model->Find(KeyOf(tier)); }
    Order OrderOf(const Tier& tier) const;
    const Tier& BetterDeal() const { return isLuxCheaper ? tiers->Lux : tiers->CheapCrossSale; }

    void Choose(const Tier& tier);
    void BuyChosen();
    void OfferBetterDeal();
    void CloseBetterDeal();

    Element<Toggle> cheap{this, "cheap"};
    Element<Toggle> lux{this, "lux"};
    Element<Vip2BenefitsViewController> leftBenefitsView{this, "leftBenefitsView"};
    Element<Vip2BenefitsViewController> rightBenefitsView{this, "rightBenefitsView"};
    Element<Text> leftPriceLabel{this, "leftPriceLabel"};
    Element<Text> rightPriceLabel{this, "rightPriceLabel"};
    Element<Node> normalContainer{this, "normalContainer"};
    Element<Node> discountContainer{this, "discountContainer"};
    Element<Text> newPriceLabel{this, "newPriceLabel"};
    Element<Text> oldPriceLabel{this, "oldPriceLabel"};
    Element<Node> discountLabel{this, "discountLabel"};
    Element<Button> buyButton{this, "buyButton"};

    Element<Node> vip2UpsellPanel{this, "vip2UpsellPanel"};
    Element<Text> betterDealText{this, "betterDealText"};
    Element<Text> crossSalePriceLabel{this, "crossSalePriceLabel"};
    Element<Button> back{this, "back"};
    Element<Button> buy{this, "buy"};      // buys the better deal
    Element<Button> close{this, "close"};  // buys the cheap tier

    std::optional<Vip2TiersData> tiers;
    std::optional<CrossSaleJsonData> highValue;
    std::optional<OffersWindowModel> betterDeal;  // reported to analytics as a separate offer
    const Tier* chosen = nullptr;
    bool isLuxCheaper = false;
};

class Vip2TiersRule : public IOfferRule {
  public:
    bool CanShow() override;
    void Show(const std::string& place, Action closed) override;
};

}  // namespace Quenvel
