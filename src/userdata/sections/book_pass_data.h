#pragma once

#include <functional>
#include <string>
#include <vector>

#include "userdata/stored.h"

namespace Quenvel {

// A pass for one book at a time.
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

// Passes for several books at the same time, each with its own expiration date.
class BookPassV8SaveData : public Section {
  public:
    using Section::Section;

    Stored<OrderedMap<std::string, BookExpireDate>, AsJsonText> activatedBooks{this, "ActivatedBooks"};
    Stored<int> lastBookPassGivenSession{this, "LastBookPassGivenSession", Write::Changed};
    void ActivateBookPassForBookId(const std::string& bookId, DateTime expirationDate);
};

// Finds out whether any pass opens a book to the player. Also holds the data of earlier kinds of passes.
class BookPassSaves : public Section {
  public:
    using Section::Section;

    // One function for each feature with passes, in order of precedence. It returns when the feature's pass for the
    // book expires, or the minimum date if there is none.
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
