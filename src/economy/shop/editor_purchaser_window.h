#pragma once

#include <array>

#include "engine/view/toggle.h"
#include "platform/local_platform.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// A placeholder for the purchase dialog of the device's store. Testers can make the purchase fail. Like the real
// dialog, it stays in front of the game: rewards wait for its end, and their windows couldn't be closed in front of it.
class EditorPurchaserWindow : public DefaultAnimatedWindow,
                              public IParametrizedWindow<PaymentRequest>,
                              public IOverlayWindow,
                              public IForemostWindow,
                              public IOutsideWindow {
  public:
    // Shows the dialog. Assigned to `LocalPlatform::ask`.
    static Task<std::optional<StoreFailure>> Ask(PaymentRequest question);

    void HandleParameters() override;

  private:
    void OnCreated() override;
    void ShowPack();
    void ShowMembership(const MembershipPackage& package);
    void KeepBuyButtonFromFinger();
    void Pay();

    Promise<std::optional<StoreFailure>> result;  // nullopt if the player has paid
    Element<Node> ticket{this, "ticket"};
    Element<Pic> icon{this, "icon"};
    Element<Text> productNameText{this, "productNameText"};
    Element<Text> terms{this, "terms"};
    Element<Text> productPriceText{this, "productPriceText"};
    Element<Node> responseDropdown{this, "responseDropdown"};
    Element<Toggle> paid{this, "paid"};
    Element<Toggle> owned{this, "owned"};
    Element<Node> stub{this, "stub"};
    Element<Button> applyButton{this, "applyButton"};
};

}  // namespace Quenvel
