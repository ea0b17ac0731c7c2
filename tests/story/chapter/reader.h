#pragma once

#include <map>
#include <set>

#include "story/chapter/chapter_finished_window.h"
#include "story/chapter/game_controller.h"
#include "story/dialogue/dialog_system.h"
#include "tests/story/chapter/story_game.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

// Reads as a person with quick fingers does, and takes at each choice what nobody has taken there yet.
class Reader {
  public:
    explicit Reader(StoryGame& its) : game(its) {}

    // Begins a chapter, wherever the reader stood before.
    void Open(const std::string& bookId, int chapter) {
        GameBook& book = StoryGame::Book(bookId);
        book.ResetSavesToChapter(chapter);
        book.Saves().lastPaidChapterIndex.Set(chapter + 1);
        GameServices::Get<BooksService>()->SetSelectedBook(&book);
        GameServices::Get<BooksService>()->LoadBookCurrentChapter(book, "test", "open");
        EXPECT_TRUE(game.RunUntil([] { return GameController::Instance() != nullptr; }));
    }

    // Goes on to the end of the chapter, or to a block.
    bool ReadOn(const std::string& until = {}) {
        for (int taps = 0; taps < 2000; ++taps) {
            if (!GameController::Instance()) return true;
            const std::string& block = GameController::Instance()->Book().Saves().CurrentProgress();
            if (!until.empty() && block == until) return true;
            if (!Choose(block) && game.Find("tapArea")) game.Tap("tapArea");
            game.RunFor(0.1);
        }
        return false;
    }

    std::map<std::string, std::set<std::string>> taken;  // answers by the block
    bool choseSomethingNew = false;

  private:
    bool Choose(const std::string& block) {
        std::string next;
        for (const char* const place : {"0", "1", "2", "3"})
            if (game.Find(place) && (next.empty() || !taken[block].contains(place))) {
                if (!next.empty() && !taken[block].contains(next)) break;
                next = place;
            }
        if (next.empty()) return false;
        choseSomethingNew |= taken[block].insert(next).second;
        game.Tap(next);
        return true;
    }

    StoryGame& game;
};

}  // namespace Quenvel
