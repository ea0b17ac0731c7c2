#pragma once

#include <map>
#include <set>

#include "core/scenes/scenes_service.h"
#include "story/chapter/game_controller.h"
#include "tests/story/chapter/story_game.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Plays like a player who taps quickly. At each choice it takes an answer that it hasn't taken there yet.
class Reader {
  public:
    explicit Reader(StoryGame& storyGame) : game(storyGame) {}

    // Starts a chapter from the beginning, wherever the player was before.
    void Open(const std::string& bookId, int chapter) {
        StoryGame::Book(bookId).ResetSavesToChapter(chapter);
        Continue(bookId);
    }
    void Continue(const std::string& bookId) {
        GameBook& book = StoryGame::Book(bookId);
        BooksService::Get().SetSelectedBook(&book);
        BooksService::Get().LoadBookCurrentChapter(book, "test", "open");
        EXPECT_TRUE(game.RunUntil([] { return GameController::Find() != nullptr; }));
    }

    // Continues to a block, or to the end of the chapter. Returns false if the story is stuck.
    bool ReadOn(const std::string& until = {}) {
        for (int taps = 0; taps < 2000; ++taps) {
            if (ScenesService::IsChanging()) {  // to the other point of view
                Step();
                continue;
            }
            const GameController* const scene = GameController::Find();
            if (!scene) return true;
            const std::string& block = scene->Book().Saves().CurrentProgress();
            if (block == until) return true;
            if (WindowsManager::IsWindowOpen<ErrorMessageWindow>()) return false;
            Tap();
        }
        return false;
    }

    // Taps once on whatever continues the story.
    void Tap() {
        if (!Confirm() && !Choose(GameController::Get().Book().Saves().CurrentProgress()))
            game->engine.stage.input.Tap(Vec{540, 700});
        Step();
    }

    bool choseSomethingNew = false;

  private:
    // Uses long steps, because animations don't matter here.
    void Step() {
        game->engine.jobs.WaitUntilIdle();
        game->engine.loop.Step(0.4);
    }

    // Confirms the window in front, if there is one.
    bool Confirm() {
        if (!WindowsManager::GetTopWindow()) return false;
        for (const char* const name :
             {"yes", "confirmFree", "confirmPaid", "confirm", "confirmButton", "collect", "closeButton"})
            if (Node* const button = game.Find(name); button && button->IsInteractive()) {
                game.Tap(*button);
                return true;
            }
        return false;
    }

    bool Choose(const std::string& block) {
        std::vector<std::string> places;
        for (const char* const place : {"0", "1", "2", "3"})
            if (game.Find(place)) places.emplace_back(place);
        if (places.empty()) return false;
        const auto next =
            std::ranges::find_if(places, [&](const auto& place) { return !taken[block].contains(place); });
        const std::string& chosen = next == places.end() ? places.front() : *next;
        choseSomethingNew |= taken[block].insert(chosen).second;
        game.Tap(chosen);
        return true;
    }

    std::map<std::string, std::set<std::string>> taken;  // answers by block
    StoryGame& game;
};

}  // namespace Quenvel
