#include "core/events/events_manager.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace Quenvel {
namespace {

struct Rang {};
struct Other {};

struct Listener : Owner {
    Listener(std::string& target, std::string label) : log(target), name(std::move(label)) {}
    void OnRang() {
        log += name;
        if (meanwhile) meanwhile();
    }
    std::string& log;
    std::string name;
    std::function<void()> meanwhile;
};

class EventsManagerTest : public testing::Test {
  protected:
    EventsManager events;
    std::string log;
    Listener a{log, "A"}, b{log, "B"}, c{log, "C"}, d{log, "D"};

    Connection Add(Listener& listener) { return events.Subscribe<Rang>(&listener, &Listener::OnRang); }
    std::string Ring() {
        log.clear();
        events.Publish(Rang());
        return log;
    }
};

TEST_F(EventsManagerTest, NewHandlersTakeFreedSlots) {
    EXPECT_EQ(Ring(), "");
    Add(a);
    {
        Listener shortLived(log, "X");
        Add(shortLived);
        Add(c);
        EXPECT_EQ(Ring(), "AXC");
    }
    EXPECT_EQ(Ring(), "AC");
    Add(d);
    EXPECT_EQ(Ring(), "ADC");
    Add(d);
    EXPECT_EQ(Ring(), "ADCD");
    events.Unsubscribe<Rang>(&d);
    events.Unsubscribe<Other>(&d);
    EXPECT_EQ(Ring(), "ACD");
    events.ClearAllExcept<Rang>();
    EXPECT_EQ(Ring(), "ACD");
    events.ClearAll();
    EXPECT_EQ(Ring(), "");
}

TEST_F(EventsManagerTest, HandlersMaySubscribeAndDisconnectDuringAnEvent) {
    const Connection first = Add(a);
    const Connection second = Add(b);
    Add(c);
    a.meanwhile = [&] { second.Disconnect(); };
    EXPECT_EQ(Ring(), "AC");
    a.meanwhile = [&] {
        a.meanwhile = nullptr;
        Add(b);  // takes the free slot after A
        Add(d);  // appended
    };
    EXPECT_EQ(Ring(), "ABCD");
    a.meanwhile = [&] {
        a.meanwhile = nullptr;
        events.Publish(Rang());
        first.Disconnect();
    };
    EXPECT_EQ(Ring(), "AABCDBCD");
    b.meanwhile = [&] { events.ClearHandlers<Rang>(); };
    EXPECT_EQ(Ring(), "B");
}

TEST_F(EventsManagerTest, ExceptionStopsTheRemainingHandlers) {
    Add(a);
    Add(b);
    Add(c);
    b.meanwhile = [] { throw std::runtime_error("no"); };
    EXPECT_THROW(Ring(), std::runtime_error);
    EXPECT_EQ(log, "AB");
    b.meanwhile = nullptr;
    EXPECT_EQ(Ring(), "ABC");
}

}  // namespace
}  // namespace Quenvel
