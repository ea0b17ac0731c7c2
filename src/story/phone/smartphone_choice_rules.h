#pragma once

#include <string>
#include <string_view>

namespace Quenvel {

class GameBook;

// Whose phone it is if the script doesn't say so: that of the hero from whose point of view the chapter is told.
namespace SmartphoneChoiceRules {

std::string GetChapterHero(const GameBook& book);
// An empty ID also stands for the main hero.
bool MatchesChapterHero(const GameBook& book, std::string_view heroId);

}  // namespace SmartphoneChoiceRules
}  // namespace Quenvel
