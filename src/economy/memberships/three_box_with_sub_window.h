#pragma once

#include <array>

#include "core/config/remote_keys.h"
#include "core/services/offer_rules.h"
#include "economy/memberships/selling_window.h"

namespace Quenvel {

struct ThreeBoxWithSubDataNode {
    std::string offeringKey;
    int diamonds = 0;  // granted immediately
    int diamondsWere = 0;
    int percent = 0;  // extra value, compared with the first box
    int id = 0;
};
BOOST_DESCRIBE_STRUCT(ThreeBoxWithSubDataNode, (), (offeringKey, diamonds, diamondsWere, percent, id))
struct ThreeBoxWithSubDataList {
    std::vector<ThreeBoxWithSubDataNode> threeBoxWithSubData;
};
BOOST_DESCRIBE_STRUCT(ThreeBoxWithSubDataList, (), (threeBoxWithSubData))

class SpecialOfferWithVipItem : public Panel {
  public:
    void Show(const ThreeBoxWithSubDataNode& node, const SubscriptionPackageInfo& info);
    Element<Button> buyButton{this, "buyButton"};

  private:
    Element<Text> gemsText{this, "gemsText"};
    Element<Text> gemsWereText{this, "gemsWereText"};
    Element<Node> percentMore{this, "percentMore"};
    Element<Node> gemsPercentText{this, "gemsPercentText"};
    Element<Text> priceText{this, "priceText"};
};

// Offers a membership that immediately grants diamonds, in up to three sizes.
class ThreeBoxWithSubWindow : public SellingWindow {
  public:
    struct Kind {
        RemoteKey data;
        std::string name, screenId, type, shownType;
        OrderMark mark;
    };
    ThreeBoxWithSubWindow();

  protected:
    explicit ThreeBoxWithSubWindow(Kind windowKind);

  private:
    void OnStarted() override;
    bool ShowOffer(bool isComplete) override;

    std::array<Element<SpecialOfferWithVipItem>, 3> offerItems{{{this, "offer1"}, {this, "offer2"}, {this, "offer3"}}};

    const Kind kind;
    std::vector<ThreeBoxWithSubDataNode> offers;
};

// The same for the ultimate pass, which only unlocks all chapters.
class ThreeBoxUltimateSubWindow : public ThreeBoxWithSubWindow {
  public:
    ThreeBoxUltimateSubWindow();
};

class ThreeBoxWithSubChecker : public IOfferRule {
  public:
    bool CanShow() override;
    void Show(const std::string& place, Action closed) override;
};
class ThreeBoxUltimateSubChecker : public IOfferRule {
  public:
    bool CanShow() override;
    void Show(const std::string& place, Action closed) override;
};

}  // namespace Quenvel
