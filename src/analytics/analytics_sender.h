#pragma once

#include <deque>

#include "analytics/event.h"
#include "analytics/user_property.h"
#include "core/game.h"
#include "engine/loop/task.h"

namespace Quenvel {

// Sends events and user properties to the analytics services. Events keep their order, and are queued until all
// services that they report on have started (AnalyticsContext::isReady). The next event after that starts the sending
// of the queue, one event per frame; if the game has lost the focus, all at once.
//     AnalyticsSender::SendEvent(events::WindowClose("Shop"));
//     AnalyticsSender::SetUserProperty(properties::TicketsNow(tickets));
class AnalyticsSender : public Singleton<AnalyticsSender> {
  public:
    // These never throw. Without a running game they report nothing.
    static void SendEvent(AnalyticsEvent event);
    static void SetUserProperty(const UserProperty& property);

    // Saves this installation's ID with the player's data, and reports it.
    static void RegisterInstallationId(std::string_view id);
    // Saves and reports whether marketing brought the player. Once this is true, it never changes.
    static void SetMarketingAttribution(bool isMarketing, bool isFromPushApi);

  private:
    static Task<> SaveAttribution(bool isMarketing, bool isFromPushApi);
    void Send(AnalyticsEvent event);
    Task<> DispatchPending();
    void DispatchOldest();
    void Dispatch(const AnalyticsEvent& event);

    std::deque<AnalyticsEvent> pending;
    int dispatchDepth = 0;
    Tasks dispatcher;
    Tasks attribution;
};

}  // namespace Quenvel
