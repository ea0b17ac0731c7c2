#include "core/events/events_manager.h"
#include "core/time/game_time_service.h"
#include "tests/ui/widgets/widget_test.h"
#include "userdata/events.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

class FreeTicketsTest : public WidgetTest {
  protected:
    static CurrencyData& Owned() { return UserData::Get().currencyData; }
    void Wait(double hours) {
        game->engine.loop.SetNow(GameTimeService::Now().PlusSeconds(hours * 3600));
        game.RunFor(2);
    }
    void RestartAt(DateTime now) {
        game.Restart();
        game->engine.loop.SetNow(now);
        game.Start();
    }
    // Minutes until the next ticket, or 0 if no countdown is running.
    static int MinutesLeft() {
        const DateTime start = Owned().freeTicketsTrackerStartTime;
        if (start == DateTime()) return 0;
        return static_cast<int>(std::lround(60 - GameTimeService::Now().SecondsSince(start) / 60));
    }
};

TEST_F(FreeTicketsTest, ClosedGameEarnsATicketPerHourUpToThree) {
    const struct {
        int balance;
        double hours;
        int expected;
        int minutesLeft;
    } cases[] = {
        {0, 0.5, 0, 30}, {0, 1, 1, 60}, {0, 2.5, 2, 30},  {0, 3, 3, 0}, {0, 50, 3, 0},  {1, 5, 3, 0},
        {2, 1.5, 3, 30}, {2, 2, 3, 60}, {1, 1.75, 2, 15}, {3, 2, 3, 0}, {0, -5, 0, 60},  // the clock was set back
    };
    for (const auto& [balance, hours, expected, minutesLeft] : cases) {
        SCOPED_TRACE(fmt::format("{} tickets, {} hours", balance, hours));
        const DateTime now = GameTimeService::Now();
        Owned().ticketsAmount.Set(balance);
        Owned().freeTicketsTrackerStartTime.Set(now);
        RestartAt(now.PlusSeconds(hours * 3600));
        EXPECT_EQ(Owned().ticketsAmount, expected);
        EXPECT_NEAR(MinutesLeft(), minutesLeft, 1);
    }
}

TEST_F(FreeTicketsTest, TicketsArriveHourlyWhilePlaying) {
    Owned().ticketsAmount.Set(0);
    game.RunFor(1);
    Wait(1);
    EXPECT_EQ(Owned().ticketsAmount, 1);
    Wait(1);
    EXPECT_EQ(Owned().ticketsAmount, 2);
    Owned().ticketsAmount.Set(3);  // the running countdown continues
    Wait(1);
    EXPECT_EQ(Owned().ticketsAmount, 4);
    Wait(3);
    EXPECT_EQ(Owned().ticketsAmount, 4);
    EXPECT_EQ(MinutesLeft(), 0);

    Owned().ticketsAmount.Set(0);
    Wait(-24);  // the clock was set back
    EXPECT_NEAR(MinutesLeft(), 60, 1);
    Wait(1);
    EXPECT_EQ(Owned().ticketsAmount, 1);

    Owned().ticketsAmount.Set(1);
    UserData::Get().readerData.SetPremiumUnlimitedReader(true);
    Wait(2);
    EXPECT_EQ(Owned().ticketsAmount, 1);
    UserData::Get().readerData.SetPremiumUnlimitedReader(false);
    Wait(1);
    EXPECT_EQ(Owned().ticketsAmount, 2);
}

// As when a laptop was closed for some hours.
TEST_F(FreeTicketsTest, SuspendedGameEarnsNoMoreThanThreeTickets) {
    Owned().ticketsAmount.Set(0);
    game.RunFor(1);
    Wait(5);
    EXPECT_EQ(Owned().ticketsAmount, 3);
    EXPECT_EQ(MinutesLeft(), 0);
    Wait(1);
    EXPECT_EQ(Owned().ticketsAmount, 3);
}

TEST_F(FreeTicketsTest, CountdownFollowsAnotherDevice) {
    Owned().ticketsAmount.Set(0);
    game.RunFor(1);
    Wait(0.5);
    Owned().freeTicketsTrackerStartTime.Edit() = GameTimeService::Now();
    EventsManager::Get().Publish(PlayerDataMergedEvent());
    Wait(0.75);
    EXPECT_EQ(Owned().ticketsAmount, 0);
    EXPECT_EQ(MinutesLeft(), 15);
    Wait(0.25);
    EXPECT_EQ(Owned().ticketsAmount, 1);
    UserData::Get().readerData.isPremiumUnlimitedReader.Edit() = true;  // the player has joined there
    EventsManager::Get().Publish(PlayerDataMergedEvent());
    Wait(1);
    EXPECT_EQ(Owned().ticketsAmount, 1);
}

TEST_F(FreeTicketsTest, WalletShowsBalancesAndCountdown) {
    Owned().diamondsAmount.Set(300);
    Owned().ticketsAmount.Set(7);
    Show(R"(Wallet { "wallet", diamonds = "", tickets = "", anchor = "center" })");
    EXPECT_EQ(TextOf("diamonds"), "300");
    EXPECT_EQ(TextOf("tickets"), "7");

    Owned().diamondsAmount.Set(0);
    game.RunFor(0.2);
    EXPECT_NE(TextOf("diamonds"), "0");  // the number is still counting down
    game.RunFor(0.5);
    EXPECT_EQ(TextOf("diamonds"), "0");
    Owned().diamondsAmount.Set(1'000'001);
    game.RunFor(1);
    EXPECT_EQ(TextOf("diamonds"), "1M+");

    Owned().ticketsAmount.Set(0);
    game.RunFor(1);
    Wait(0.25);
    EXPECT_EQ(TextOf("tickets").substr(0, 3), "44:");  // time until the next ticket
    for (Stored<bool>* const pass :
         {&UserData::Get().readerData.isUnlimitedReader, &UserData::Get().premiumData.isUltimateSubscriber}) {
        pass->Set(true);
        game.RunFor(0.1);
        EXPECT_EQ(TextOf("tickets"), "∞");
        pass->Set(false);
    }
    UserData::Get().readerData.isUnlimitedReader.Edit() = true;  // bought on another device
    EventsManager::Get().Publish(PlayerDataMergedEvent());
    EXPECT_EQ(TextOf("tickets"), "∞");
    UserData::Get().readerData.isUnlimitedReader.Edit() = false;
    Owned().ticketsAmount.Set(2);
    game.RunFor(1);
    EXPECT_EQ(TextOf("tickets"), "2");
}

}  // namespace
}  // namespace Quenvel
