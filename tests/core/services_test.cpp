#include <gtest/gtest.h>

#include <stdexcept>

#include "core/events/events_manager.h"
#include "core/game.h"
#include "core/services/game_services.h"
#include "core/time/game_time_service.h"
#include "core/time/timed_actions_service.h"
#include "engine/current.h"

namespace Quenvel {
namespace {

class ServicesTest : public testing::Test {
  protected:
    FrameLoop loop;
    std::optional<Game> game{std::in_place};
    std::string log;
    void RunFor(int seconds) {
        for (int i = 0; i < seconds * 10; ++i) loop.Step(0.1);
    }
};

struct Someone : Owner {};

template <int Number>
class Numbered : public GameService, public Current<Numbered<Number>> {
  public:
    explicit Numbered(std::string& target) : log(target) {}
    bool answer = true;
    bool throws = false;

  private:
    Task<bool> Start() override {
        log += "start" + std::to_string(Number) + " ";
        co_await Seconds(1);
        if (throws) throw std::runtime_error("no");
        co_return answer;
    }
    void Dispose() override { log += "end" + std::to_string(Number) + " "; }
    std::string& log;
};

TEST_F(ServicesTest, ServicesStartOnceAndEndInReverseOrder) {
    auto& first = GameServices::Add<Numbered<1>>(log);
    auto& second = GameServices::Add<Numbered<2>>(log);
    EXPECT_EQ(&GameServices::Add<Numbered<1>>(log), &first);
    EXPECT_EQ(GameTimeService::Find(), nullptr);
    first.answer = false;
    second.throws = true;
    for (const bool expected : {false, true}) {
        Task<bool> one = first.EnsureStarted();
        Task<bool> two = second.EnsureStarted();
        RunFor(2);
        ASSERT_TRUE(one.IsDone() && two.IsDone());
        EXPECT_EQ(one.Take(), expected);
        EXPECT_EQ(two.Take(), expected);
        EXPECT_EQ(second.HasStarted(), expected);
        first.answer = true;
        second.throws = false;
    }
    EXPECT_TRUE(first.EnsureStarted().Take());
    EXPECT_EQ(log, "start1 start2 start1 start2 ");
    log.clear();
    game.reset();
    EXPECT_EQ(log, "end2 end1 ");
    EXPECT_EQ(Numbered<1>::Find(), nullptr);
}

TEST_F(ServicesTest, TimedActionsRunWhenTheyAreDue) {
    loop.SetNow(DateTime(2026, 12, 31, 12, 0, 0));
    GameServices::Add<GameTimeService>().SetTesterTime(DateTime(2026, 12, 30, 23, 59, 50));
    auto& actions = GameServices::Add<TimedActionsService>();
    const DateTime start = GameTimeService::Now();
    EXPECT_EQ(start, DateTime(2026, 12, 30, 23, 59, 50));

    Someone owner;
    const auto note = [this](std::string text) { return [this, text] { log += text; }; };
    actions.AddDateActions(&owner, start.PlusSeconds(3.2), note("a"), note("."));
    actions.AddDateActions(&owner, start.PlusSeconds(3.9), note("b"));
    actions.AddDateActions(&owner, start.PlusSeconds(3.3), [] { throw std::runtime_error("no"); });
    actions.AddDateActions(&owner, start.PlusSeconds(3.5), [&] {
        log += "c";
        actions.AddDateActions(&owner, start.PlusSeconds(3.5), note("again"));
    });
    actions.AddDelayActions(&owner, 0, note("now "));
    actions.AddDelayActions(&owner, 1, note("never"), note("never")).Disconnect();
    {
        Someone gone;
        actions.AddDelayActions(&gone, 1, note("never"), note("never"));
    }
    actions.StartLoop();
    actions.StartLoop();
    EXPECT_EQ(log, "now .");
    loop.timeScale = 0;
    RunFor(10);
    EXPECT_EQ(log, "now ...abcagain");
}

TEST_F(ServicesTest, DestructorsOfSingletonsCanPublishEvents) {
    struct Farewell {};
    struct Late : Singleton<Late> {
        ~Late() { EventsManager::Get().Publish(Farewell()); }
    };
    Someone listener;
    Late::Get();
    EventsManager::Get().Subscribe<Farewell>(&listener, [this](const Farewell&) { log += "farewell"; });
    game.reset();
    EXPECT_EQ(log, "farewell");
    EXPECT_EQ(Late::Find(), nullptr);
}

}  // namespace
}  // namespace Quenvel
