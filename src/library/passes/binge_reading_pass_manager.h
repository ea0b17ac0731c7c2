#pragma once

#include "library/passes/lent_books.h"

namespace Quenvel {

// Keeps a new reader going after the first book: the books that suit it are lent one after the other, each for some
// hours.
namespace BingeReadingPassManager {

GameBook* GetCurrentBook();
LentBooks::Ends GetRunning();
// The next book to offer. None while a pass runs, and after the last.
GameBook* GetNextBook();
int GetBingePassDuration();  // hours
void StartNextBook(const GameBook& book);
void DelayPass();  // the next offer comes a day later

// When the next book is offered: in the menu, and at the end of a chapter.
bool IsDueInMenu();
bool IsDueInBook();

}  // namespace BingeReadingPassManager

}  // namespace Quenvel
