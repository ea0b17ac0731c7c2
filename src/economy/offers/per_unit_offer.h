#pragma once

#include "economy/offers/offer_pack_window.h"
#include "engine/view/panel.h"

// Packs by what they buy: answers.
namespace Quenvel {

struct PerUnitOfferRecord {
    std::string productId;
    int diamondAmount = 0;
    std::string savePercent;  // a text that holds the number; empty: nothing is saved
    int choicesNumber = 0;
    int id = 0;  // of the place where it stands, from 1

    GameProduct ToProduct(bool isDoubled) const;
    bool IsOnSale() const;
};
BOOST_DESCRIBE_STRUCT(PerUnitOfferRecord, (), (productId, diamondAmount, savePercent, choicesNumber, id))

struct PerUnitOffersConfig {
    std::vector<PerUnitOfferRecord> specialOffers2Datas;
    std::string buttonKey;
};
BOOST_DESCRIBE_STRUCT(PerUnitOffersConfig, (), (specialOffers2Datas, buttonKey))

// One pack: how many answers it pays for, and what one of them costs then.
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

// Three of them side by side. Those that have no place or no price are left out.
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
