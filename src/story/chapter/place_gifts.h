#pragma once

#include <map>
#include <string>

namespace Quenvel {

class BookSaveData;

enum class Gift {
    LovePoints,
    Look,             // also given when the story itself comes here again
    Diamonds,         // this and all below stay given when the reader goes back
    PaidAnswerShown,  // counts
};
BOOST_DESCRIBE_ENUM(Gift, LovePoints, Look, Diamonds, PaidAnswerShown)

// What a place of the story gives, it gives once in a reading of its chapter, however often the reader leaves there and
// comes back. Ask in the frame in which it is given: that it was is noted with it.
//     if (gifts.IsDue(Gift::LovePoints)) book.AddLovePoints(hero, points);
class PlaceGifts {
  public:
    explicit PlaceGifts(BookSaveData& itsSave);

    void Enter(const std::string& place);  // before it becomes the reader's position
    bool IsDue(Gift gift);
    // The newest thing that the story remembers is from here: it ends when the reader comes back and is asked anew.
    void NoteMemory();

  private:
    BookSaveData& save;
    std::string returnedTo;     // by the reader
    bool isReturned = true;     // nothing but that place was read so far
    std::map<Gift, int> asked;  // since the story came to this place
};

}  // namespace Quenvel
