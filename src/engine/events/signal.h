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
using SlotPtr = std::shared_ptr<SlotBase>;

// The handlers of a signal, whatever they take.
struct SlotList {
    std::vector<SlotPtr> slots;
    int depth = 0;  // how many raises are under way
    bool alive = true;

    void Add(SlotPtr slot);
    void Leave();  // a raise
    void DropDisconnected();
    bool HasConnected() const;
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

    void Keep(Connection connection);
    void DisconnectAll();

  protected:
    ~Owner();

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
        if (list) list->alive = false;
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
        if (!list) list = std::make_shared<Detail::SlotList>();
        auto slot = std::make_shared<Slot>();
        slot->handler = std::move(handler);
        list->Add(slot);
        return Connection(slot);
    }

    void Raise(Args... args) const {
        if (!list) return;
        const std::shared_ptr<Detail::SlotList> raised = list;  // a handler may destroy the signal
        struct Depth {
            Detail::SlotList& list;
            ~Depth() { list.Leave(); }
        } depth{*raised};
        ++raised->depth;
        const std::size_t count = raised->slots.size();
        for (std::size_t i = 0; i < count && raised->alive; ++i) {
            const Detail::SlotPtr slot = raised->slots[i];
            if (slot->connected) static_cast<const Slot&>(*slot).handler(args...);
        }
    }

    bool HasHandlers() const { return list && list->HasConnected(); }
    void DisconnectAll() {
        if (list)
            for (const Detail::SlotPtr& slot : list->slots) slot->connected = false;
    }

  private:
    struct Slot : Detail::SlotBase {
        std::function<void(Args...)> handler;
    };
    std::shared_ptr<Detail::SlotList> list;
};
extern template class Signal<>;  // compiled once, as most files have one

}  // namespace Quenvel
