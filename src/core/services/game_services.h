#pragma once

#include <memory>
#include <vector>

#include "core/logging/logger.h"
#include "engine/events/signal.h"
#include "engine/loop/shared.h"

namespace Quenvel {

// Something of which the whole game has one and which has work to do before the first screen. A service writes its
// start and its end; the base guards and logs them.
//     class ShopService : public GameService {
//         Task<bool> Start() override;
class GameService : public Owner {
  public:
    GameService();
    virtual ~GameService();

    bool Started() const { return hasStarted; }
    // Does the start work when it is not yet done. A start that throws counts as failed; one that is under way is
    // joined.
    Task<bool> EnsureStarted();
    void End();

  protected:
    // Yields whether the service can work.
    virtual Task<bool> Start();
    virtual void Dispose() {}

    // Routines end with the service.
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
    // Makes the service, or gives the one that is there.
    template <class T, class... Arguments>
    static T& Add(Arguments&&... arguments);
    template <class T>
    static T& Get() {
        if (!Only<T>::service) ThrowMissing(typeid(T));
        return *Only<T>::service;
    }
    // For what runs before the services start, or after they ended.
    template <class T>
    static T* Find() {
        return Only<T>::service;
    }
    template <class T>
    static void Remove();

    // In the order in which they were added.
    static std::vector<GameService*> All();
    // Ends and destroys them, the last added first.
    static void Reset();

  private:
    template <class T>
    struct Only {
        inline static T* service = nullptr;
        static void Forget() { service = nullptr; }
    };
    static bool IsNew(const GameService* known, const std::type_info& type);  // a second one is a fault
    static void Keep(std::unique_ptr<GameService> service, void (*forget)());
    static void Remove(const GameService* service);
};

template <class T, class... Arguments>
T& GameServices::Add(Arguments&&... arguments) {
    if (IsNew(Only<T>::service, typeid(T))) {
        auto service = std::make_unique<T>(std::forward<Arguments>(arguments)...);
        T* const added = service.get();
        Keep(std::move(service), &Only<T>::Forget);
        Only<T>::service = added;
    }
    return *Only<T>::service;
}

template <class T>
void GameServices::Remove() {
    Remove(Only<T>::service);
}

}  // namespace Quenvel
