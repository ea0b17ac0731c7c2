#pragma once

#include "core/game.h"
#include "core/services/offer_rules.h"
#include "economy/memberships/selling_window.h"

namespace Quenvel {

enum class SmallShopSubType { None, PremiumAccess, VipPass };
BOOST_DESCRIBE_ENUM(SmallShopSubType, None, PremiumAccess, VipPass)

// The configuration of one offer in the small shop.
struct SmallShopWithSubsDataNode {
    SmallShopSubType Type = SmallShopSubType::None;  // `None` for the default of the position
    std::string OfferingKey;
    std::string OldPriceOfferingKey;  // the pack whose price is struck out; empty for none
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

// Shows one offer. Which of the optional elements exist depends on its layout.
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

// Sells five memberships and a pack to players who aren't members yet.
class SmallShopWithSubsWindow : public SellingWindow, public IParametrizedWindow<SmallShopWithSubsData> {
  public:
    SmallShopWithSubsWindow() : SellingWindow("ShopWithSubs") {}

    void HandleParameters() override;

  private:
    void OnCreated() override;
    bool ShowOffer(bool isComplete) override;
    void Sell(std::size_t tier, SmallShopWithSubsOffer& offer);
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
    static bool IsOnSale();
    bool CanShow() override { return !WaterfallState::Get().wasShown && IsOnSale(); }
    void Show(const std::string& place, Action closed) override;

    // Set when another window has opened the small shop, so that the current waterfall of offers doesn't show it again.
    // Reset when the next waterfall starts.
    struct WaterfallState : Singleton<WaterfallState> {
        bool wasShown = false;
    };
};

}  // namespace Quenvel
