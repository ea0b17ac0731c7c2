#include "economy/rewards/free_tickets_tracker.h"

#include <algorithm>

#include "core/time/game_time_service.h"
#include "core/time/timed_actions_service.h"
#include "economy/rewards/reward_service.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr double hour = 3600;
constexpr int enough = 3;  // tickets, at which no further hour begins

Stored<DateTime>& StartTime() { return UserData::Get().currencyData.freeTicketsTrackerStartTime; }
int Balance() { return UserData::Get().currencyData.ticketsAmount; }
bool NeedsNone() {
    const ReaderData& reader = UserData::Get().readerData;
    return reader.isPremiumUnlimitedReader || reader.isTempUnlimitedReader;
}

}  // namespace

FreeTicketsTracker::FreeTicketsTracker() {
    UserData& data = UserData::Get();
    if (Balance() < enough && !NeedsNone() && *StartTime() != DateTime()) PayHours(0);
    data.currencyData.ticketsAmount.Changed.Connect(this, [this](const int&) { Follow(); });
    for (Signal<const bool&>* const changed :
         {&data.readerData.PremiumUnlimitedReaderStateChanged, &data.readerData.TempUnlimitedReaderStateChanged})
        changed->Connect(this, [this](const bool&) { Follow(); });
    Follow();
}

DateTime FreeTicketsTracker::NextTicketTime() const { return StartTime()->PlusSeconds(hour); }

// An hour that has begun goes on at three tickets, not at more.
void FreeTicketsTracker::Follow() {
    if (NeedsNone() || Balance() > (IsRunning() ? enough : enough - 1))
        Stop();
    else if (!IsRunning())
        Start();
}

void FreeTicketsTracker::Start() {
    const DateTime now = GameTimeService::Now();
    // A start that is still to come was written before the clock was set back.
    if (*StartTime() == DateTime() || *StartTime() > now) StartTime().Set(now);
    timer.Disconnect();
    timer = GameServices::Get<TimedActionsService>().AddDateActions(
        this, NextTicketTime(), [this] { PayHours(1); },
        [this] {
            if (*StartTime() > GameTimeService::Now()) Start();
        });
    TimerStarted.Raise();
}

void FreeTicketsTracker::Stop() {
    timer.Disconnect();
    StartTime().Set(DateTime());
}

// For every full hour since the start. First the hours count as paid; the new balance then begins the next one.
void FreeTicketsTracker::PayHours(int atLeast) {
    timer.Disconnect();
    constexpr double rounding = 1;  // moments to come are kept in whole seconds
    const double waited = GameTimeService::Now().SecondsSince(StartTime()) + rounding;
    const int hours = std::clamp(static_cast<int>(waited / hour), 0, enough);
    const int tickets = std::max(atLeast, std::min(hours, enough - Balance()));
    StartTime().Set(Balance() + tickets < enough ? StartTime()->PlusSeconds(hours * hour) : DateTime());
    if (tickets > 0)
        GameServices::Get<RewardService>().GrantRewards({RewardFactory::CreateTickets(tickets)},
                                                        {.analytics = {"free_ticket", "timer", "free_ticket"}});
}

}  // namespace Quenvel
