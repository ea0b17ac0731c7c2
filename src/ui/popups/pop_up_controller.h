#pragma once

#include <optional>

#include "engine/events/signal.h"
#include "engine/loop/task.h"
#include "engine/text/json.h"
#include "ui/popups/pop_up_queue.h"

namespace Quenvel {

struct PopUpsConfig {
    static constexpr std::string_view file = "pop_ups.json";
    std::vector<std::string> hardShow;  // all that are due, in this order
    std::vector<std::string> softShow;  // the first that is due, when nothing of the others is
};
BOOST_DESCRIBE_STRUCT(PopUpsConfig, (), (hardShow, softShow))

// What pops up in the main menu: one walk for each visit of a scene. A change of scene ends it.
class PopUpController : public Owner {
  public:
    PopUpController();

    // False when there was a walk already. The callback comes when everything has been shown, unless its owner is gone.
    static bool CheckIsSomePopUpsCanBeShown(Owner* owner, std::function<void()> callback);

    // Nothing of it comes while the player is elsewhere above the menu. `GoOn` says whether the walk is still to come:
    // with the next check.
    static void PutOff() { Game::The<PopUpController>().isPutOff = true; }
    static bool GoOn();

    // Shows the first due pop-up of one kind now, in a chapter too.
    template <class T>
    static bool TryShowPopUpByCheckerType(std::function<void()> callback = {}) {
        std::optional<PopUpQueue>& queue = Game::The<PopUpController>().queue;
        return queue && queue->TryShow<T>(std::move(callback));
    }

  private:
    Task<> WaitForStart();
    void BeginWalk();
    void EndVisit();

    std::optional<PopUpQueue> queue;
    std::unique_ptr<Signal<>> completed;  // who waits for the walk
    int visited = -1;                     // the last visit of a scene that had its walk, or is ending
    bool isPutOff = false;
    Tasks routines;
};

}  // namespace Quenvel
