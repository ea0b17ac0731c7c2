#include "analytics/bus_reports.h"

#include <cmath>

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/currency.h"
#include "analytics/events/offers.h"
#include "analytics/events/session.h"
#include "analytics/events/startup.h"
#include "analytics/screen_path.h"
#include "core/config/pay_segment.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "platform/cloud_analytics.h"
#include "userdata/events.h"

namespace Quenvel {

namespace {

void Send(AnalyticsEvent event) { AnalyticsSender::SendEvent(std::move(event)); }
void Set(const UserProperty& property) { AnalyticsSender::SetUserProperty(property); }

void Report(const LoadTimeMeasuredEvent& time) {
    Send(events::LoadTimeMeasured(time.group, time.measure, time.value, time.extra));
}
void Report(const ElapsedTimeEvent& time) { Send(events::ElapsedTime(time.step, time.milliseconds)); }
void Report(const ServicesInitTimeoutEvent& late) { Send(events::ServicesInitTimeout(late.services)); }

void Report(const RemoteValueLoadedEvent& loaded) {
    Set(properties::ConfigValue(loaded.name, loaded.value));
    Send(events::ConfigValue(loaded.name, loaded.value));
}

void Report(const SignedInEvent& player) {
    Set(properties::CloudUserId(player.userId));
    Set(properties::UserId(player.userId));
    if (player.isNewAccount) Set(properties::NewAccount());
}

void Report(const CurrencyAddedEvent& added) {
    Set(added.currency == Currency::Diamonds ? properties::DiamondsBalance(added.amount)
                                             : properties::CurrencyBalance(added.amount));
}

void Report(const CurrencySpentEvent& spent) {
    const bool diamonds = spent.currency == Currency::Diamonds;
    Send(events::BalanceSpent2({.amount = spent.amount,
                                .currency = diamonds ? "diamond" : "ticket",
                                .itemType = spent.reason.itemName,
                                .itemId = spent.reason.itemDetail,
                                .place = spent.reason.source,
                                .balanceAfter = spent.balance,
                                .kind = spent.reason.kind}));
    Set(diamonds ? properties::DiamondsSpent(spent.amount) : properties::TicketsSpent(spent.amount));
    Set(diamonds ? properties::DiamondsNow(spent.balance) : properties::TicketsNow(spent.balance));
    if (!diamonds) Send(events::SpentTicketsOnChapter(spent.amount, spent.reason.source));
}

void Report(const SessionRegisteredEvent& session) {
    Send(events::SessionCount(session.sessionCount));
    Send(events::SessionCounted(session.sessionCount));
    Set(properties::SessionCount(session.sessionCount));
    if (session.firstSessionLength) Set(properties::FirstSessionLength(*session.firstSessionLength));
    Send(events::SessionCompleted(session.sessionsInDay, session.lastSessionLength));
    Send(events::SessionStarted(session.sessionsInDay, "", AnalyticsContext::Get().lastLinkTarget));
}

void Report(const MotivationPointsAddedEvent& added) {
    const std::string emotion = boost::describe::enum_to_string(added.type, "");
    Send(events::OfferRewardClaimed2({.amount = added.points,
                                      .type = emotion,
                                      .balanceAfter = added.total,
                                      .source = "story",
                                      .detail = "emotion",
                                      .isFree = true,
                                      .place = GetScreenPath()}));
    Set(properties::EmotionPoints(emotion, added.total));
}

// The player's data stores the value as a float: without rounding, 4.99 would be reported as 4.989999771118164.
void Report(const LargestPurchaseEvent& purchase) {
    Set(properties::MaxPurchaseValue(std::round(purchase.value * 100.0) / 100));
}

void Report(const PaySegmentChangedEvent& changed) {
    Send(events::SegmentUpdated());
    Set(properties::PaySegment(GetDescription(changed.segment)));
    Send(events::OfferSegmentSet2(*UserData::Get().offerData.offersSequenceData));
}

template <class... Event>
void ReportAll(Owner* owner) {
    (EventsManager::Get().Subscribe<Event>(owner, [](const Event& event) { Report(event); }), ...);
}

}  // namespace

BusReports::BusReports() {
    constexpr double sessionTimeout = 5 * 60;
    if (CloudAnalytics* const cloud = CloudAnalytics::Find()) cloud->SetSessionTimeout(sessionTimeout);
    ReportAll<LoadTimeMeasuredEvent, ElapsedTimeEvent, ServicesInitTimeoutEvent, RemoteValueLoadedEvent, SignedInEvent,
              CurrencyAddedEvent, CurrencySpentEvent, SessionRegisteredEvent, MotivationPointsAddedEvent,
              LargestPurchaseEvent, PaySegmentChangedEvent>(this);
}

}  // namespace Quenvel
