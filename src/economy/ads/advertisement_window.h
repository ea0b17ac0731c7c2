#pragma once

#include "platform/ads_client.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// Stands where an advertisement would, for as long as a short one takes, and can be left at any time. A real one lies
// over the game, whatever goes on below it.
class AdvertisementWindow : public DefaultAnimatedWindow,
                            public IParametrizedWindow<AdType>,
                            public IOverlayWindow,
                            public IPersistentWindow {
  public:
    // For `AdsClient::play`.
    static Task<bool> Play(AdType type);

    void HandleParameters() override;

  private:
    void Finish();

    Answer<bool> watched;
    Element<Node> promised{this, "promised"};
    Element<Node> unasked{this, "unasked"};
    Element<ProgressBar> bar{this, "bar"};
};

}  // namespace Quenvel
