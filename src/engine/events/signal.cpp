#include "engine/events/signal.h"

#include <algorithm>

namespace Quenvel {

void Detail::SlotList::Add(SlotPtr slot) {
    if (depth == 0 && slots.size() == slots.capacity()) DropDisconnected();
    slots.push_back(std::move(slot));
}

void Detail::SlotList::EndRaise() {
    if (--depth == 0) DropDisconnected();
}

void Detail::SlotList::DropDisconnected() {
    std::erase_if(slots, [](const SlotPtr& slot) { return !slot->connected; });
}

bool Detail::SlotList::HasConnected() const {
    return std::ranges::any_of(slots, [](const SlotPtr& slot) { return slot->connected; });
}

template class Signal<>;

Owner::~Owner() { DisconnectAll(); }

void Owner::Keep(Connection connection) {
    if (connections.size() == connections.capacity())
        std::erase_if(connections, [](const Connection& old) { return !old.IsConnected(); });
    connections.push_back(std::move(connection));
}

void Owner::DisconnectAll() {
    for (const Connection& connection : connections) connection.Disconnect();
    connections.clear();
}

}  // namespace Quenvel
