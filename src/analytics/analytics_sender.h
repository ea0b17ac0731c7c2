#pragma once

#include <deque>

#include "analytics/event.h"
#include "analytics/user_property.h"
#include "engine/loop/task.h"

namespace Quenvel {

// Reports what happens in the game, in the order of sending. Events wait until everything that they tell about has
// started (AnalyticsContext::isReady); the next event after that takes them along, one in each frame.
//     AnalyticsSender::SendEvent(events::ShopOpen(GetScreenPath()));
//     AnalyticsSender::SetUserProperty(properties::TicketsNow(tickets));
class AnalyticsSender {
  public:
    // Both never fail their caller, and report nothing when no game runs.
    static void SendEvent(AnalyticsEvent event);
    static void SetUserProperty(const UserProperty& property);

    // The cloud platform's id of this installation: kept with the player's data, and reported.
    static void RegisterInstallationId(std::string_view id);
    // What brought the player, once it is known. The first answer that says marketing stays.
    static void SetMarketingAttribution(bool isMarketing, bool isFromPushApi);

  private:
    static Task<> KeepAttribution(bool isMarketing, bool isFromPushApi);
    void Send(AnalyticsEvent event);
    Task<> DispatchWaiting();
    void DispatchOldest();
    void Dispatch(const AnalyticsEvent& event);

    std::deque<AnalyticsEvent> waiting;
    int dispatching = 0;
    Tasks pump;
    Tasks attribution;
};

}  // namespace Quenvel
