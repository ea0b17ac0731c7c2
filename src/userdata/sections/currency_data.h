#pragma once

#include <string>

#include "userdata/sections/kinds.h"
#include "userdata/stored.h"

namespace Quenvel {

// Diamonds pay for answers, looks and photos; tickets open chapters.
class CurrencyData : public Section {
  public:
    using Section::Section;

    Followed<int> diamondsAmount{this, "DiamondsAmount", Write::Changed};
    Followed<int> ticketsAmount{this, "TicketsAmount", Write::Changed};
    Stored<int> diamondsSpentAmount{this, "DiamondsSpentAmount"};
    Stored<int> ticketsSpentCount{this, "TicketsSpentCount"};
    Stored<DateTime> nextTimeClaimTicket{this, "NextTimeClaimTicket", Write::Changed};
    Stored<DateTime> freeTicketsTrackerStartTime{this, "FreeTicketsTrackerStartTime", Write::Changed};
    Stored<bool> timerWasStart{this, "TimerWasStart"};

    // Raised with the balance whenever the database reports it.
    Signal<const int&>& DiamondsAmountChanged = diamondsAmount.Reported;
    // Raised with the balance immediately, and again when the database reports it.
    Signal<const int&>& TicketsAmountChanged = ticketsAmount.Changed;

    void AddDiamonds(int amount);
    void AddTickets(int amount);

    // Return false and spend nothing if the balance is too low. Players with unlimited reading don't need tickets.
    bool TrySpendDiamonds(int amount, const SpendingReason& reason);
    bool TrySpendTickets(int amount, const SpendingReason& reason);

    double SecondsUntilTicketClaim() const;
    bool IsTicketClaimWaitLong() const { return SecondsUntilTicketClaim() > 298; }
    bool CanClaimTicket() const { return SecondsUntilTicketClaim() <= 0; }
};

}  // namespace Quenvel
