#include "engine/events/signal.h"

#include <gtest/gtest.h>

#include <optional>
#include <string>

namespace Quenvel {
namespace {

TEST(SignalTest, HandlersCanChangeTheSignalDuringARaise) {
    auto signal = std::make_unique<Signal<>>();
    std::string log;
    Connection second;
    signal->Connect([&] {
        log += "a";
        second.Disconnect();
        signal->Connect([&] { log += "new"; });
    });
    second = signal->Connect([&] { log += "b"; });
    const Connection third = signal->Connect([&] {
        log += "c";
        if (log == "ac") signal->Raise();
    });
    signal->Raise();
    EXPECT_EQ(log, "acacnew");
    third.Disconnect();
    log.clear();
    signal->Connect([&] {
        log += "end";
        signal.reset();
    });
    signal->Connect([&] { log += "never"; });
    signal->Raise();
    EXPECT_EQ(log, "anewnewend");
}

TEST(SignalTest, DestroyedOwnerIsDisconnected) {
    struct Listener : Owner {
        int calls = 0;
        void OnRaised(int by) { calls += by; }
    };
    Signal<int> signal;
    std::optional<Listener> listener(std::in_place);
    signal.Connect(&*listener, &Listener::OnRaised);
    signal.Connect([&](int) { listener.reset(); });
    signal.Raise(2);
    EXPECT_FALSE(listener);
    signal.Raise(2);
    signal.DisconnectAll();
    EXPECT_FALSE(signal.HasHandlers());
}

}  // namespace
}  // namespace Quenvel
