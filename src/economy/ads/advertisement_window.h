#pragma once

#include "platform/ads_client.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// A placeholder for a real ad. It takes as long as a short one and can be closed at any time. Like a real one, it stays
// on top of everything that the game shows.
class AdvertisementWindow : public DefaultAnimatedWindow,
                            public IParametrizedWindow<AdType>,
                            public IOverlayWindow,
                            public IPersistentWindow,
                            public IOutsideWindow {
  public:
    // Shows the placeholder. Assigned to `AdsClient::play`.
    static Task<bool> Play(AdType type);

    void HandleParameters() override;

  private:
    void Finish();

    Promise<bool> watched;
    Element<Node> promised{this, "promised"};
    Element<Node> unasked{this, "unasked"};
    Element<ProgressBar> bar{this, "bar"};
};

}  // namespace Quenvel
