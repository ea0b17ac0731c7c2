#pragma once

namespace Quenvel {

class GameBook;

// A book that new players try before it is out ends early, and they are asked what they think of it.
namespace EarlyAccessBookCheck {

bool IsLimitReached(const GameBook& book);

}  // namespace EarlyAccessBookCheck

}  // namespace Quenvel
