#pragma once

#include <string>

#include "library/game_book.h"
#include "library/preview/play_button_state.h"

namespace Quenvel {

// What a book's preview says and does, without its screen.
class BookPreviewModel {
  public:
    BookPreviewModel(GameBook& previewed, std::string itsSource) : book(previewed), source(std::move(itsSource)) {}

    GameBook& book;

    PlayButtonState ButtonState() const;
    bool IsCompleted() const { return book.IsEndBookProgress(); }  // as far as it is out
    int ChapterNumber() const;                                     // that would be read; of a completed book: the last
    std::string Description() const;

    // Opens the next chapter. False: there are not enough tickets. `kind` is for reports.
    bool TryPayForChapter(const std::string& kind = {}) const;
    void OpenWithPass() const;  // a chapter that the player's pass pays for, once
    void OpenKeyFree() const;   // a book of the day: each chapter once
    void OpenForAd() const;     // after watching it

    void ReportLike(bool isLiked) const;

    void RestartBook() const;
    bool TryPayForRestart() const;
    void RestartChapter() const;

  private:
    bool NeedsPayment() const;

    const std::string source;  // the path of the window, for reports
};

}  // namespace Quenvel
