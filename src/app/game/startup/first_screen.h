#pragma once

#include <string>
#include <string_view>

#include "engine/loop/task.h"

namespace Quenvel {

// Whether this build may still be used. Numbers count, not letters: 2.10 is newer than 2.9; a part that is missing is
// lower than any. What is no version asks for nothing.
bool IsBuildSupported(std::string_view version, std::string_view minimum);

// Leads to what the player sees first: the main menu, or for a new player the questionnaire, or the book that a
// campaign promised.
Task<> OpenFirstScreen();

}  // namespace Quenvel
