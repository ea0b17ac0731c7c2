#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/game.h"
#include "engine/events/signal.h"

namespace Quenvel {

// The links that opened the game, without duplicates. Links that arrive while the game runs are only stored.
//     quenvel://open?window=shop                                       also book=night_train
//     quenvel://data?purchase=quenvel.hearts.1d
//     quenvel://data?offering=base&access=vip
class DeepLinks : public Owner, public Singleton<DeepLinks> {
  public:
    DeepLinks();

    void Add(const std::string& link);
    void Report() const;  // reports links of testers and enables the tester mode
    void Apply();         // sets the first window or book, and offers purchases

  private:
    static void Report(const std::string& link);

    std::vector<std::string> links;
    std::size_t applied = 0;  // number of links whose purchase was already offered
};

}  // namespace Quenvel
