#pragma once

#include <typeinfo>

namespace Quenvel {

// `Get` gives what is there, everywhere; `Find` what may be missing, as a pointer.
[[noreturn]] void ThrowMissing(const std::type_info& wanted);

// A part of the process that exists once at a time. A test that makes a new game makes a new one.
//     class FrameLoop : public Current<FrameLoop> { … };    FrameLoop::Get().Step(0.016);
template <class T>
class Current {
  public:
    static T& Get() {
        if (!instance) ThrowMissing(typeid(T));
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
