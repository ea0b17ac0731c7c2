#include "economy/rewards/free_tickets_tracker.h"

#include <algorithm>

#include "core/events/events_manager.h"
#include "core/time/game_time_service.h"
#include "core/time/timed_actions_service.h"
#include "economy/rewards/reward_service.h"
#include "userdata/events.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr double hour = 3600;
constexpr int maxFreeTickets = 3;  // no new countdown starts at this balance

Stored<DateTime>& StartTime() { return UserData::Get().currencyData.freeTicketsTrackerStartTime; }
int Balance() { return UserData::Get().currencyData.ticketsAmount; }
bool HasTemporaryUnlimitedReading() {
    const ReaderData& reader = UserData::Get().readerData;
    return reader.isPremiumUnlimitedReader || reader.isTempUnlimitedReader;
}

}  // namespace

FreeTicketsTracker::FreeTicketsTracker() {
    UserData& data = UserData::Get();
    if (Balance() >= maxFreeTickets || HasTemporaryUnlimitedReading())
        Stop();
    else if (*StartTime() != DateTime())
        GrantTickets(0);
    data.currencyData.ticketsAmount.Changed.Connect(this, [this](const int&) { Update(); });
    for (Signal<const bool&>* const changed :
         {&data.readerData.PremiumUnlimitedReaderStateChanged, &data.readerData.TempUnlimitedReaderStateChanged})
        changed->Connect(this, [this](const bool&) { Update(); });
    // Another device may have restarted the countdown, or ended it.
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, [this](const PlayerDataMergedEvent&) {
        if (*StartTime() == DateTime()) timer.Disconnect();
        if (IsRunning()) Start();
        Update();
    });
    Update();
}

DateTime FreeTicketsTracker::NextTicketTime() const { return StartTime()->PlusSeconds(hour); }

// A countdown that is already running continues at exactly three tickets, but stops above that.
void FreeTicketsTracker::Update() {
    if (HasTemporaryUnlimitedReading() || (IsRunning() && Balance() > maxFreeTickets))
        Stop();
    else if (!IsRunning() && Balance() < maxFreeTickets)
        Start();
}

void FreeTicketsTracker::Start() {
    const DateTime now = GameTimeService::Now();
    // A start time in the future means that the clock has been set back since.
    if (*StartTime() == DateTime() || *StartTime() > now) StartTime().Set(now);
    timer.Disconnect();
    timer = TimedActionsService::Get().AddDateActions(
        this, NextTicketTime(),
        [this] {
            GrantTickets(1);
            if (Balance() >= maxFreeTickets) Stop();
        },
        [this] {
            if (*StartTime() > GameTimeService::Now()) Start();
        });
    TimerStarted.Raise();
}

void FreeTicketsTracker::Stop() {
    timer.Disconnect();
    StartTime().Set(DateTime());
}

// Grants one ticket for every full hour since the start. The rest of an hour counts towards the next ticket, even if
// its countdown begins later. The new start time is stored first, because the new balance may begin it at once.
void FreeTicketsTracker::GrantTickets(int minTickets) {
    timer.Disconnect();
    constexpr double rounding = 1;  // timed actions run on whole seconds, so they may be slightly early
    const double elapsed = GameTimeService::Now().SecondsSince(StartTime()) + rounding;
    const int hours = std::clamp(static_cast<int>(elapsed / hour), 0, maxFreeTickets);
    const int tickets = std::max(minTickets, std::min(hours, maxFreeTickets - Balance()));
    const DateTime start = *StartTime();
    StartTime().Set(hours < maxFreeTickets ? start.PlusSeconds(hours * hour) : DateTime());
    for (int i = 0; i < tickets; ++i)  // another device may grant the ticket of the same hour
        RewardService::Get().GrantRewards(
            {RewardFactory::CreateTickets(1)},
            {.analytics = {"free_ticket", "timer", ""},
             .once = "free ticket " + start.PlusSeconds(i * hour).Format("MM-dd HH:mm:ss")});
}

}  // namespace Quenvel
