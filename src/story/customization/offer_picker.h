#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/view/panel.h"

namespace Quenvel {

// Something to choose, as the reader sees it.
struct PickedOffer {
    PicturePtr picture;  // on a page of its own
    PicturePtr thing;    // on its cell
    Rect view;           // what of it the cell shows; empty: all
    std::string title;
    std::string description;
    std::string confirm;  // says the button
    int price = 0;
    std::string whenFree;  // what the cell says in place of a price
};

// A cell of the strip below the pages.
class OfferCell : public Panel {
  public:
    void Show(const PickedOffer& offer, float width, bool showsPrice);

    Element<Pic> thing{this, "thing"};
    Element<Node> caption{this, "caption"};
    Element<Node> diamond{this, "diamond"};
    Element<Node> owned{this, "owned"};
    Element<Text> price{this, "price"};
};

// Large pictures to leaf through, a cell for each of them below, and the button that takes the one that is shown. Its
// layout is made of the pieces in style/wardrobe.lua.
class OfferPicker : public Panel {
  public:
    void Show(std::vector<PickedOffer> newOffers);  // begins with the first
    Signal<int> Shown;                              // also at each `Show`
    Signal<int> Confirmed;

    int Current() const { return current; }
    void ShowMissingDiamonds();

  private:
    void OnCreated() override;
    void GoTo(int place);
    void OnPageChanged(int newPage);
    void ShowCurrent();

    Element<Scroll> pages{this, "pages"};
    Copies<Node> page{this, "page"};
    Element<Scroll> cells{this, "cells"};
    Copies<OfferCell> cell{this, "cell"};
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
    int target = -1;  // pages on the way to it don't count
};

}  // namespace Quenvel
