#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "library/book_list_helper.h"
#include "onboarding/questions.h"

namespace Quenvel {

class BooksService;

// Returns the books to offer to a new player after these answers, without duplicates. If there are none, the player
// chooses a book in the library. Books that are configured for several answers together are only used if
// `areCombined` is true.
BookList ChooseCandidates(const std::vector<OnboardingAnswer>& answers, const BooksService& books,
                          bool areCombined = true);

// Returns the ID of the book that the player's campaign promised, or an empty string if it can't be read.
std::string FindCampaignBook();

// Ends the onboarding with this book. Call it before loading the book, so that a kill doesn't lose the choice.
void SaveChosenBook(const std::string& bookId, std::string_view source);
// Ends the onboarding without questions, because the player came through a campaign for this book.
void SaveCampaignBook(const std::string& bookId, std::string_view source);
void MarkOnboardingPassed();

}  // namespace Quenvel
