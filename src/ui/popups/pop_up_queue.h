#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/game.h"
#include "engine/text/type_name.h"

namespace Quenvel {

// Decides when one thing that pops up by itself is due, and shows it.
class IPopUp {
  public:
    virtual ~IPopUp() = default;
    virtual void Init() {}
    virtual void Dispose() {}
    virtual bool Check() = 0;  // shows nothing
    // Calls back once when it is over, at once when there is nothing to show after all.
    virtual void Show(std::function<void()> callbackOnClose) = 0;
};

// The kinds of pop-ups by the names of their classes, which the configuration lists in order. A feature adds its own:
//     Game::The<PopUpKinds>().Add<DailyRewardChecker>();
class PopUpKinds {
  public:
    template <class T>
    void Add() {
        makers[ShortTypeName<T>()] = [] { return std::make_unique<T>(); };
    }
    std::unique_ptr<IPopUp> Make(const std::string& name) const;  // none: no feature has it

  private:
    std::map<std::string, std::function<std::unique_ptr<IPopUp>()>> makers;
};

// Shows one after another what is due. What is found due is shown, whatever the others before it change.
class PopUpQueue {
  public:
    using Action = std::function<void()>;
    // `further` have their turn only when nothing else is due, and then only the first of them. A name that stands
    // twice is a fault: all stay away.
    PopUpQueue(const std::vector<std::string>& names, const std::vector<std::string>& further = {});
    ~PopUpQueue();

    // `done` is called at once when nothing is due. A new walk takes the place of one under way.
    void Show(Action done);
    // Nothing further is shown, and nobody called.
    void Stop();

    // The first of this kind that is due, outside of any walk; false when none is.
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
    std::size_t furtherFrom = 0;
    struct Walk {
        std::vector<IPopUp*> due;
        Action done;
    };
    std::shared_ptr<Walk> walk;
};

}  // namespace Quenvel
