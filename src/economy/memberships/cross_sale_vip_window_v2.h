#pragma once

#include <functional>

#include "economy/memberships/selling_window.h"
#include "economy/memberships/vip_tiers.h"
#include "economy/rewards/purchase_request.h"

namespace Quenvel {

// How the purchase of a pack goes on after the player was offered the season ticket.
struct CrossSaleContinuationData {
    bool ContinueInAppPurchase = true;  // false: the pack's diamonds came with the season ticket
    bool OverridePurchase = false;      // the pack is reported as bought here
    std::string AnalyticPlaceForPurchase;
    std::string AnalyticScreenIdForPurchase;
    bool PurchaseMade = false;

    void ChangeRequest(PurchaseRequestData& pack) const;
};

struct CrossSaleWindowData {
    int DiamondsFromInApp = 0;
    CrossSaleSubForInAppData SubData;
    std::function<void(const CrossSaleContinuationData&)> OnClosed;  // called once, however it closes
};

// The season ticket besides a pack that is being bought, or in place of it.
class CrossSaleVipWindowV2 : public SellingWindow,
                             public IOverlayWindow,
                             public IParametrizedWindow<CrossSaleWindowData> {
  public:
    CrossSaleVipWindowV2() : SellingWindow("HighValueVip2Window") {}
    void HandleParameters() override;

  private:
    void OnBackKey() override { Close(); }
    void OnClosing() override { GoOn(false); }
    bool ShowOffer(bool isComplete) override;
    void OnBought() override;
    bool MayBePaid() const;
    void GoOn(bool isDropped);

    Element<Text> premCountText{this, "premCountText"};
    Element<Text> descriptionLabel{this, "descriptionLabel"};
    Element<Text> priceLabel{this, "priceLabel"};
    Element<Button> buyButton{this, "buyButton"};
    Element<Button> noButton{this, "noButton"};

    std::optional<Vip2TiersData> tiers;
};

// Says that a pack is being bought, until the store answers.
class CouponDeclinedWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    void SetTexts(const std::string& titleTerm, const std::string& descriptionTerm);

  private:
    Task<> LeaveWithTheAnswer();

    Element<Text> title{this, "title"};
    Element<Text> description{this, "description"};
};

}  // namespace Quenvel
