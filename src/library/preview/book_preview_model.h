#pragma once

#include <string>

#include "library/game_book.h"
#include "library/preview/play_button_state.h"

namespace Quenvel {

// The content and the actions of a book's preview, without the window.
class BookPreviewModel {
  public:
    BookPreviewModel(GameBook& book, std::string source) : book(book), source(std::move(source)) {}

    GameBook& book;

    PlayButtonState ButtonState() const;
    bool IsCompleted() const { return book.IsEndBookProgress(); }  // all released chapters are read
    int ChapterNumber() const;                                     // the next one to read, or the last
    std::string Description() const;
    bool NeedsPayment() const;  // whether the next chapter costs a ticket

    // Pays for the next chapter and unlocks it. Returns false if there aren't enough tickets. `kind` is for analytics.
    bool TryPayForChapter(const std::string& kind = {}) const;
    void OpenWithPass() const;  // unlocks the next chapter if the player has a pass for it
    void OpenKeyFree() const;   // unlocks the next chapter of a free book of the day
    void OpenForAd() const;     // unlocks the next chapter after an ad

    void ReportLike(bool isLiked) const;

    void RestartBook() const;
    bool TryPayForRestart() const;
    void RestartChapter() const;

  private:
    const std::string source;  // the window's path, for analytics
};

}  // namespace Quenvel
