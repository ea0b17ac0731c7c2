#pragma once

#include <string>
#include <string_view>

#include "engine/loop/task.h"

namespace Quenvel {

// Whether this build may still be used. Versions are compared number by number: 2.10 is newer than 2.9, and 2.1.0 is
// newer than 2.1. If `minimum` isn't a version, every build is supported.
bool IsBuildSupported(std::string_view version, std::string_view minimum);

// Opens the main menu. A new player gets the onboarding questions instead, or the book that a campaign promised. If the
// build is too old, only shows the update notice.
Task<> OpenFirstScreen();

}  // namespace Quenvel
