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

// The handlers of a signal, independent of their parameter types.
struct SlotList {
    std::vector<SlotPtr> slots;
    int depth = 0;  // the number of nested `Raise` calls
    bool alive = true;

    void Add(SlotPtr slot);
    void EndRaise();
    void DropDisconnected();
    bool HasConnected() const;
};
}  // namespace Detail

// Refers to one handler of a signal. Copies refer to the same handler.
class Connection {
  public:
    Connection() = default;
    explicit Connection(std::weak_ptr<Detail::SlotBase> of) : slot(std::move(of)) {}

    void Disconnect() const {
        if (const auto locked = slot.lock()) locked->connected = false;
    }
    bool IsConnected() const {
        const auto locked = slot.lock();
        return locked && locked->connected;
    }

  private:
    std::weak_ptr<Detail::SlotBase> slot;
};

// Base of classes that handle signals. Disconnects their handlers when the object is destroyed.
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

// Calls its handlers in the order in which they were connected. A handler may connect or disconnect handlers, raise the
// signal again, or destroy its owner or the signal itself. Handlers connected during a raise are called from the next
// raise on.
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
    // Without an owner, the handler stays connected until `Disconnect` or the end of the signal.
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
            ~Depth() { list.EndRaise(); }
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
extern template class Signal<>;  // instantiated once, in signal.cpp, because most files use it

}  // namespace Quenvel
