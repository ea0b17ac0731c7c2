#pragma once

#include "core/services/game_services.h"
#include "engine/current.h"
#include "library/book_list_helper.h"

namespace Quenvel {

// Chooses the books that the library recommends to the player.
class RecommendationsService : public GameService, public Current<RecommendationsService> {
  public:
    // Returns book IDs in the order in which they are shown. The catalog may lack some of them.
    std::vector<std::string> GetRecommendedBookIds(const BookList& visibleBooks) const;
};

}  // namespace Quenvel
