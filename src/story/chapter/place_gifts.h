#pragma once

#include <map>
#include <string>

namespace Quenvel {

class BookSaveData;

enum class Gift {
    LovePoints,
    Look,             // given again if the story itself returns to the position
    Diamonds,         // this and the following ones stay given when the player goes back
    PaidAnswerShown,  // not a gift: counts the paid answers that were shown
};
BOOST_DESCRIBE_ENUM(Gift, LovePoints, Look, Diamonds, PaidAnswerShown)

// Makes sure that each gift of the story is given only once in each reading of a chapter, however often the player
// leaves and returns to its position. `IsDue` also records the gift as given, so give it in the same frame.
//     if (gifts.IsDue(Gift::LovePoints)) book.AddLovePoints(hero, points);
class PositionGifts {
  public:
    explicit PositionGifts(BookSaveData& save);

    void Enter(const std::string& position);  // call it before `position` becomes the player's position
    bool IsDue(Gift gift);
    // Records that the newest memory was made at this position. It is removed if the player returns here, because the
    // choice is then offered again.
    void RecordMemory();

  private:
    BookSaveData& save;
    std::string resumedAt;         // where the player resumed reading; empty after the first `Enter`
    bool isResumed = true;         // the story is still at that position
    std::map<Gift, int> requests;  // calls of `IsDue` at this position
};

}  // namespace Quenvel
