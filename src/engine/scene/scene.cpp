#include "engine/scene/scene.h"

#include <spdlog/spdlog.h>

#include <algorithm>

namespace Quenvel {

namespace {
// One failing callback must not cost the others theirs.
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
    // From here on nobody reaches what is half gone.
    for (const auto& component : components) component->EndLife();
    EndLife();
}

SceneObject& SceneObject::Adopt(std::unique_ptr<SceneObject> child, std::size_t place) {
    SceneObject& adopted = *child;
    adopted.parent = this;
    children.insert(children.begin() + static_cast<std::ptrdiff_t>(std::min(place, children.size())), std::move(child));
    ChildrenChanged();
    adopted.Refresh(inScene, activeInScene);
    return adopted;
}

std::unique_ptr<SceneObject> SceneObject::Release() {
    if (!parent) return nullptr;
    SceneObject& from = *parent;
    const auto place = from.children.begin() + static_cast<std::ptrdiff_t>(PlaceInParent());
    std::unique_ptr<SceneObject> self = std::move(*place);
    from.children.erase(place);
    parent = nullptr;
    from.ChildrenChanged();
    Refresh(false, false);
    return self;
}

void SceneObject::MoveTo(SceneObject& newParent, std::size_t place) {
    const auto at = parent->children.begin() + static_cast<std::ptrdiff_t>(PlaceInParent());
    std::unique_ptr<SceneObject> self = std::move(*at);
    parent->children.erase(at);
    parent->ChildrenChanged();
    newParent.Adopt(std::move(self), place);
}

std::size_t SceneObject::PlaceInParent() const {
    const auto& siblings = parent->children;
    const auto place = std::ranges::find_if(siblings, [this](const auto& sibling) { return sibling.get() == this; });
    return static_cast<std::size_t>(place - siblings.begin());
}

SceneObject* SceneObject::FindChild(std::string_view childName) const {
    for (const auto& child : children) {
        if (child->name == childName) return child.get();
        if (SceneObject* const found = child->FindChild(childName)) return found;
    }
    return nullptr;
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
        scene->dying.push_back(Release());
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
    // Callbacks may add components and children, or take them away.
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
        StopRoutines();
        Guarded(*object, "disabling", [this] { OnDisabled(); });
    }
}

Scene::Scene() : root(std::make_unique<SceneObject>("scene")) {
    root->Refresh(true, true);
    FrameLoop::Get().During(Phase::Update).Connect(this, &Scene::Update);
    FrameLoop::Get().During(Phase::Destruction).Connect(this, &Scene::DestroyDying);
}

Scene::~Scene() { Clear(); }

void Scene::SetRoot(std::unique_ptr<SceneObject> newRoot) {
    Clear();
    root = std::move(newRoot);
    root->Refresh(true, true);
}

void Scene::Clear() {
    while (!root->children.empty()) root->children.back()->Destroy();
    DestroyDying(0);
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

void Scene::DestroyDying(double) {
    // What a destroyed object destroys in turn goes in the same frame.
    while (!dying.empty()) {
        const std::vector<std::unique_ptr<SceneObject>> gone = std::move(dying);
        dying.clear();
    }
}

}  // namespace Quenvel
