#pragma once

#include <string_view>

namespace Quenvel {

// Lets testers jump ahead in a chapter: gives the heroes the looks that they would have got in the skipped part.
namespace CheatLuaCommandRunner {

// Applies the script from the player's position up to `target`. If the script has no such position, applies it to the
// end, finishes the chapter and returns false. Without an open chapter, only returns false.
bool RunTo(std::string_view target);

}  // namespace CheatLuaCommandRunner

}  // namespace Quenvel
