#pragma once

#include <string>

namespace Quenvel::TesterLog {

// Starts keeping the last lines of the log in memory.
void Begin();
std::string LastLines();

}  // namespace Quenvel::TesterLog
