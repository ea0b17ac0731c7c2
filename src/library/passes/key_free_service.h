#pragma once

#include <string>

#include "core/services/game_services.h"

namespace Quenvel {

class GameBook;

// The books of the day, whose chapters need no ticket. There are none yet.
class KeyFreeService : public GameService {
  public:
    bool IsBookKeyFree(const std::string& /*bookId*/) const { return false; }
    void SendBalanceSpentEvent(const GameBook& /*book*/) const {}
};

}  // namespace Quenvel
