#pragma once

#include <string>
#include <vector>

#include "core/services/game_services.h"
#include "engine/current.h"
#include "engine/text/date_time.h"
#include "engine/text/json.h"

namespace Quenvel {

class GameBook;

struct KeyFreeBookRecord {
    std::vector<std::string> booksId;
    int setDurationInHours = 0;
    int cooldownInHours = 0;  // before the next set
};
BOOST_DESCRIBE_STRUCT(KeyFreeBookRecord, (), (booksId, setDurationInHours, cooldownInHours))

struct KeyFreeBooksDataContainer {
    int StartFromSessionNumber = 0;
    std::vector<KeyFreeBookRecord> Data;
};
BOOST_DESCRIBE_STRUCT(KeyFreeBooksDataContainer, (), (StartFromSessionNumber, Data))

struct KeyFreeBooksChangedEvent {
    std::vector<GameBook*> books;  // empty between two sets and after the last
};

// The free books of the day, whose chapters need no ticket. The configured sets of books follow one another once,
// starting with the midnight before the player's first contact with the feature.
class KeyFreeService : public GameService, public Current<KeyFreeService> {
  public:
    bool FeatureEnabled() const;
    // Starts the first set. Does nothing if that has happened before.
    void StartFirstSet();

    int GetTodayIndex() const { return GetActiveSet().index; }  // -1 if there is no set
    DateTime GetCurrentSetExpireDate() const;                   // the minimum date if there is none
    std::vector<GameBook*> GetTodayBooks() const;
    bool IsBookKeyFree(const std::string& bookId) const;

    // Unlocks the next chapter of a free book permanently and reports that to analytics.
    void OpenChapter(GameBook& book) const;

    // The set that is active at a given time, and when that changes.
    struct ActiveSet {
        int index = -1;  // -1 between two sets and after the last
        DateTime end;    // the minimum date if no change follows
    };
    static ActiveSet FindActiveSet(const std::vector<KeyFreeBookRecord>& sets, DateTime firstDay, DateTime now);

  private:
    Task<bool> Start() override;
    ActiveSet GetActiveSet() const;
    void WaitForNextChange();
    void PublishChange();

    Connection nextChange;
};

}  // namespace Quenvel
