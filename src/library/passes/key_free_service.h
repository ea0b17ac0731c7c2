#pragma once

#include <string>
#include <vector>

#include "core/services/game_services.h"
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

// The books of the day, whose chapters need no ticket. Their sets follow one another once, from the midnight before the
// player first met them.
class KeyFreeService : public GameService {
  public:
    bool FeatureEnabled() const;
    // From now on the sets follow one another. Nothing happens when they do already.
    void Begin();

    int GetTodayIndex() const { return GetMoment().set; }  // -1 when there is no set
    DateTime GetCurrentSetExpireDate() const;              // the minimum date when there is none
    std::vector<GameBook*> GetTodayBooks() const;
    bool IsBookKeyFree(const std::string& bookId) const;

    // Opens the next chapter of such a book for good, and reports it.
    void OpenChapter(GameBook& book) const;

    // Where in the order of sets a moment lies.
    struct Moment {
        int set = -1;
        DateTime until;  // the minimum date: nothing follows
    };
    static Moment FindMoment(const std::vector<KeyFreeBookRecord>& sets, DateTime firstDay, DateTime now);

  private:
    Task<bool> Start() override;
    Moment GetMoment() const;
    void WaitForNextChange();
    void TellAll();

    Connection nextChange;
};

}  // namespace Quenvel
