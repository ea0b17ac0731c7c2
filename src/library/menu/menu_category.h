#pragma once

#include <string>
#include <vector>

#include "library/menu/book_view.h"
#include "library/menu/premium_subscription_menu_panel.h"
#include "ui/widgets/timer_text.h"

namespace Quenvel {

class BooksService;

// A column of books with a heading.
struct MenuColumn {
    std::string titleKey;
    std::vector<std::string> bookIds;
};

// A button that leads to the books of a genre.
struct MenuGenre {
    std::string name;  // as in the books' records
    std::string text;
    std::string picture;
};

// The content of a row in the library. A row has books, genres, columns or the membership card.
struct MenuCategoryInfo {
    std::string name;  // used by remote configuration to order the rows, and by analytics
    std::string titleKey;
    std::vector<std::string> bookIds;  // unknown books are shown as blank cards
    std::size_t minimum = 3;           // with fewer books, blank cards are added
    std::size_t maximum = 10;
    std::size_t seeMoreAbove = 10;                       // with more books, there is a button to see all of them
    OrderedMap<std::string, std::string> pictures = {};  // wide pictures instead of covers: addresses by book ID
    std::vector<MenuGenre> genres = {};
    std::vector<MenuColumn> columns = {};  // side by side
    DateTime end = {};                     // shown as a countdown
    std::function<void()> seeMore = {};    // what the button opens, if not all books
    bool isMembership = false;             // shows the card for premium access
};

class MenuColumnView : public Panel {
  public:
    void Setup(const MenuColumn& column, const BooksService& books, const BookView::OpenPreview& openPreview,
               const std::string& category);

  private:
    Element<Text> headerLabel{this, "headerLabel"};
    Copies<BookView> items{this, "item"};
};

// A row in the library, with a title. It scrolls horizontally.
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
