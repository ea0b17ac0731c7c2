#include "story/buttons/vip2_tiers_bubble.h"

#include "analytics/screen_path.h"
#include "economy/memberships/vip2_tiers_window.h"

namespace Quenvel {

void Vip2TiersBubble::OnCreated() {
    FloatingButton::OnCreated();
    StartHiddenIfSeenBefore();
    SubscriptionService::Get().AccessChanged.Connect(this, [this](AccessKind kind, bool isActive) {
        if (kind == AccessKind::VipPass && isActive) Root().SetActive(false);
    });
}

void Vip2TiersBubble::OnButtonClick() { Vip2TiersRule().TryShow(GetScreenPath(), {}); }

}  // namespace Quenvel
