#pragma once

#include <typeinfo>

namespace Quenvel {

// Throws std::logic_error because no object of this type exists.
[[noreturn]] void ThrowMissing(const std::type_info& type);

// Base of classes that have one current instance: the one constructed last. `Get` throws if there is none; `Find`
// returns nullptr.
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
        Current** link = &instance;  // the object may not be the last one, for example while it is replaced
        while (*link != this) link = &(*link)->previous;
        *link = previous;
    }

  private:
    inline static Current* instance = nullptr;
    Current* previous;
};

}  // namespace Quenvel
