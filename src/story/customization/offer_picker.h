#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/view/panel.h"

namespace Quenvel {

// An offer as the player sees it.
struct PickedOffer {
    PicturePtr picture;    // on the offer's page
    PicturePtr thumbnail;  // on the offer's cell
    Rect view;             // the part of `thumbnail` that the cell shows; empty for all of it
    std::string title;
    std::string description;
    std::string confirm;  // text of the confirm button
    int price = 0;
    std::string freeText;  // shown on the cell in place of a price
};

// A cell of the strip below the pages.
class OfferCell : public Panel {
  public:
    void Show(const PickedOffer& offer, float width, bool showsPrice);
    void ShowPrice(const PickedOffer& offer);

    Element<Pic> thumbnail{this, "thing"};
    Element<Node> caption{this, "caption"};
    Element<Node> diamond{this, "diamond"};
    Element<Node> owned{this, "owned"};
    Element<Text> price{this, "price"};
};

// Large pictures to swipe through, a cell for each of them below, and the button that takes the current one. Drawn by
// the layout functions in ui/style/wardrobe.lua.
class OfferPicker : public Panel {
  public:
    void Show(std::vector<PickedOffer> newOffers);  // starts with the first one
    Signal<int> Shown;                              // the current index; also raised by `Show`
    Signal<int> Confirmed;
    void ShowMissingDiamonds();

  private:
    void OnCreated() override;
    void GoTo(int index);
    void OnPageChanged(int newPage);
    void ShowCurrent();
    void ShowPrices();

    Element<Scroll> pageScroll{this, "pages"};
    Copies<Node> pages{this, "page"};
    Element<Scroll> cellScroll{this, "cells"};
    Copies<OfferCell> cells{this, "cell"};
    Element<Button> leftArrow{this, "leftArrow", Optional};
    Element<Button> rightArrow{this, "rightArrow", Optional};
    Element<Text> counter{this, "counter"};
    Element<Text> title{this, "title"};
    Element<Text> description{this, "description"};
    Element<Button> confirmFree{this, "confirmFree"};
    Element<Button> confirmPaid{this, "confirmPaid"};
    Element<Node> wallet{this, "wallet"};
    Element<Node> sparks{this, "sparks"};

    std::vector<PickedOffer> offers;
    int current = 0;
    int target = -1;  // the page being scrolled to, or -1; pages on the way are ignored
};

}  // namespace Quenvel
