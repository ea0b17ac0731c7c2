#pragma once

#include <string>
#include <vector>

#include "library/book_list_helper.h"
#include "library/menu/book_view.h"
#include "library/menu/category_menu_request.h"
#include "library/menu/main_menu_tab_bar.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// A grid with all books of the catalog, which can be filtered by genre.
class CategoryMenuWindow : public DefaultWindow, public ICachedWindow, public IParametrizedWindow<CategoryMenuRequest> {
  public:
    CategoryMenuWindow() : DefaultWindow("Shelves") {}
    void HandleParameters() override;
    void SetHidden(bool isHidden) override;

  private:
    Element<MainMenuTabBar> container{this, "container"};
    Element<Text> title{this, "title"};
    Element<Scroll> scrollContent{this, "scrollContent"};
    Copies<BookView> tiles{this, "book"};
    Element<Node> noBooks{this, "noBooks"};
    Element<Button> filterButton{this, "filterButton"};
    Element<Node> filter{this, "filter"};
    Element<Button> fadeButton{this, "fadeButton"};
    Copies<Toggle> badges{this, "badge"};
    Element<Button> clearButton{this, "clearButton"};
    Element<Button> doneButton{this, "doneButton"};

    void OnCreated() override;
    void OnBackKey() override { Close(); }
    void Build();
    void RefreshTexts();
    void HideFilter();
    void OnBadgeTapped(const std::string& genre);
    void Choose(std::vector<std::string> genres);
    void ShowBooks();
    std::string Title() const;
    bool IsShown(const GameBook& book) const;
    bool ShowsFavourites() const { return parameters.key == CategoryMenuRequest::favourites; }

    BookList books;                   // in the order of the tiles
    std::vector<std::string> genres;  // in the order of the badges
    std::vector<std::string> chosenGenres;
    std::string label;  // shows only books with this tag or of this series, until the player uses the filter
};

}  // namespace Quenvel
