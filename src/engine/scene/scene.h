#pragma once

#include <memory>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/current.h"
#include "engine/events/signal.h"
#include "engine/loop/task.h"

namespace Quenvel {

class Component;
class Scene;
class SceneObject;

// A pointer that becomes null when its target is destroyed. Use it for every scene object or component that is still
// needed after a callback, a wait or a motion.
template <class T>
class Ref {
  public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) {
        if (target) {
            pointer = target;
            life = target->Life();
        }
    }
    Ref(T& target) : Ref(&target) {}
    template <class Derived>
    requires std::is_convertible_v<Derived*, T*> Ref(const Ref<Derived>& other) : Ref(other.Get()) {}

    T* Get() const { return life.expired() ? nullptr : pointer; }
    explicit operator bool() const { return Get() != nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    bool operator==(const Ref& other) const { return Get() == other.Get(); }

  private:
    T* pointer = nullptr;
    std::weak_ptr<const void> life;
};

// Base of classes that a `Ref` can point to.
class Referable : public Owner {
  public:
    std::weak_ptr<const void> Life() const { return life; }

  protected:
    Referable();
    ~Referable();
    void EndLife() { life.reset(); }

  private:
    std::shared_ptr<const void> life;
};

// A node of the scene with a name, children and components. The callbacks of a component are called in this order:
// OnCreated and OnEnabled during the call that adds it, OnStarted before its first update, OnUpdate in each frame while
// it is enabled, OnDisabled, and OnDestroyed at the end of the frame in which `Destroy` was called. `Destroy` removes
// the object from its parent immediately.
class SceneObject : public Referable {
  public:
    explicit SceneObject(std::string objectName = {}) : name(std::move(objectName)) {}
    virtual ~SceneObject();

    std::string name;

    SceneObject* Parent() const { return parent; }
    const std::vector<std::unique_ptr<SceneObject>>& Children() const { return children; }

    // Children are drawn in this order, so the last one is in front.
    SceneObject& Adopt(std::unique_ptr<SceneObject> child, std::size_t index = npos);
    template <class T = SceneObject, class... Arguments>
    T& AddChild(Arguments&&... arguments) {
        return static_cast<T&>(Adopt(std::make_unique<T>(std::forward<Arguments>(arguments)...)));
    }
    // Removes the object from its parent without destroying it.
    std::unique_ptr<SceneObject> Release();
    void MoveTo(SceneObject& newParent, std::size_t index = npos);
    std::size_t IndexInParent() const;

    template <class T, class... Arguments>
    T& Add(Arguments&&... arguments) {
        auto component = std::make_unique<T>(std::forward<Arguments>(arguments)...);
        T& added = *component;
        Attach(std::move(component));
        return added;
    }
    template <class T>
    T* Find() const;
    template <class T>
    T* FindInParents() const;
    template <class T>
    void ForEachInChildren(const std::function<void(T&)>& visit) const;  // this object's own components first

    // The descendants of an inactive object are inactive, too.
    void SetActive(bool isActive);
    bool IsActive() const { return active; }
    bool IsActiveInScene() const { return inScene && activeInScene; }

    void Destroy();
    bool IsDestroyed() const { return destroyed; }

    static constexpr std::size_t npos = static_cast<std::size_t>(-1);

  protected:
    virtual void ChildrenChanged() {}
    virtual void ActiveChanged() {}

  private:
    friend class Scene;
    friend class Component;
    void Attach(std::unique_ptr<Component> component);
    void Refresh(bool parentInScene, bool parentActive);

    SceneObject* parent = nullptr;
    std::vector<std::unique_ptr<SceneObject>> children;
    std::vector<std::unique_ptr<Component>> components;
    bool active = true;
    bool inScene = false;
    bool activeInScene = false;
    bool destroyed = false;
};

// A part of a scene object that gives it behaviour.
class Component : public Referable {
  public:
    Component();
    virtual ~Component();

    SceneObject& Object() const { return *object; }
    void SetEnabled(bool isEnabled);
    bool IsRunning() const { return running; }  // it is enabled and its object is active in the scene
    void Destroy() { object->Destroy(); }

    // Runs a task until the component is disabled or destroyed.
    void Run(Task<> task) { routines.Run(std::move(task)); }
    void CancelTasks() { routines.CancelAll(); }

    // Ignores the signal while the component isn't running.
    template <class Self, class... Arguments>
    Connection ConnectWhileRunning(Signal<Arguments...>& signal, void (Self::*method)(Arguments...)) {
        Self* const self = static_cast<Self*>(this);
        return signal.Connect(this, [self, method](Arguments... arguments) {
            if (self->IsRunning()) (self->*method)(arguments...);
        });
    }

  protected:
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnStarted() {}
    virtual void OnUpdate(double /*seconds*/) {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}

  private:
    friend class Scene;
    friend class SceneObject;
    void Refresh();

    SceneObject* object = nullptr;
    bool enabled = true;
    bool running = false;
    bool created = false;
    bool started = false;
    Tasks routines;
};

// Owns all scene objects and updates them in each frame.
class Scene : public Current<Scene>, public Owner {
  public:
    Scene();
    ~Scene();

    SceneObject& Root() { return *root; }
    // Replaces the root and destroys all objects. The view sets its own type of root before anything else is added.
    void SetRoot(std::unique_ptr<SceneObject> newRoot);
    void Clear();

  private:
    friend class SceneObject;
    friend class Component;
    void Update(double seconds);
    void DeleteDestroyedObjects(double seconds);

    std::unique_ptr<SceneObject> root;
    std::vector<std::unique_ptr<SceneObject>> destroyedObjects;
    std::vector<Ref<Component>> updated;
};

template <class T>
T* SceneObject::Find() const {
    for (const auto& component : components)
        if (T* const found = dynamic_cast<T*>(component.get())) return found;
    return nullptr;
}

template <class T>
T* SceneObject::FindInParents() const {
    for (const SceneObject* object = this; object; object = object->parent)
        if (T* const found = object->Find<T>()) return found;
    return nullptr;
}

template <class T>
void SceneObject::ForEachInChildren(const std::function<void(T&)>& visit) const {
    for (std::size_t i = 0; i < components.size(); ++i)
        if (T* const found = dynamic_cast<T*>(components[i].get())) visit(*found);
    for (std::size_t i = 0; i < children.size(); ++i) children[i]->ForEachInChildren<T>(visit);
}

}  // namespace Quenvel
