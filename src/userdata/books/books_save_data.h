#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "userdata/books/book_save_data.h"
#include "userdata/stored.h"

namespace Quenvel {

// The player's data for each book, by the book's ID.
class BooksSaveData : public Section {
  public:
    using Section::Section;

    // Creates the data if the book has none. The reference is valid as long as the player's data.
    BookSaveData& SaveOf(const std::string& bookId) { return saves.Of(bookId); }
    const BookSaveData* Find(const std::string& bookId) const { return saves.Find(bookId); }

    Stored<std::vector<std::string>, AsJsonText> backData{this, "BackData", Write::Changed};
    StoredMap<std::string, std::string> defaultPovIdAndChosenPovId{this, "DefaultPovIdAndChosenPovId"};
    Stored<bool> brokenShown{this, "BrokenShown"};
    Stored<DateTime> time50booksUnlocked{this, "Time50booksUnlocked"};

  private:
    class Saves : public StoredItem {
      public:
        explicit Saves(Section* parent);
        ~Saves();
        BookSaveData& Of(const std::string& bookId);
        const BookSaveData* Find(const std::string& bookId) const;
        void Save() override;

      private:
        BookSaveData& Make(const std::string& bookId);
        void Load(const json::value& stored) override;
        void LoadChanges(const json::value& before, const json::value& now) override;
        void Follow() override;
        std::map<std::string, std::unique_ptr<BookSaveData>> books;
    };
    Saves saves{this};
};

}  // namespace Quenvel
