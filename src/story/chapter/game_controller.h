#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/scene/one_in_scene.h"
#include "engine/scene/scene.h"
#include "story/customization/customization_windows.h"
#include "story/script/script_text.h"
#include "story/script/script_value.h"

namespace Quenvel {

class GameBook;

enum class EndContentType { None, Image, Video };

// Plays one chapter of the open book, from the first screen to the end window. There is none outside the reading scene:
//     if (auto* const controller = GameController::Instance()) controller->RunClosure(answer.nextBlock);
class GameController : public Component, public OneInScene<GameController> {
  public:
    GameController();
    ~GameController() override;

    GameBook& Book() const { return *book; }
    const ScriptText& Script() const { return *script; }  // the one that is played

    // The story goes on there, at the end of this frame. An empty closure does nothing.
    void RunClosure(ScriptClosure closure);
    void StopWait();  // a command that waits goes on

    // The reader has come to a new position. It goes to the cloud at the next save point.
    void SaveProgress(const std::string& block);
    void SaveReadingPosition();  // a save point: an answer was taken

    void FinishChapter(EndContentType content, const std::string& path);
    void ExitChapter(bool toMenu);

    void GiveReward(int diamonds, std::function<void()> done);

    // Opens the window in which the reader dresses a hero; `start` says what there is to choose. Afterwards the story
    // goes on by whether something was paid, or at what was chosen, and the wait ends.
    template <class Result>
    using StartSelection = std::function<void(ICustomizationWindow&, Result)>;
    void OpenHeroSelection(const std::string& heroKey, ScriptClosure nextFree, ScriptClosure nextPaid,
                           const StartSelection<ICustomizationWindow::Finished>& start);
    void OpenHeroSelection(const std::string& heroKey, const StartSelection<ICustomizationWindow::BranchChosen>& start);
    bool IsSelectionOpen() const { return selectionOpen; }
    void OpenChangeNameWindow(const std::string& heroKey, std::function<void()> closed);

  private:
    GameBook* book = nullptr;
    std::unique_ptr<ScriptText> script;
    bool selectionOpen = false;
};

}  // namespace Quenvel
