#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace Quenvel {

namespace Detail {
struct SlotBase {
    bool connected = true;
};
}  // namespace Detail

// One handler's place in a signal. Copies mean the same place.
class Connection {
  public:
    Connection() = default;
    explicit Connection(std::weak_ptr<Detail::SlotBase> place) : slot(std::move(place)) {}

    void Disconnect() const {
        if (const auto place = slot.lock()) place->connected = false;
    }
    bool IsConnected() const {
        const auto place = slot.lock();
        return place && place->connected;
    }

  private:
    std::weak_ptr<Detail::SlotBase> slot;
};

// Base of everything that listens: its connections end with it.
class Owner {
  public:
    Owner() = default;
    Owner(const Owner&) = delete;
    Owner& operator=(const Owner&) = delete;

    void Keep(Connection connection) {
        if (connections.size() == connections.capacity())
            std::erase_if(connections, [](const Connection& old) { return !old.IsConnected(); });
        connections.push_back(std::move(connection));
    }
    void DisconnectAll() {
        for (const Connection& connection : connections) connection.Disconnect();
        connections.clear();
    }

  protected:
    ~Owner() { DisconnectAll(); }

  private:
    std::vector<Connection> connections;
};

// A list of handlers. While it is raised, handlers may connect, disconnect, raise it again, destroy their owner or the
// signal itself; handlers that connect meanwhile hear the next raise.
template <class... Args>
class Signal {
  public:
    Signal() = default;
    Signal(const Signal&) = delete;
    Signal& operator=(const Signal&) = delete;
    ~Signal() {
        if (state) state->alive = false;
    }

    template <class Listener, class Method>
    requires std::is_member_function_pointer_v<Method> Connection Connect(Listener* owner, Method method) {
        return Connect(owner, [owner, method](Args... args) { std::invoke(method, owner, args...); });
    }
    Connection Connect(Owner* owner, std::function<void(Args...)> handler) {
        Connection connection = Connect(std::move(handler));
        owner->Keep(connection);
        return connection;
    }
    // Without an owner the handler stays as long as the signal, or until it is disconnected.
    Connection Connect(std::function<void(Args...)> handler) {
        if (!state) state = std::make_shared<State>();
        if (state->depth == 0 && state->slots.size() == state->slots.capacity()) state->DropDisconnected();
        auto slot = std::make_shared<Slot>();
        slot->handler = std::move(handler);
        state->slots.push_back(slot);
        return Connection(slot);
    }

    void Raise(Args... args) const {
        if (!state) return;
        const std::shared_ptr<State> raised = state;  // a handler may destroy the signal
        struct Depth {
            State& state;
            ~Depth() {
                if (--state.depth == 0) state.DropDisconnected();
            }
        } depth{*raised};
        ++raised->depth;
        const std::size_t count = raised->slots.size();
        for (std::size_t i = 0; i < count && raised->alive; ++i) {
            const std::shared_ptr<Slot> slot = raised->slots[i];
            if (slot->connected) slot->handler(args...);
        }
    }

    bool HasHandlers() const {
        if (state)
            for (const auto& slot : state->slots)
                if (slot->connected) return true;
        return false;
    }
    void DisconnectAll() {
        if (state)
            for (const auto& slot : state->slots) slot->connected = false;
    }

  private:
    struct Slot : Detail::SlotBase {
        std::function<void(Args...)> handler;
    };
    struct State {
        std::vector<std::shared_ptr<Slot>> slots;
        int depth = 0;
        bool alive = true;

        void DropDisconnected() {
            std::erase_if(slots, [](const auto& slot) { return !slot->connected; });
        }
    };
    std::shared_ptr<State> state;
};

}  // namespace Quenvel
