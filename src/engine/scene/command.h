#pragma once

#include "engine/scene/scene.h"
#include "engine/text/type_name.h"

namespace Quenvel {

// Something short that happens once, such as a tip that appears and disappears. A command starts by itself, ends with
// success or failure, and is then destroyed.
//     Command::Create<TimerCommand>(Object(), 1.25).Finished.Connect(this, [this](bool) { HandOver(); });
// Its class can have these members:
//     static constexpr bool survivesScenes = true;  it belongs to no object and remains when the scene changes
//     static constexpr bool replacesLast = …;       an object has only one: true ends it, false keeps it
//     using Next = …;                               the command that follows a success; it is constructed with this one
class Command : public Component {
  public:
    // Gives the object a command, which begins with `OnStarted`.
    template <class T, class... Arguments>
    static T& Create(SceneObject& object, Arguments&&... arguments);

    void Finish(bool isSuccess);  // does nothing if the command has ended
    Signal<bool> Finished;        // whether it succeeded

  private:
    bool isFinished = false;
};

// Succeeds after this time.
class TimerCommand : public Command {
  public:
    explicit TimerCommand(double seconds) : secondsLeft(seconds) {}

  private:
    void OnUpdate(double seconds) override;
    double secondsLeft;
};

template <class T, class... Arguments>
T& Command::Create(SceneObject& object, Arguments&&... arguments) {
    SceneObject* parent = &object;
    if constexpr (requires { T::survivesScenes; }) parent = &Scene::Get().Root();
    if constexpr (requires { T::replacesLast; })
        for (const auto& child : parent->Children())
            if (T* const last = child->template Find<T>()) {
                if (!T::replacesLast) return *last;
                last->Finish(true);
                break;
            }
    T& command = parent->AddChild(ShortTypeName<T>()).template Add<T>(std::forward<Arguments>(arguments)...);
    if constexpr (requires { typename T::Next; })
        command.Finished.Connect(&command, [&command](bool isSuccess) {
            if (isSuccess) Create<typename T::Next>(Scene::Get().Root(), command);
        });
    return command;
}

}  // namespace Quenvel
