#include "userdata/sections/offers_data.h"

#include "core/events/events_manager.h"
#include "core/time/game_time_service.h"
#include "userdata/events.h"

namespace Quenvel {

int PremiumSubForCheapUsersSaveData::GetShownInCurrentSession(int session) {
    if (shownInCurrentSession != 0 && lastShownInSession != session) shownInCurrentSession.Set(0);
    return shownInCurrentSession;
}

void PremiumSubForCheapUsersSaveData::OnOfferShown(int session) {
    if (lastShownInSession.Set(session)) shownInCurrentSession.Set(0);
    lastShownTime.Set(GameTimeService::Now());
    shownInCurrentSession.Add(1);
    shownInTotal.Add(1);
}

int OffersData::IncrementAnalyticsOfferShown(const std::string& offer) {
    const int shown = ++analyticsOffersShownData.Edit()[offer];
    analyticsOffersShownData.Save();
    return shown;
}

void OffersData::AddMotivationPoints(EmotionsType type, int points) {
    const int total = motivationPoints.Add(type, points);
    EventsManager::Get().Publish(MotivationPointsAddedEvent{type, points, total});
}

}  // namespace Quenvel
