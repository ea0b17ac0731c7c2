#pragma once

#include <memory>
#include <vector>

#include "core/logging/logger.h"
#include "engine/current.h"
#include "engine/events/signal.h"
#include "engine/loop/shared.h"

namespace Quenvel {

// A singleton that has work to do before the first screen. Services override `Start` and `Dispose`; this class logs
// both and catches their exceptions.
//     class ShopService : public GameService, public Current<ShopService> {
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

// Owns all services.
class GameServices {
  public:
    // Creates the service. If it exists already, logs an error and returns the existing one.
    template <class T, class... Arguments>
    static T& Add(Arguments&&... arguments);
    template <class T>
    static void Remove() {
        Remove(Current<T>::Find());
    }

    // In the order in which they were added.
    static std::vector<GameService*> All();
    // Ends and destroys all services in reverse order.
    static void Reset();

  private:
    static void Keep(std::unique_ptr<GameService> service);
    static void Remove(const GameService* service);
};

template <class T, class... Arguments>
T& GameServices::Add(Arguments&&... arguments) {
    if (Current<T>::Find())
        spdlog::error("Trying to create second service instance type of {}", TypeName(typeid(T)));
    else
        Keep(std::make_unique<T>(std::forward<Arguments>(arguments)...));
    return Current<T>::Get();
}

}  // namespace Quenvel
