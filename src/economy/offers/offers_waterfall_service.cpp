#include "economy/offers/offers_waterfall_service.h"

#include "analytics/screen_path.h"
#include "core/game_core.h"
#include "economy/shop/shop_defaults.h"
#include "userdata/events.h"

namespace Quenvel {

OffersWaterfallService::OffersWaterfallService() {
    GameCore::Events().Subscribe<DiamondsMissingEvent>(this,
                                                       [this](const DiamondsMissingEvent&) { RestartWaterfall(); });
}

void OffersWaterfallService::RestartWaterfall() { ShopDefaults::OpenShop(GetScreenPath()); }

}  // namespace Quenvel
