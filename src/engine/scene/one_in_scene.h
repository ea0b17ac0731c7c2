#pragma once

#include <utility>

#include "engine/current.h"

namespace Quenvel {

// Base of components that exist at most once in the open scene. `Find` returns nullptr if there is none.
//     class DialogSystem : public Panel, public OneInScene<DialogSystem> { … };
//     DialogSystem::Get().…                                          while a chapter is read
//     if (auto* const dialogs = DialogSystem::Find()) dialogs->…    elsewhere
template <class T>
class OneInScene {
  public:
    static T& Get() {
        if (!instance) ThrowMissing(typeid(T));
        return *static_cast<T*>(instance);
    }
    static T* Find() { return static_cast<T*>(instance); }

    OneInScene(const OneInScene&) = delete;
    OneInScene& operator=(const OneInScene&) = delete;

  protected:
    OneInScene() { instance = this; }  // the next scene is created before the last one is destroyed
    ~OneInScene() {
        if (instance == this) instance = nullptr;
    }

  private:
    inline static OneInScene* instance = nullptr;
};

}  // namespace Quenvel
