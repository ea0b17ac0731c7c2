#include "economy/rewards/balance_text.h"

#include "core/events/events_manager.h"
#include "economy/rewards/free_tickets_tracker.h"
#include "engine/view/attributes.h"
#include "ui/motion/flight_target.h"
#include "ui/widgets/timer_text.h"
#include "userdata/events.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

static bool HasUnlimitedReading() { return UserData::Get().readerData.IsAnyUnlimitedReader(); }

BalanceText::BalanceText(const boost::json::value& attributeValue)
    : currency(Attribute::OneOf<Currency>(attributeValue,
                                          {{"diamonds", Currency::Diamonds}, {"tickets", Currency::Tickets}})) {}

void BalanceText::OnCreated() {
    UserData* const data = UserData::Find();
    if (!data) return;
    const auto onChanged = [this](const auto&...) { OnBalanceChanged(); };
    if (currency == Currency::Diamonds) {
        data->currencyData.diamondsAmount.Changed.Connect(this, onChanged);
        return;
    }
    Object().Add<TimerText>(boost::json::object{{"units", "ms"}, {"twoDigits", "ms"}});
    data->currencyData.ticketsAmount.Changed.Connect(this, onChanged);
    ReaderData& reader = data->readerData;
    for (Signal<const bool&>* const changed :
         {&reader.UnlimitedReaderStateChanged, &reader.FreeUnlimitedReaderStateChanged,
          &reader.PremiumUnlimitedReaderStateChanged, &reader.TempUnlimitedReaderStateChanged,
          &data->premiumData.isUltimateSubscriber.Changed})
        changed->Connect(this, onChanged);
    EventsManager::Get().Subscribe<PlayerDataMergedEvent>(this, onChanged);  // merging raises none of these signals
    if (FreeTicketsTracker* const tracker = FreeTicketsTracker::Find()) tracker->TimerStarted.Connect(this, onChanged);
}

int BalanceText::Balance() const {
    const CurrencyData& owned = UserData::Get().currencyData;
    return currency == Currency::Diamonds ? owned.diamondsAmount : owned.ticketsAmount;
}

void BalanceText::OnBalanceChanged() {
    if (!IsRunning()) return;
    CancelTasks();
    if (Balance() == shownAmount)
        Show();
    else
        Run(CountTo(Balance()));
}

Task<> BalanceText::CountTo(int balance) {
    constexpr int steps = 15;
    const int step = std::max(std::abs(balance - shownAmount) / steps, 1);
    co_await NextFrame();  // a flight begins after the balance has changed
    if (IsRewardFlying()) co_await Seconds(flightSeconds);
    for (int i = 0; i < steps && shownAmount != balance; ++i) {
        shownAmount += std::clamp(balance - shownAmount, -step, step);
        ShowAmount(shownAmount);
        co_await Seconds(1 / 30.);
    }
    Show();
}

void BalanceText::Show() {
    if (!UserData::Find()) return;
    shownAmount = Balance();
    TimerText* const timer = Object().Find<TimerText>();
    const FreeTicketsTracker* const tracker = FreeTicketsTracker::Find();
    if (timer && shownAmount == 0 && !HasUnlimitedReading() && tracker && tracker->IsRunning())
        return timer->StartCountdownTo(tracker->NextTicketTime());
    ShowAmount(shownAmount);
}

void BalanceText::ShowAmount(int amount) {
    if (TimerText* const timer = Object().Find<TimerText>()) timer->UpdateTimer(false, 0);
    constexpr int maxDiamonds = 1'000'000;
    constexpr int maxTickets = 10'000;
    std::string text = std::to_string(amount);
    if (currency == Currency::Diamonds && amount > maxDiamonds) text = "1M+";
    if (currency == Currency::Tickets && (amount > maxTickets || HasUnlimitedReading())) text = "∞";
    static_cast<Node&>(Object()).SetText(text);
}

}  // namespace Quenvel
