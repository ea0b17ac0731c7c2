#pragma once

#include <functional>
#include <memory>
#include <string>

#include "books/records/asset_files.h"
#include "engine/scene/one_in_scene.h"
#include "engine/scene/scene.h"
#include "story/chapter/in_book_pop_up_controller.h"
#include "story/chapter/place_gifts.h"
#include "story/customization/customization_windows.h"
#include "story/script/script_text.h"
#include "story/script/script_value.h"

namespace Quenvel {

class BookSaveData;
class CommandListener;
class CustomLuaScript;
class GameBook;

enum class EndContentType { None, Image, Video };
BOOST_DESCRIBE_ENUM(EndContentType, None, Image, Video)

// Plays one chapter of the selected book, from the first screen to the window at its end. There is none outside the
// reading scene:
//     if (auto* const controller = GameController::Find()) controller->RunClosure(answer.nextBlock);
class GameController : public Component, public OneInScene<GameController> {
  public:
    GameController();  // with a book selected and its chapter open
    ~GameController() override;

    GameBook& Book() const { return book; }
    const ScriptText& Script() const { return *script; }  // the one that is played

    // The story goes on there, at the end of this frame. An empty closure does nothing.
    void RunClosure(ScriptClosure closure);
    void StopWait();                     // a command that waits goes on
    void BeginAnew() { Run(Reopen()); }  // where the reader stands

    // The reader has come to a new position. It goes to the cloud at the next save point.
    void SaveProgress(const std::string& block);
    void SaveReadingPosition();  // a save point: an answer was taken

    // Both in chapter_end.cpp, with all that follows from them.
    void FinishChapter(EndContentType content, const std::string& path);
    void ExitChapter(bool toMenu);

    bool IsDue(Gift gift) { return gifts.IsDue(gift); }  // asked before anything is given, see `PlaceGifts`
    void GiveReward(int diamonds, std::function<void()> done);

    // Opens the window in which the reader dresses a hero; `start` says what there is to choose. Afterwards the story
    // goes on by whether something was paid, or at what was chosen, and the wait ends.
    using Finished = ICustomizationWindow::Finished;
    using BranchChosen = ICustomizationWindow::BranchChosen;
    void OpenHeroSelection(const std::string& heroKey, ScriptClosure nextFree, ScriptClosure nextPaid,
                           const std::function<void(ICustomizationWindow&, Finished)>& start);
    void OpenHeroSelection(const std::string& heroKey,
                           const std::function<void(ICustomizationWindow&, BranchChosen)>& start);
    void OpenChangeNameWindow(const std::string& heroKey, std::function<void()> closed);

    // For what follows when a window has closed: nothing, once the chapter is being left.
    template <class Next>
    auto WhileReading(Next next) {
        return [scene = Ref<GameController>(this), next = std::move(next)](const auto&... answers) {
            if (scene && scene->IsBeingRead()) next(answers...);
        };
    }

  private:
    bool IsBeingRead() const;
    void OnCreated() override;
    void OnStarted() override;
    void OnDisabled() override;
    void OnMusicToggled(bool isOn);
    void OnScriptFailed(const std::string& problem);
    Task<> WatchStory();

    Task<> PlayChapter();
    Task<> CreateHero();
    void ContinueAfterSelection(const ScriptClosure& next);
    void RenameHero(const std::string& heroKey, const std::string& name);
    void LocateBlock();
    Task<> BeginAnewOnceFree();
    Task<> Reopen();

    Task<> EndChapter();
    void AdvanceSaves();
    void EndBook();
    void ReportClosed(const char* reason) const;
    Task<> ReturnToMenu();

    std::string Place() const;  // for reports

    GameBook& book;
    BookSaveData& save;
    PlaceGifts gifts;
    const TextAssetPtr source;  // of the script
    const std::unique_ptr<const ScriptText> script;
    std::unique_ptr<CommandListener> commands;
    std::unique_ptr<CustomLuaScript> lua;
    InBookPopUpController popUps;

    std::string playedBlock;
    int blockIndex = 0;
    int blockCount = 1;
    const bool isReadOn;  // in place of a scene in which the reader was already there
    bool isPaused = false;
    bool isFinished = false;
    bool isLeaving = false;
};

}  // namespace Quenvel
