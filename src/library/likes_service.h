#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/services/game_services.h"

namespace Quenvel {

// The books that the player likes, and the numbers beside a heart and an eye. What these begin with and how they grow
// says likes.json; a like of the player's own is one more.
class LikesService : public GameService {
  public:
    bool IsLiked(const std::string& bookId) const;
    std::vector<std::string> GetLikedBooks() const;
    // `place` is where the heart stands, for reports. Gives whether the book is liked now.
    bool ToggleLike(const std::string& bookId, const std::string& place);
    Signal<const std::string&, bool> LikeChanged;  // book id, liked

    std::int64_t CountLikes(const std::string& bookId);
    std::int64_t CountViews(const std::string& bookId);
    void Grow();  // once more for every book that has numbers

  private:
    Task<bool> Start() override;
};

}  // namespace Quenvel
