#pragma once

#include "economy/offers/offer_pack_window.h"
#include "engine/view/panel.h"

// Packs of diamonds, described by the number of paid choices that they are good for.
namespace Quenvel {

struct PerUnitOfferRecord {
    std::string productId;
    int diamondAmount = 0;
    std::string savePercent;  // shown as it is if it contains no number; empty if nothing is saved
    int choicesNumber = 0;
    int id = 0;  // position in the window, starting at 1

    GameProduct ToProduct(bool isDoubled) const;
    bool IsOnSale() const;
};
BOOST_DESCRIBE_STRUCT(PerUnitOfferRecord, (), (productId, diamondAmount, savePercent, choicesNumber, id))

struct PerUnitOffersConfig {
    std::vector<PerUnitOfferRecord> specialOffers2Datas;
    std::string buttonKey;
};
BOOST_DESCRIBE_STRUCT(PerUnitOffersConfig, (), (specialOffers2Datas, buttonKey))

// Shows one pack: the number of choices that it pays for, and the price of each choice.
class PerUnitOffer : public Panel {
  public:
    void Setup(const PerUnitOfferRecord& record, bool isDoubled);
    void ShowChest(int size) {
        chests->SetPicture(std::array{"interface/chest_large", "interface/chest_middle",
                                      "interface/chest_small"}[static_cast<std::size_t>(size)]);
    }
    Element<Button> buyButton{this, "buyButton"};

  private:
    Element<Pic> chests{this, "chests"};
    Element<Node> more{this, "more"};
    Element<Node> moreText{this, "moreText"};
    Element<Text> oldCount{this, "oldCount"};
    Element<Text> premiumChoicesCountText{this, "premiumChoicesCountText"};
    Element<Text> premiumChoicesText{this, "premiumChoicesText"};
    Element<Text> diamondsText{this, "diamondsText"};
    Element<Text> fullPrice{this, "fullPrice"};
    Element<Text> priceText{this, "priceText"};
};

// Shows up to three packs side by side. Packs without a position or a price are left out.
class PerUnitOffers : public Panel {
  public:
    using Tapped = std::function<void(const PerUnitOfferRecord& record)>;
    std::vector<PerUnitOfferRecord> Show(bool areDoubled, const Tapped& tapped);

  private:
    Element<PerUnitOffer> offer1{this, "offer1"};
    Element<PerUnitOffer> offer2{this, "offer2"};
    Element<PerUnitOffer> offer3{this, "offer3"};
};

}  // namespace Quenvel
