#pragma once

#include <utility>

#include "engine/current.h"

namespace Quenvel {

// Base of components that exist at most once in the open scene. `Find` returns nullptr if there is none.
//     class DialogSystem : public Panel, public SceneSingleton<DialogSystem> { … };
//     DialogSystem::Get().…                                          while a chapter is read
//     if (auto* const dialogs = DialogSystem::Find()) dialogs->…    elsewhere
template <class T>
class SceneSingleton {
  public:
    static T& Get() {
        if (!instance) ThrowMissing(typeid(T));
        return *static_cast<T*>(instance);
    }
    static T* Find() { return static_cast<T*>(instance); }

    SceneSingleton(const SceneSingleton&) = delete;
    SceneSingleton& operator=(const SceneSingleton&) = delete;

  protected:
    SceneSingleton() { instance = this; }  // the next scene is created before the last one is destroyed
    ~SceneSingleton() {
        if (instance == this) instance = nullptr;
    }

  private:
    inline static SceneSingleton* instance = nullptr;
};

}  // namespace Quenvel
