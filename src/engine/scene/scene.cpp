#include "engine/scene/scene.h"

#include <spdlog/spdlog.h>

#include <algorithm>

namespace Quenvel {

namespace {
// Logs exceptions, so that one failing callback doesn't prevent the others.
template <class Call>
void Guarded(const SceneObject& object, const char* what, const Call& call) {
    try {
        call();
    } catch (const std::exception& error) {
        spdlog::error("{}: {} failed: {}", object.name, what, error.what());
    }
}
}  // namespace

Referable::Referable() : life(std::make_shared<char>()) {}
Referable::~Referable() = default;

Component::Component() = default;
Component::~Component() = default;

SceneObject::~SceneObject() {
    for (const auto& component : components)
        if (component->created) Guarded(*this, "destroying", [&] { component->OnDestroyed(); });
    // From here on, a `Ref` to the half-destroyed object or its components is null.
    for (const auto& component : components) component->EndLife();
    EndLife();
}

SceneObject& SceneObject::Adopt(std::unique_ptr<SceneObject> child, std::size_t index) {
    SceneObject& adopted = *child;
    adopted.parent = this;
    children.insert(children.begin() + static_cast<std::ptrdiff_t>(std::min(index, children.size())), std::move(child));
    ChildrenChanged();
    adopted.Refresh(inScene, activeInScene);
    return adopted;
}

std::unique_ptr<SceneObject> SceneObject::Release() {
    if (!parent) return nullptr;
    SceneObject& from = *parent;
    const auto place = from.children.begin() + static_cast<std::ptrdiff_t>(IndexInParent());
    std::unique_ptr<SceneObject> self = std::move(*place);
    from.children.erase(place);
    parent = nullptr;
    from.ChildrenChanged();
    Refresh(false, false);
    return self;
}

void SceneObject::MoveTo(SceneObject& newParent, std::size_t index) {
    const auto at = parent->children.begin() + static_cast<std::ptrdiff_t>(IndexInParent());
    std::unique_ptr<SceneObject> self = std::move(*at);
    parent->children.erase(at);
    parent->ChildrenChanged();
    newParent.Adopt(std::move(self), index);
}

std::size_t SceneObject::IndexInParent() const {
    const auto& siblings = parent->children;
    const auto found = std::ranges::find_if(siblings, [this](const auto& sibling) { return sibling.get() == this; });
    return static_cast<std::size_t>(found - siblings.begin());
}

void SceneObject::SetActive(bool isActive) {
    if (active == isActive) return;
    active = isActive;
    ActiveChanged();
    if (parent)
        Refresh(parent->inScene, parent->activeInScene);
    else
        Refresh(inScene, true);
}

void SceneObject::Destroy() {
    if (destroyed) return;
    destroyed = true;
    if (!parent) return;
    if (Scene* const scene = Scene::Find(); scene && inScene)
        scene->destroyedObjects.push_back(Release());
    else
        Release();
}

void SceneObject::Attach(std::unique_ptr<Component> component) {
    component->object = this;
    Component& added = *component;
    components.push_back(std::move(component));
    added.Refresh();
}

void SceneObject::Refresh(bool parentInScene, bool parentActive) {
    const bool nowActive = parentActive && active;
    if (inScene == parentInScene && activeInScene == nowActive) return;
    inScene = parentInScene;
    activeInScene = nowActive;
    // No iterators: callbacks may add or remove components and children.
    for (std::size_t i = 0; i < components.size(); ++i) components[i]->Refresh();
    for (std::size_t i = 0; i < children.size(); ++i) children[i]->Refresh(inScene, activeInScene);
}

void Component::SetEnabled(bool isEnabled) {
    enabled = isEnabled;
    Refresh();
}

void Component::Refresh() {
    if (object->inScene && !created) {
        created = true;
        if (Scene* const scene = Scene::Find()) scene->updated.emplace_back(this);
        Guarded(*object, "creating", [this] { OnCreated(); });
    }
    const bool shouldRun = enabled && object->IsActiveInScene();
    if (shouldRun == running) return;
    running = shouldRun;
    if (running) {
        Guarded(*object, "enabling", [this] { OnEnabled(); });
    } else {
        CancelTasks();
        Guarded(*object, "disabling", [this] { OnDisabled(); });
    }
}

Scene::Scene() : root(std::make_unique<SceneObject>("scene")) {
    root->Refresh(true, true);
    FrameLoop::Get().During(Phase::Update).Connect(this, &Scene::Update);
    FrameLoop::Get().During(Phase::Destruction).Connect(this, &Scene::DeleteDestroyedObjects);
}

Scene::~Scene() { Clear(); }

void Scene::SetRoot(std::unique_ptr<SceneObject> newRoot) {
    Clear();
    root = std::move(newRoot);
    root->Refresh(true, true);
}

void Scene::Clear() {
    while (!root->children.empty()) root->children.back()->Destroy();
    DeleteDestroyedObjects(0);
}

void Scene::Update(double seconds) {
    std::erase_if(updated, [](const Ref<Component>& component) { return !component; });
    const std::size_t count = updated.size();
    for (std::size_t i = 0; i < count; ++i)
        if (Component* const component = updated[i].Get(); component && component->running && !component->started) {
            component->started = true;
            Guarded(*component->object, "starting", [&] { component->OnStarted(); });
        }
    for (std::size_t i = 0; i < count; ++i)
        if (Component* const component = updated[i].Get(); component && component->running)
            Guarded(*component->object, "updating", [&] { component->OnUpdate(seconds); });
}

void Scene::DeleteDestroyedObjects(double) {
    // Objects that are destroyed by the destructors of others are deleted in the same frame.
    while (!destroyedObjects.empty()) {
        const std::vector<std::unique_ptr<SceneObject>> gone = std::move(destroyedObjects);
        destroyedObjects.clear();
    }
}

}  // namespace Quenvel
