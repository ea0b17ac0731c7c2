#pragma once

#include "economy/rewards/offer_report.h"
#include "economy/rewards/products.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

struct CrossSaleContinuationData;

// The shop. Remote configuration says what stands in it, and in which order; after a purchase it is built anew. The
// parameter is the place that asked for it.
class ComposedShopWindow : public DefaultAnimatedWindow, public IParametrizedWindow<std::string>, public IOfferWindow {
  public:
    ComposedShopWindow() : DefaultAnimatedWindow("Shop") {}

    void HandleParameters() override;
    void Close() override;
    bool PurchaseMade() const override { return purchaseMade; }
    void SendOfferClosed() override { report->SendClosed(); }

    // For the blocks. `bought` notes in the player's data what they remember of a purchase: the window may be gone
    // then.
    void Buy(const GameProduct& product);
    // The season ticket may be offered first, and take the place of a pack of diamonds. `pressed` is reported when the
    // pack's purchase begins.
    void BuyPack(const GameProduct& pack, const AnalyticsEvent& pressed, std::function<void()> bought);

  private:
    void Purchase(const GameProduct& product, std::function<void()> bought, const CrossSaleContinuationData& offered);
    void OnCreated() override;
    Task<> Open();
    Task<> Connect();
    void Compose();
    void SendShownAnalytics();
    void ShowWayToFreeDiamonds();
    void ScrollToFreeDiamonds();

    Element<Scroll> scrollRect{this, "scrollRect"};
    Element<Node> allContentRT{this, "allContentRT"};
    Element<Node> storeMissing{this, "storeMissing"};
    Element<Button> retryButton{this, "retryButton"};
    Element<Node> freediamondsSection{this, "freediamondsSection"};
    Element<Node> adAllInButton{this, "adAllInButton"};
    Element<Node> subscriptionManagement{this, "subscriptionManagement"};

    std::vector<GameProduct> products;  // as they stand
    std::optional<OfferReport> report;
    bool purchaseMade = false;
    bool isClosing = false;
};

}  // namespace Quenvel
