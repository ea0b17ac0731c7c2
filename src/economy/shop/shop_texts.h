#pragma once

#include <string>

namespace Quenvel {

std::string AmountText(int amount);  // "2,000", as the language writes it

}  // namespace Quenvel
