#pragma once

#include "economy/rewards/offer_report.h"
#include "economy/rewards/products.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

struct CrossSaleContinuationData;

// The shop. Remote configuration defines its blocks and their order. They are rebuilt after each purchase. The
// parameter is the place from which the shop was opened.
class ComposedShopWindow : public DefaultAnimatedWindow, public IParametrizedWindow<std::string>, public IOfferWindow {
  public:
    ComposedShopWindow() : DefaultAnimatedWindow("Shop") {}

    void HandleParameters() override;
    void Close() override;
    bool PurchaseMade() const override { return purchaseMade; }
    void SendOfferClosed() override { report->SendClosed(); }

    // Buys a product of one of the blocks.
    void Buy(const GameProduct& product);
    // Like `Buy`, but may first offer the VIP pass instead of a pack of diamonds. Sends `pressed` when the purchase of
    // the pack starts. Calls `bought` after the payment, even if the window has been closed since.
    void BuyPack(const GameProduct& pack, const AnalyticsEvent& pressed, std::function<void()> bought);

  private:
    GameProduct WithPlacement(GameProduct product) const;
    void Purchase(const GameProduct& product, std::function<void()> bought, const CrossSaleContinuationData& offered);
    void OnCreated() override;
    Task<> Open();
    Task<> Connect();
    void Compose();
    void SendShownAnalytics();
    void ScrollToFreeDiamonds();

    Element<Scroll> scrollRect{this, "scrollRect"};
    Element<Node> allContentRT{this, "allContentRT"};
    Element<Node> storeMissing{this, "storeMissing"};
    Element<Button> retryButton{this, "retryButton"};
    Element<Node> freediamondsSection{this, "freediamondsSection"};
    Element<Node> adAllInButton{this, "adAllInButton"};
    Element<Node> subscriptionManagement{this, "subscriptionManagement"};

    std::vector<GameProduct> products;  // in the order of the screen
    std::optional<OfferReport> report;
    bool purchaseMade = false;
    bool isClosing = false;
};

}  // namespace Quenvel
