#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/services/game_services.h"
#include "engine/current.h"

namespace Quenvel {

// The books that the player likes, and the numbers of likes and views that are shown for a book. likes.json defines
// their initial values and their growth; the player's own like is added to them.
class LikesService : public GameService, public Current<LikesService> {
  public:
    bool IsLiked(const std::string& bookId) const;
    std::vector<std::string> GetLikedBooks() const;
    // Returns whether the book is liked now. `place` is the button's location, for analytics.
    bool ToggleLike(const std::string& bookId, const std::string& place);
    Signal<const std::string&, bool> LikeChanged;  // book ID, liked

    std::int64_t CountLikes(const std::string& bookId);
    std::int64_t CountViews(const std::string& bookId);
    void Grow();  // increases all numbers once

  private:
    Task<bool> Start() override;
};

}  // namespace Quenvel
