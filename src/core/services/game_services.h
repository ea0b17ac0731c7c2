#pragma once

#include <memory>
#include <vector>

#include "core/logging/logger.h"
#include "engine/events/signal.h"
#include "engine/loop/shared.h"

namespace Quenvel {

// A singleton that has work to do before the first screen. Services override `Start` and `Dispose`; this class logs
// both and catches their exceptions.
//     class ShopService : public GameService {
//         Task<bool> Start() override;
class GameService : public Owner {
  public:
    GameService();
    virtual ~GameService();

    bool HasStarted() const { return hasStarted; }
    // Starts the service, unless it has started. Returns false if the start fails or throws; another call then retries.
    // Callers that come during a start wait for it.
    Task<bool> EnsureStarted();
    void End();

  protected:
    // Returns whether the service is ready for use.
    virtual Task<bool> Start();
    virtual void Dispose() {}

    // The task is cancelled when the service ends.
    void Run(Task<> task) { ownRoutines.Run(std::move(task)); }

  private:
    Task<bool> RunStart();

    Tasks ownRoutines;
    SharedWork<bool> starting;
    bool hasStarted = false;
};

// All services, found by their exact type: GameServices::Get<ShopService>().…
class GameServices {
  public:
    // Creates the service. If it exists already, logs an error and returns the existing one.
    template <class T, class... Arguments>
    static T& Add(Arguments&&... arguments);
    template <class T>
    static T& Get() {
        if (!Registered<T>::service) ThrowMissing(typeid(T));
        return *Registered<T>::service;
    }
    // Returns nullptr before the service is added and after it has ended.
    template <class T>
    static T* Find() {
        return Registered<T>::service;
    }
    template <class T>
    static void Remove();

    // In the order in which they were added.
    static std::vector<GameService*> All();
    // Ends and destroys all services in reverse order.
    static void Reset();

  private:
    template <class T>
    struct Registered {
        inline static T* service = nullptr;
        static void Forget() { service = nullptr; }
    };
    static bool IsNew(const GameService* known, const std::type_info& type);  // logs an error if not
    static void Keep(std::unique_ptr<GameService> service, void (*forget)());
    static void Remove(const GameService* service);
};

template <class T, class... Arguments>
T& GameServices::Add(Arguments&&... arguments) {
    if (IsNew(Registered<T>::service, typeid(T))) {
        auto service = std::make_unique<T>(std::forward<Arguments>(arguments)...);
        T* const added = service.get();
        Keep(std::move(service), &Registered<T>::Forget);
        Registered<T>::service = added;
    }
    return *Registered<T>::service;
}

template <class T>
void GameServices::Remove() {
    Remove(Registered<T>::service);
}

}  // namespace Quenvel
