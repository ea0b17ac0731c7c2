#pragma once

#include <functional>
#include <string>
#include <vector>

#include "userdata/stored.h"

namespace Quenvel {

// One pass at a time.
class BookPassV7SaveData : public Section {
  public:
    using Section::Section;

    Stored<std::string> lastBookPassBookId{this, "LastBookPassBookId", Write::Changed};
    Stored<std::vector<std::string>, AsJsonText> bookIdsParticipatedInBookPass{this, "BookIdsParticipatedInBookPass"};
    Stored<DateTime> bookPassExpirationDate{this, "BookPassExpirationDate", Write::Changed};
};

struct BookExpireDate {
    DateTime ExpirationDate;
};
BOOST_DESCRIBE_STRUCT(BookExpireDate, (), (ExpirationDate))

// Several passes side by side, each with its own end.
class BookPassV8SaveData : public Section {
  public:
    using Section::Section;

    Stored<OrderedMap<std::string, BookExpireDate>, AsJsonText> activatedBooks{this, "ActivatedBooks"};
    Stored<int> lastBookPassGivenSession{this, "LastBookPassGivenSession", Write::Changed};
    void ActivateBookPassForBookId(const std::string& bookId, DateTime expirationDate);
};

// Whether a book is open to the player through any pass. Also what the oldest passes left behind.
class BookPassSaves : public Section {
  public:
    using Section::Section;

    // Until when a feature's pass opens the book, or the minimum date. Features stand in the order of their word.
    std::vector<std::function<DateTime(const std::string& bookId)>> passes;
    bool IsBookInPass(const std::string& bookId) const;
    DateTime GetExpireTime(const std::string& bookId) const;

    Stored<std::string> lastShownBook{this, "LastShownBook"};
    Stored<OrderedMap<std::string, DateTime>, AsJsonText> selectedBooks{this, "selectedBooks"};
    Stored<OrderedMap<std::string, DateTime>, AsJsonText> coolDownBooks{this, "coolDownBooks"};
    Stored<std::vector<std::string>, AsJsonText> expitedBooks{this, "expitedBooks"};
    Stored<bool> premium{this, "Premium"};
    Stored<int> lastSessionShown{this, "LastSessionShown"};
    Stored<bool> bookPassV6HadShown{this, "BookPassV6HadShown"};
    Stored<std::string> lastSeenBookPassV6BookId{this, "LastSeenBookPassV6BookId"};
    Stored<DateTime> bookPassV6FirstTimeShownDate{this, "BookPassV6FirstTimeShownDate"};
};

}  // namespace Quenvel
