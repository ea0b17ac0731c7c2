#pragma once

#include <string>
#include <string_view>

namespace Quenvel {

class GameBook;

// Whose phone it is where the story doesn't say so: that of the hero through whose eyes the chapter is read.
namespace SmartphoneChoiceRules {

std::string GetChapterHero(const GameBook& book);
// An empty id is the main hero's, too.
bool MatchesChapterHero(const GameBook& book, std::string_view heroId);

}  // namespace SmartphoneChoiceRules
}  // namespace Quenvel
