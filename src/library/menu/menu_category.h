#pragma once

#include <string>
#include <vector>

#include "library/menu/book_view.h"

namespace Quenvel {

class BooksService;

// What one row of the library's page holds.
struct MenuCategoryInfo {
    std::string name;  // by which remote configuration orders the rows; also in reports
    std::string titleKey;
    std::vector<std::string> bookIds;  // unknown ones are blank cards
    std::size_t minimum = 3;           // with blank cards, when there are fewer books
    std::size_t maximum = 10;
    std::size_t seeMoreAbove = 10;                     // with more books there is a way to all of them
    OrderedMap<std::string, std::string> genres = {};  // instead of books: genres, with their pictures
};

// A titled row of covers that moves sideways.
class MenuCategory : public Panel {
  public:
    void Setup(const MenuCategoryInfo& info, const BooksService& books, const BookView::OpenPreview& openPreview);
    void RefreshTexts();

  private:
    Element<Text> title{this, "title"};
    Element<Button> seeMore{this, "seeMore"};
    Copies<BookView> tiles{this, "book"};
    Copies<Node> blanks{this, "blank"};
    Copies<Button> genres{this, "genre"};

    void OnCreated() override;
    void ShowGenres(const OrderedMap<std::string, std::string>& all);

    MenuCategoryInfo shown;
};

}  // namespace Quenvel
