#pragma once

#include <string_view>

namespace Quenvel {

// For testers who jump ahead in a chapter: the heroes wear then what the story would have given them.
namespace CheatLuaCommandRunner {

// Goes from where the reader is up to this position. Without it in the script it goes to the end, closes the chapter
// and gives false. Without a chapter nothing happens.
bool RunTo(std::string_view target);

}  // namespace CheatLuaCommandRunner

}  // namespace Quenvel
