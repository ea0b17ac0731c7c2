#pragma once

#include <functional>
#include <memory>
#include <string>

#include "books/records/asset_files.h"
#include "engine/current.h"
#include "engine/scene/scene.h"
#include "story/chapter/in_book_pop_up_controller.h"
#include "story/chapter/one_time_changes.h"
#include "story/script/script_text.h"
#include "story/script/script_value.h"

namespace Quenvel {

class BookSaveData;
class CommandListener;
class CustomLuaScript;
class GameBook;

enum class EndContentType { None, Image, Video };
BOOST_DESCRIBE_ENUM(EndContentType, None, Image, Video)

// Plays one chapter of the selected book, from the first screen to the window at its end. It exists only in the reading
// scene:
//     if (auto* const controller = GameController::Find()) controller->RunClosure(answer.nextBlock);
class GameController : public Component, public Current<GameController> {
  public:
    GameController();  // requires a selected book with an open chapter
    ~GameController() override;

    GameBook& Book() const { return book; }
    const ScriptText& Script() const { return *script; }  // the one being played
    std::string Place() const;                            // the position in the book, for analytics

    // Continues the story with this closure at the end of the frame. Does nothing if the closure is empty.
    void RunClosure(ScriptClosure closure);
    void ReloadScene() { Run(SaveAndReload()); }  // at the player's position

    // Stores the player's new position. It is sent to the cloud at the next save point.
    void SaveProgress(const std::string& block);
    void SaveReadingPosition();  // a save point, such as after an answer

    // Implemented in chapter_end.cpp.
    void FinishChapter(EndContentType content, const std::string& path);
    void FinishBook();  // for testers: skips all further chapters
    void ExitChapter(bool toMenu);

    // Call `TryRecord` before the story gives the player anything, and `OnHeroDressed` when the player has dressed a
    // hero: see `OneTimeChanges`.
    bool TryRecord(OneTimeChange change) { return changes.TryRecord(change); }
    void OnHeroDressed() { changes.OnHeroDressed(); }
    void GiveReward(int diamonds, std::function<void()> done);

    // Wraps the callback of a window, so that it does nothing if the player has left the chapter meanwhile.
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
    void OnPlayerDataMerged();
    Task<> WatchStory();

    Task<> PlayChapter();
    void LocateBlock();
    Task<> ReloadWhenIdle();
    Task<> UpdatePrices();
    Task<> GiveChoicesOfNewDay();
    Task<> SaveAndReload();

    Task<> EndChapter();
    void AdvanceSaves();
    void EndBook();
    void ReportClosed(const char* reason) const;
    Task<> ReturnToMenu();

    GameBook& book;
    BookSaveData& save;
    OneTimeChanges changes;
    const TextAssetPtr source;  // the text of the script
    const std::unique_ptr<const ScriptText> script;
    std::unique_ptr<CommandListener> commands;
    std::unique_ptr<CustomLuaScript> lua;
    InBookPopUpController popUps;

    // The position in the story that is running. `save` has another one if the player has read on with another device.
    int playedChapter;
    std::string playedBlock;
    int blockIndex = 0;
    int blockCount = 1;
    bool isReloaded = false;  // by `ReloadScene`, so the player has just seen the background
    bool isPaused = false;
    bool isFinished = false;
    bool isLeaving = false;
};

// The book whose chapter is being read.
inline GameBook& CurrentBook() { return GameController::Get().Book(); }

}  // namespace Quenvel
