#pragma once

#include <string>
#include <vector>

#include "library/menu/book_view.h"
#include "library/menu/premium_subscription_menu_panel.h"
#include "ui/widgets/timer_text.h"

namespace Quenvel {

class BooksService;

// Books under a heading of their own.
struct MenuColumn {
    std::string titleKey;
    std::vector<std::string> bookIds;
};

// The way to the books of a genre.
struct MenuGenre {
    std::string name;  // as books write it
    std::string text;
    std::string picture;
};

// What one row of the library's page holds.
struct MenuCategoryInfo {
    std::string name;  // by which remote configuration orders the rows; also in reports
    std::string titleKey;
    std::vector<std::string> bookIds;  // unknown ones are blank cards
    std::size_t minimum = 3;           // with blank cards, when there are fewer books
    std::size_t maximum = 10;
    std::size_t seeMoreAbove = 10;                       // with more books there is a way to all of them
    OrderedMap<std::string, std::string> pictures = {};  // wide ones in place of the covers, by book: their addresses
    std::vector<MenuGenre> genres = {};                  // instead of books
    std::vector<MenuColumn> columns = {};                // or these, side by side
    DateTime end = {};                                   // of what the row offers
    std::function<void()> seeMore = {};                  // where that way leads, if not to all books
    bool isMembership = false;                           // or the way to premium access
};

class MenuColumnView : public Panel {
  public:
    void Setup(const MenuColumn& column, const BooksService& books, const BookView::OpenPreview& openPreview,
               const std::string& category);

  private:
    Element<Text> headerLabel{this, "headerLabel"};
    Copies<BookView> items{this, "item"};
};

// A titled row of covers that moves sideways.
class MenuCategory : public Panel {
  public:
    void Setup(const MenuCategoryInfo& info, const BooksService& books, const BookView::OpenPreview& openPreview);

  private:
    Element<Text> title{this, "title"};
    Element<Button> seeMore{this, "seeMore"};
    Element<Node> endsIn{this, "endsIn"};
    Element<TimerText> timerText{this, "timerText"};
    Copies<BookView> tiles{this, "book"};
    Copies<BookView> wideTiles{this, "featuredBook", Optional};
    Copies<Node> blanks{this, "blank", Optional};
    Copies<Button> genres{this, "genre", Optional};
    Copies<MenuColumnView> columns{this, "column", Optional};
    Copies<PremiumSubscriptionMenuPanel> membership{this, "membership", Optional};

    void OnCreated() override;
    void ShowGenres(const std::vector<MenuGenre>& all);

    MenuCategoryInfo shown;
};

}  // namespace Quenvel
