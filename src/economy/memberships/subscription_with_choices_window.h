#pragma once

#include "core/services/offer_rules.h"
#include "economy/memberships/selling_window.h"

namespace Quenvel {

struct ChoicesSubscriptionDataNode {
    std::string offeringKey;
    int diamonds = 0;     // granted immediately
    int percent = 0;      // extra value, compared with the first offer
    int choices = 0;      // free choices per day
    int choicesWere = 0;  // the earlier number of choices; 0 if it hasn't changed
    int id = 0;
};
BOOST_DESCRIBE_STRUCT(ChoicesSubscriptionDataNode, (), (offeringKey, diamonds, percent, choices, choicesWere, id))
struct ChoicesSubscriptionDataList {
    std::vector<ChoicesSubscriptionDataNode> choicesSubscriptionData;
};
BOOST_DESCRIBE_STRUCT(ChoicesSubscriptionDataList, (), (choicesSubscriptionData))

class SubscriptionChoiceView : public Panel {
  public:
    void Show(const ChoicesSubscriptionDataNode& node, const SubscriptionPackageInfo& info);
    Element<Button> buyButton{this, "buyButton"};

  private:
    Element<Text> newChoicesText{this, "newChoicesText"};
    Element<Text> oldChoicesText{this, "oldChoicesText"};
    Element<Text> choicesTitle{this, "choicesTitle"};
    Element<Text> diamonds{this, "diamonds"};
    Element<Node> profit{this, "profit"};
    Element<Node> profitText{this, "profitText"};
    Element<Text> priceText{this, "priceText"};
};

// Offers the VIP pass with free choices every day, in three sizes.
class SubscriptionWithChoicesWindow : public SellingWindow {
  public:
    SubscriptionWithChoicesWindow() : SellingWindow("ThreeBoxWithSub") {}

  private:
    void OnStarted() override;
    bool ShowOffer(bool isComplete) override;
    void OpenSmallShop();

    Copies<SubscriptionChoiceView> offerItems{this, "offerItem"};
    Element<Button> viewAllButton{this, "viewAllButton"};

    std::vector<ChoicesSubscriptionDataNode> offers;
};

class SubscriptionWithChoicesChecker : public IOfferRule {
  public:
    bool CanShow() override;
    void Show(const std::string& place, Action closed) override;
};

}  // namespace Quenvel
