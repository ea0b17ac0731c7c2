#pragma once

#include <cassert>

namespace Quenvel {

// A part of the process that exists once at a time. A test that makes a new game makes a new one.
//     class FrameLoop : public Current<FrameLoop> { … };    FrameLoop::Get().Step(0.016);
template <class T>
class Current {
  public:
    static T& Get() {
        assert(instance);
        return *static_cast<T*>(instance);
    }
    static T* Find() { return static_cast<T*>(instance); }

    Current(const Current&) = delete;
    Current& operator=(const Current&) = delete;

  protected:
    Current() : previous(instance) { instance = this; }
    ~Current() {
        if (instance == this) instance = previous;
    }

  private:
    inline static Current* instance = nullptr;
    Current* previous;
};

}  // namespace Quenvel
