#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/events/signal.h"

namespace Quenvel {

// The links that led into the game, each once. Those that come while it runs are only kept.
//     quenvel://open?window=shop                                       also book=night_train
//     quenvel://data?purchase=quenvel.hearts.1d&diamonds=100&tickets=0
//     quenvel://data?offering=base&access=vip
class DeepLinks : public Owner {
  public:
    DeepLinks();

    void Add(const std::string& link);
    const std::vector<std::string>& Received() const { return links; }

    void Report() const;  // those that testers use
    void Apply();         // where the player shall begin, and what is for sale

  private:
    static void Report(const std::string& link);

    std::vector<std::string> links;
    std::size_t applied = 0;  // whose purchase was offered
};

}  // namespace Quenvel
