#pragma once

#include "library/passes/free_books.h"

namespace Quenvel {

// The "binge reading" pass for new players: books that are recommended after their first book become free one after the
// other, each for some hours.
namespace BingeReadingPassManager {

GameBook* GetCurrentBook();
FreeBooks::EndTimes GetRunning();
// Returns the next book to offer, or nullptr if a pass is active or there are no more books.
GameBook* GetNextBook();
int GetBingePassDuration();  // hours
void StartNextBook(const GameBook& book);
void DelayPass();  // the next offer comes in a day

// Whether the next book should be offered now, in the menu or at the end of a chapter.
bool IsDueInMenu();
bool IsDueInBook();

}  // namespace BingeReadingPassManager

}  // namespace Quenvel
