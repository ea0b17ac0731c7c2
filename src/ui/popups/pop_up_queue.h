#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/game.h"
#include "engine/text/type_name.h"

namespace Quenvel {

// A pop-up that appears by itself. Decides whether it is due, and shows it.
class IPopUp {
  public:
    virtual ~IPopUp() = default;
    virtual void Init() {}
    virtual void Dispose() {}
    virtual bool Check() = 0;  // whether it is due; must not show anything
    // Calls `callbackOnClose` once: when the pop-up has closed, or immediately if it is no longer due. Data from
    // another device may have arrived since `Check`, while another pop-up was open.
    virtual void Show(std::function<void()> callbackOnClose) = 0;
};

// Creates pop-ups by their class names, which the configuration lists in order. Each feature registers its own:
//     PopUpRegistry::Get().Add<DailyRewardChecker>();
class PopUpRegistry : public Singleton<PopUpRegistry> {
  public:
    template <class T>
    void Add() {
        makers[ShortTypeName<T>()] = [] { return std::make_unique<T>(); };
    }
    std::unique_ptr<IPopUp> Make(const std::string& name) const;  // nullptr if it isn't registered

  private:
    std::map<std::string, std::function<std::unique_ptr<IPopUp>()>> makers;
};

// Shows due pop-ups one after another. All are checked at the beginning: a pop-up that was due then is shown even if an
// earlier one changes its condition.
class PopUpQueue {
  public:
    using Action = std::function<void()>;
    // If none of `names` is due, the first due one of `fallbacks` is shown. A name that is listed twice is an error:
    // then the queue stays empty.
    PopUpQueue(const std::vector<std::string>& names, const std::vector<std::string>& fallbacks = {});
    ~PopUpQueue();

    // Shows all due pop-ups, then calls `done`. Replaces a batch that is still being shown.
    void Show(Action done);
    // Shows no more pop-ups and drops the `done` callback.
    void Stop();

    // Shows the first due pop-up of this kind, independently of `Show`. Returns false if none is due.
    template <class T>
    bool TryShow(Action callback) {
        for (const auto& popUp : popUps)
            if (dynamic_cast<T*>(popUp.get()) && popUp->Check()) {
                popUp->Show(std::move(callback));
                return true;
            }
        return false;
    }

  private:
    void ShowNext();

    std::vector<std::unique_ptr<IPopUp>> popUps;
    std::size_t firstFallback = 0;  // index in `popUps`
    struct Batch {
        std::vector<IPopUp*> due;
        Action done;
    };
    std::shared_ptr<Batch> batch;
};

}  // namespace Quenvel
