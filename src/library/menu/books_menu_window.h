#pragma once

#include <string>
#include <vector>

#include "engagement/checkin/monthly_checkin_window.h"
#include "library/like_button.h"
#include "library/menu/main_menu_tab_bar.h"
#include "library/menu/menu_bubbles.h"
#include "library/menu/menu_category.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// The library: a large picture of the book to continue with, and rows of books below it.
class BooksMenuWindow : public DefaultWindow, public ICachedWindow {
  public:
    BooksMenuWindow() : DefaultWindow("Books") {}

    void SetCallbacks(BookView::OpenPreview onOpenPreview, BookView::OpenPreview onRead);
    void SetLastReadBook(GameBook* book);  // nullptr keeps the current one
    void BuildRows(const BooksService& books);

    void SetHidden(bool) override {}

  private:
    Element<Pic> art{this, "art"};
    Element<Node> goOn{this, "goOn"};
    Element<Text> title{this, "title"};
    Element<Text> chapter{this, "chapter"};
    Element<ProgressBar> progress{this, "progress"};
    Element<LikeButton> like{this, "like"};
    Element<Button> readButton{this, "readButton"};
    Element<MonthlyCheckinCard> monthlyCheckinCard{this, "monthlyCheckinCard"};
    Element<MainMenuTabBar> container{this, "container"};
    Element<MenuBubbles> bubbles{this, "bubblesList"};
    Copies<MenuCategory> rows{this, "row"};

    void OnCreated() override;
    void OnBackKey() override {}  // there is no window behind this one
    void Refresh();
    Task<> ShowRows(std::vector<MenuCategoryInfo> infos);
    void ShowLastReadBook();
    void ReadLastReadBook();

    BookView::OpenPreview openPreview;
    BookView::OpenPreview read;
    GameBook* lastReadBook = nullptr;
    Connection artRequest;
    Connection progressChange;
    Task<> artChange;
    Task<> showingRows;
};

}  // namespace Quenvel
