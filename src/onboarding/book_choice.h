#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "library/book_list_helper.h"
#include "onboarding/questions.h"

namespace Quenvel {

class BooksService;

// The books to offer to a new player after these answers, each once. None: the library offers them all.
BookList ChooseCandidates(const std::vector<OnboardingAnswer>& answers, const BooksService& books);

// The first run has ended with this book. Everything is written before anything is loaded.
void KeepChosenBook(const std::string& bookId, std::string_view source);
// The player came for one book, so nothing is asked.
void KeepPromisedBook(const std::string& bookId, std::string_view source);
void MarkOnboardingPassed();

}  // namespace Quenvel
