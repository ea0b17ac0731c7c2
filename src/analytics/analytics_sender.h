#pragma once

#include <deque>

#include "analytics/bus_reports.h"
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

  private:
    void Send(AnalyticsEvent event);
    Task<> DispatchWaiting();
    void DispatchOldest();
    void Dispatch(const AnalyticsEvent& event);

    std::deque<AnalyticsEvent> waiting;
    int dispatching = 0;
    Tasks pump;
    BusReports busReports;
};

}  // namespace Quenvel
