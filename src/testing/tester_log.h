#pragma once

#include <string>

namespace Quenvel::TesterLog {

// From then on the last lines of the log are kept.
void Begin();
std::string LastLines();

}  // namespace Quenvel::TesterLog
