#pragma once

#include "core/services/offer_rules.h"
#include "economy/memberships/selling_window.h"

namespace Quenvel {

enum class SmallShopSubType { None, PremiumAccess, VipPass };
BOOST_DESCRIBE_ENUM(SmallShopSubType, None, PremiumAccess, VipPass)

// One place of the small shop.
struct SmallShopWithSubsDataNode {
    SmallShopSubType Type = SmallShopSubType::None;  // none: what the place is meant for
    std::string OfferingKey;
    std::string OldPriceOfferingKey;  // the pack whose price is struck; empty: none
    int DiamondsCountInitial = 0;
    int DiamondsCountPerInterval = 0;
    int TicketsCountInitial = 0;
    int IntervalInDays = 0;
    int PercentMore = 0;
    bool Popular = false;
};
BOOST_DESCRIBE_STRUCT(SmallShopWithSubsDataNode, (),
                      (Type, OfferingKey, OldPriceOfferingKey, DiamondsCountInitial, DiamondsCountPerInterval,
                       TicketsCountInitial, IntervalInDays, PercentMore, Popular))
using SmallShopWithSubsData = std::map<std::string, SmallShopWithSubsDataNode>;

// A place on the screen; each has the elements that its look needs.
class SmallShopWithSubsOffer : public Panel {
  public:
    void Show(const SmallShopWithSubsDataNode& node, const SubscriptionPackageInfo& info, bool isSmall);
    void ShowPack(const SmallShopWithSubsDataNode& node);
    Element<Button> buyButton{this, "buyButton"};

  private:
    void ShowAmounts(const SmallShopWithSubsDataNode& node);

    Element<Text> diamondsAmountLabel{this, "diamondsAmountLabel"};
    Element<Text> ticketsAmountLabel{this, "ticketsAmountLabel", Optional};
    Element<Text> interval{this, "interval", Optional};
    Element<Node> more{this, "more", Optional};
    Element<Node> moreLabel{this, "moreLabel", Optional};
    Element<Node> popular{this, "popular", Optional};
    Element<Text> oldPriceLabel{this, "oldPriceLabel", Optional};
    Element<Text> priceLabel{this, "priceLabel"};
};

// Five memberships and a pack, for players who have none of them.
class SmallShopWithSubsWindow : public SellingWindow, public IParametrizedWindow<SmallShopWithSubsData> {
  public:
    SmallShopWithSubsWindow() : SellingWindow("ShopWithSubs") {}

    void HandleParameters() override;

  private:
    void OnCreated() override;
    bool ShowOffer(bool isComplete) override;
    void Sell(const std::string& place, SmallShopWithSubsOffer& offer);
    void OnBought() override;
    void OnClosing() override;
    void Restore();

    Element<SmallShopWithSubsOffer> main{this, "main"};
    Element<SmallShopWithSubsOffer> lovelyPack{this, "lovelyPack"};
    Element<SmallShopWithSubsOffer> leftSmallBox{this, "leftSmallBox"};
    Element<SmallShopWithSubsOffer> midSmallBox{this, "midSmallBox"};
    Element<SmallShopWithSubsOffer> rightSmallBox{this, "rightSmallBox"};
    Element<SmallShopWithSubsOffer> inAppOffer{this, "inAppOffer"};
    Element<Button> restore{this, "restore"};

    GameProduct pack;
};

class SmallShopWithSubsRule : public IOfferRule {
  public:
    bool CanShow() override;
    void Show(const std::string& place, Action closed) override;

    // Set when another window has led here, so that the same walk through the offers does not come here again. The next
    // walk resets it.
    struct Walk {
        bool wasHere = false;
    };
};

}  // namespace Quenvel
