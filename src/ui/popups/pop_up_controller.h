#pragma once

#include <optional>

#include "core/game.h"
#include "engine/events/signal.h"
#include "engine/loop/task.h"
#include "engine/text/json.h"
#include "ui/popups/pop_up_queue.h"

namespace Quenvel {

struct PopUpsConfig {
    static constexpr std::string_view file = "pop_ups.json";
    std::vector<std::string> hardShow;  // all due pop-ups are shown, in this order
    std::vector<std::string> softShow;  // only the first due one is shown, and only if none of `hardShow` is due
};
BOOST_DESCRIBE_STRUCT(PopUpsConfig, (), (hardShow, softShow))

// Shows the due pop-ups of the main menu, once for each visit to the scene. A scene change stops them.
class PopUpController : public Owner, public Singleton<PopUpController> {
  public:
    PopUpController();

    // Starts showing the due pop-ups. Returns false if they are postponed or were already shown during this visit.
    // `callback` is called after the last one has closed, unless `owner` has been destroyed.
    static bool CheckIsSomePopUpsCanBeShown(Owner* owner, std::function<void()> callback);

    // Prevents pop-ups while another screen covers the menu, until `Resume` is called.
    static void Postpone() { Get().isPostponed = true; }
    // Allows pop-ups again. Returns true if they are still pending for this visit, so that the next check shows them.
    static bool Resume();

    // Shows the first due pop-up of this kind immediately, in any scene. Returns false if none is due.
    template <class T>
    static bool TryShowPopUpByCheckerType(std::function<void()> callback = {}) {
        std::optional<PopUpQueue>& queue = Get().queue;
        return queue && queue->TryShow<T>(std::move(callback));
    }

  private:
    Task<> WaitForStart();
    void ShowDuePopUps();
    void EndVisit();

    std::optional<PopUpQueue> queue;
    std::unique_ptr<Signal<>> completed;  // raised after the last pop-up has closed
    int lastVisit = -1;                   // the last scene visit whose pop-ups were started, or that is ending
    bool isPostponed = false;
    Tasks routines;
};

}  // namespace Quenvel
