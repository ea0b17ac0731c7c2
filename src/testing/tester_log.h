#pragma once

#include <string>

namespace Quenvel::TesterLog {

// Starts keeping the last lines of the log in memory.
void Start();
std::string LastLines();

}  // namespace Quenvel::TesterLog
