#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "core/game.h"
#include "engine/events/signal.h"

namespace Quenvel {

// The event bus, for publishers and listeners that don't know each other. An event is a small struct; listeners
// subscribe to its exact type.
//     EventsManager::Get().Subscribe<GoBackEvent>(this, &SmartphoneWindow::OnGoBack);
//     EventsManager::Get().Publish(GoBackEvent());
class EventsManager : public Singleton<EventsManager> {
  public:
    template <class Event>
    using Handler = std::function<void(const Event&)>;

    // The handler takes the first free slot, until it is disconnected or its owner is destroyed.
    template <class Event>
    Connection Subscribe(Owner* owner, Handler<Event> handler);
    template <class Event, class Listener>
    Connection Subscribe(Listener* owner, void (Listener::*method)(const Event&)) {
        return Subscribe<Event>(owner, [owner, method](const Event& event) { (owner->*method)(event); });
    }
    // For handlers that don't need the event's data.
    template <class Event, class Listener>
    Connection Subscribe(Listener* owner, void (Listener::*method)()) {
        return Subscribe<Event>(owner, [owner, method](const Event&) { (owner->*method)(); });
    }
    // Removes the owner's first subscription to this event.
    template <class Event>
    void Unsubscribe(const Owner* owner);

    // Calls the handlers immediately, in the order of their slots. Handlers may subscribe, unsubscribe, clear and
    // publish. A handler that is appended meanwhile is called too. If a handler throws, the rest aren't called, and the
    // exception reaches the publisher.
    template <class Event>
    void Publish(const Event& event);

    template <class Event>
    void ClearHandlers() {
        ListOf<Event>().Clear();
    }
    void ClearAll() { ClearAllExcept<>(); }
    template <class... Kept>
    void ClearAllExcept() {
        for (auto& [type, list] : lists)
            if (((type != std::type_index(typeid(Kept))) && ...)) list->Clear();
    }

  private:
    struct AnyList {
        virtual ~AnyList() = default;
        virtual void Clear() = 0;
    };
    template <class Event>
    struct Slot : Detail::SlotBase {
        const Owner* owner;
        Handler<Event> handler;
    };
    template <class Event>
    struct List : AnyList {
        std::vector<std::shared_ptr<Slot<Event>>> slots;
        void Clear() override {
            for (const auto& slot : slots) slot->connected = false;
            slots.clear();
        }
    };
    template <class Event>
    List<Event>& ListOf() {
        std::unique_ptr<AnyList>& list = lists[typeid(Event)];
        if (!list) list = std::make_unique<List<Event>>();
        return static_cast<List<Event>&>(*list);
    }

    std::unordered_map<std::type_index, std::unique_ptr<AnyList>> lists;
};

template <class Event>
Connection EventsManager::Subscribe(Owner* owner, Handler<Event> handler) {
    auto slot = std::make_shared<Slot<Event>>();
    slot->owner = owner;
    slot->handler = std::move(handler);
    auto& slots = ListOf<Event>().slots;
    const auto free = std::ranges::find_if(slots, [](const auto& taken) { return !taken->connected; });
    if (free != slots.end())
        *free = slot;
    else
        slots.push_back(slot);
    const Connection connection(slot);
    if (owner) owner->Keep(connection);
    return connection;
}

template <class Event>
void EventsManager::Unsubscribe(const Owner* owner) {
    for (const auto& slot : ListOf<Event>().slots)
        if (slot->connected && slot->owner == owner) {
            slot->connected = false;
            return;
        }
}

template <class Event>
void EventsManager::Publish(const Event& event) {
    const auto found = lists.find(typeid(Event));
    if (found == lists.end()) return;
    const auto& slots = static_cast<List<Event>&>(*found->second).slots;
    for (std::size_t i = 0; i < slots.size(); ++i) {
        const std::shared_ptr<Slot<Event>> slot = slots[i];  // a copy, as the handler may remove or replace its slot
        if (slot->connected) slot->handler(event);
    }
}

}  // namespace Quenvel
