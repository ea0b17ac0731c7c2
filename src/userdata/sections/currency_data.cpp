#include "userdata/sections/currency_data.h"

#include "core/events/events_manager.h"
#include "core/game_manager.h"
#include "core/time/game_time_service.h"
#include "userdata/events.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

bool IsPrice(int amount) {
    if (amount < 0) spdlog::error("A price can't be negative: {}", amount);
    return amount >= 0;
}

}  // namespace

void CurrencyData::AddDiamonds(int amount) {
    diamondsAmount.Set(Sum(*diamondsAmount, amount));
    EventsManager::Get().Publish(CurrencyAddedEvent{Currency::Diamonds, amount});
}

void CurrencyData::AddTickets(int amount) {
    ticketsAmount.Set(Sum(*ticketsAmount, amount));
    EventsManager::Get().Publish(CurrencyAddedEvent{Currency::Tickets, amount});
    ReaderData& reader = UserData::Get().readerData;
    if (GameManager::Get().OnboardingFlowActive() || reader.isFreeUnlimitedReader) reader.freeTicketsEarned.Add(amount);
}

bool CurrencyData::TrySpendDiamonds(int amount, const SpendingReason& reason) {
    if (!IsPrice(amount)) return false;
    if (diamondsAmount < amount) {
        EventsManager::Get().Publish(DiamondsMissingEvent{amount, reason});
        return false;
    }
    const int balance = diamondsAmount - amount;
    diamondsAmount.Set(balance);
    diamondsSpentAmount.Add(amount);
    EventsManager::Get().Publish(CurrencySpentEvent{Currency::Diamonds, amount, balance, reason});
    if (reason.kind != "chat" && reason.kind != "monthly_checkin")
        UserData::Get().progressionData.spentDiamonds.Add(amount);
    return true;
}

bool CurrencyData::TrySpendTickets(int amount, const SpendingReason& reason) {
    if (!IsPrice(amount)) return false;
    if (UserData::Get().readerData.IsAnyUnlimitedReader()) return true;
    if (ticketsAmount < amount) return false;
    const int balance = ticketsAmount - amount;
    ticketsAmount.Set(balance);
    ticketsSpentCount.Add(amount);
    EventsManager::Get().Publish(CurrencySpentEvent{Currency::Tickets, amount, balance, reason});
    return true;
}

double CurrencyData::SecondsUntilTicketClaim() const {
    return nextTimeClaimTicket->SecondsSince(GameTimeService::Now());
}

}  // namespace Quenvel
