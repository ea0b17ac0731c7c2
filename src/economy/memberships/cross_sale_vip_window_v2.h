#pragma once

#include <functional>

#include "economy/memberships/selling_window.h"
#include "economy/memberships/vip_tiers.h"
#include "economy/rewards/purchase_request.h"

namespace Quenvel {

// How to continue the purchase of a pack after the player was offered the VIP pass.
struct CrossSaleContinuationData {
    // False if the VIP pass already included the pack's diamonds, or the purchase was cancelled.
    bool ContinueInAppPurchase = true;
    bool OverridePurchase = false;  // analytics report that the pack was bought in this window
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

// Offers the VIP pass in addition to a pack that is being bought, or instead of it.
class CrossSaleVipWindowV2 : public SellingWindow,
                             public IOverlayWindow,
                             public IParametrizedWindow<CrossSaleWindowData> {
  public:
    CrossSaleVipWindowV2() : SellingWindow("HighValueVip2Window") {}
    void HandleParameters() override;

  private:
    void OnBackKey() override { Close(); }
    void OnClosing() override { ContinuePurchase(false); }
    bool ShowOffer(bool isComplete) override;
    void OnBought() override;
    bool MayBePaid() const;
    void ContinuePurchase(bool isCancelled);

    Element<Text> premCountText{this, "premCountText"};
    Element<Text> descriptionLabel{this, "descriptionLabel"};
    Element<Text> priceLabel{this, "priceLabel"};
    Element<Button> buyButton{this, "buyButton"};
    Element<Button> noButton{this, "noButton"};

    std::optional<Vip2TiersData> tiers;
};

// Tells the player that a pack is being bought, until the store responds.
class CouponDeclinedWindow : public DefaultAnimatedWindow, public IOverlayWindow {
  public:
    void SetTexts(const std::string& titleTerm, const std::string& descriptionTerm);

  private:
    Task<> CloseWhenDone();

    Element<Text> title{this, "title"};
    Element<Text> description{this, "description"};
};

}  // namespace Quenvel
