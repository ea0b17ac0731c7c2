#include "engine/scene/scene.h"

#include <gtest/gtest.h>

namespace Quenvel {
namespace {

class Recorder : public Component {
  public:
    Recorder(std::string& target, std::string ownName) : log(target), name(std::move(ownName)) {}
    std::function<void(const std::string&)> onCallback;

  private:
    void Note(const std::string& what) {
        log += name + what + " ";
        if (onCallback) onCallback(what);
    }
    void OnCreated() override { Note("created"); }
    void OnEnabled() override { Note("enabled"); }
    void OnStarted() override { Note("started"); }
    void OnUpdate(double) override { Note("updated"); }
    void OnDisabled() override { Note("disabled"); }
    void OnDestroyed() override { log += name + "destroyed "; }
    std::string& log;
    std::string name;
};

class SceneTest : public testing::Test {
  protected:
    FrameLoop loop;
    Scene scene;
    std::string log;
    std::string TakeLog() { return std::exchange(log, {}); }
};

TEST_F(SceneTest, CallbacksAreCalledInOrder) {
    SceneObject& object = scene.Root().AddChild("object");
    object.Add<Recorder>(log, "");
    EXPECT_EQ(TakeLog(), "created enabled ");
    loop.Step(0.1);
    EXPECT_EQ(TakeLog(), "started updated ");
    object.SetActive(false);
    loop.Step(0.1);
    object.SetActive(true);
    loop.Step(0.1);
    EXPECT_EQ(TakeLog(), "disabled enabled updated ");
    const Ref<SceneObject> ref(object);
    object.Destroy();
    EXPECT_TRUE(scene.Root().Children().empty());
    EXPECT_TRUE(ref);
    EXPECT_EQ(TakeLog(), "disabled ");
    loop.Step(0.1);
    EXPECT_FALSE(ref);
    EXPECT_EQ(TakeLog(), "destroyed ");
}

TEST_F(SceneTest, ObjectsCanBeDestroyedFromAnyCallback) {
    for (const std::string when : {"created", "enabled", "started", "updated", "disabled"}) {
        SceneObject& victim = scene.Root().AddChild("victim");
        victim.Add<Recorder>(log, "victim ");
        SceneObject& parent = scene.Root().AddChild("parent");
        SceneObject& object = parent.AddChild("object");
        const Ref<SceneObject> victimRef(victim);
        const Ref<SceneObject> parentRef(parent);
        auto recorder = std::make_unique<Recorder>(log, "");
        Recorder& killer = object.Add<Recorder>(log, "");
        const auto kill = [&, when](const std::string& what) {
            if (what != when) return;
            if (victimRef) victimRef->Destroy();
            if (parentRef) parentRef->Destroy();
        };
        killer.onCallback = kill;
        if (when == "created" || when == "enabled") kill(when);
        object.SetActive(false);
        loop.Step(0.1);
        if (parentRef) parentRef->SetActive(true), object.SetActive(true);
        loop.Step(0.1);
        EXPECT_FALSE(victimRef) << when;
        EXPECT_FALSE(parentRef) << when;
    }
}

TEST_F(SceneTest, TasksAndConnectionsEndWithTheirComponent) {
    struct Counter : Component {
        int ticks = 0;
        int calls = 0;
        Task<> Tick() {
            for (;;) {
                co_await NextFrame();
                ++ticks;
            }
        }
        void OnEnabled() override { Run(Tick()); }
        void OnCall(int) { ++calls; }
    };
    Signal<int> signal;
    SceneObject& object = scene.Root().AddChild("object");
    Counter& counter = object.Add<Counter>();
    counter.ConnectWhileRunning(signal, &Counter::OnCall);
    loop.Step(0.1);
    signal.Raise(1);
    object.SetActive(false);
    signal.Raise(1);
    loop.Step(0.1);
    EXPECT_EQ(counter.ticks, 1);
    EXPECT_EQ(counter.calls, 1);
    object.Destroy();
    loop.Step(0.1);
    signal.Raise(1);
    EXPECT_FALSE(signal.HasHandlers());
}

}  // namespace
}  // namespace Quenvel
