#pragma once

#include <map>
#include <string>
#include <string_view>

namespace Quenvel {

class BookSaveData;

// What a story changes in the player's data only once in each reading of a chapter. The names are stored.
enum class OneTimeChange {
    LovePoints,
    Look,             // also made again if the story itself returns to the position
    Diamonds,         // this and the following ones remain when the player goes back
    PaidAnswerShown,  // counts the paid answers that were shown
};
BOOST_DESCRIBE_ENUM(OneTimeChange, LovePoints, Look, Diamonds, PaidAnswerShown)

// Remembers which changes the story has made, however often the player leaves a position and returns to it.
//     if (changes.TryRecord(OneTimeChange::LovePoints)) book.AddLovePoints(hero, points);
class OneTimeChanges {
  public:
    explicit OneTimeChanges(BookSaveData& save);

    void Enter(const std::string& position);  // call it before `position` becomes the player's position
    // Returns false if the change was made before. Otherwise records it and saves the position, so make the change in
    // the same frame.
    bool TryRecord(OneTimeChange change);
    // Call it when the player has dressed a hero: the story then changes looks again.
    void OnHeroDressed() { isResumed = false; }
    // Records that the newest `RemData` was added at this position. It is removed if the player returns here, because
    // the choice is then offered again.
    void RecordRem();
    // The story changes the looks at this position again when it is resumed there.
    static void ForgetLooks(BookSaveData& save, std::string_view position);

  private:
    BookSaveData& save;
    std::string resumedAt;                  // where the player resumed reading; empty after the first `Enter`
    bool isResumed = true;                  // the story is still at that position, with the looks that it left there
    std::map<OneTimeChange, int> requests;  // calls of `TryRecord` at this position
};

}  // namespace Quenvel
