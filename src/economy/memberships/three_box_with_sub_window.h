#pragma once

#include <array>

#include "core/config/remote_keys.h"
#include "core/services/offer_rules.h"
#include "economy/memberships/offers_window_model.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

struct ThreeBoxWithSubDataNode {
    std::string offeringKey;
    int diamonds = 0;  // at once
    int diamondsWere = 0;
    int percent = 0;  // more for the money than the first box gives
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
    Signal<> Chosen;

  private:
    void OnCreated() override {
        buyButton->Tapped.Connect(this, [this] { Chosen.Raise(); });
    }

    Element<Button> buyButton{this, "buyButton"};
    Element<Text> gemsText{this, "gemsText"};
    Element<Text> gemsWereText{this, "gemsWereText"};
    Element<Node> percentMore{this, "percentMore"};
    Element<Node> gemsPercentText{this, "gemsPercentText"};
    Element<Text> priceText{this, "priceText"};
};

// A membership with diamonds at once, in up to three sizes.
class ThreeBoxWithSubWindow : public DefaultAnimatedWindow, public IOfferWindow {
  public:
    struct Kind {
        RemoteKey data;
        std::string name, screenId, type;
        OrderMark mark;
    };
    ThreeBoxWithSubWindow();
    bool PurchaseMade() const override { return purchaseMade; }
    void SendOfferClosed() override { model->SendClosed(); }

  protected:
    explicit ThreeBoxWithSubWindow(Kind its);

  private:
    void OnStarted() override;
    Task<> Load();
    void Buy(const ThreeBoxWithSubDataNode& node);

    std::array<Element<SpecialOfferWithVipItem>, 3> offerItems{{{this, "offer1"}, {this, "offer2"}, {this, "offer3"}}};

    const Kind kind;
    std::vector<ThreeBoxWithSubDataNode> offers;
    std::optional<OffersWindowModel> model;
    bool purchaseMade = false;
};

// The same for the ultimate pass, which stays off until that pass opens something.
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
