#pragma once

#include <string>
#include <string_view>

namespace Quenvel {

class GameBook;

// If the script doesn't say whose phone it is, it belongs to the hero from whose point of view the chapter is told.
namespace SmartphoneChoiceRules {

std::string GetChapterHero(const GameBook& book);
// An empty ID also stands for the main hero.
bool MatchesChapterHero(const GameBook& book, std::string_view heroId);

}  // namespace SmartphoneChoiceRules
}  // namespace Quenvel
