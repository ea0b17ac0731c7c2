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

// What the story gives at a place is given once in each reading of the chapter, however often the reader leaves and
// comes back there. Give it in the frame in which you ask: `IsDue` also notes that it was given.
//     if (gifts.IsDue(Gift::LovePoints)) book.AddLovePoints(hero, points);
class PlaceGifts {
  public:
    explicit PlaceGifts(BookSaveData& itsSave);

    void Enter(const std::string& place);  // before it becomes the reader's position
    bool IsDue(Gift gift);
    // The story's newest memory was made here: it is forgotten when the reader comes back and is asked again.
    void NoteMemory();

  private:
    BookSaveData& save;
    std::string returnedTo;     // by the reader
    bool isReturned = true;     // nothing but that place was read so far
    std::map<Gift, int> asked;  // since the story came to this place
};

}  // namespace Quenvel
