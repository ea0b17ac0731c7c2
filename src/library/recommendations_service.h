#pragma once

#include "core/services/game_services.h"
#include "library/book_list_helper.h"

namespace Quenvel {

// Which books the library recommends to this player.
class RecommendationsService : public GameService {
  public:
    // Ids in the order in which they are shown. They may name a book that the catalogue lacks.
    std::vector<std::string> GetRecommendedBookIds(const BookList& visibleBooks) const;
};

}  // namespace Quenvel
