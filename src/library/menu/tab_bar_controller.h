#pragma once

#include <boost/describe.hpp>
#include <functional>
#include <optional>

#include "engine/scene/one_in_scene.h"
#include "library/menu/category_menu_request.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// The pages of the main menu, by the names that reports know them by.
enum class MenuTab { None, ForYou, AllBooks, Challenges, Rewards, Profile };
BOOST_DESCRIBE_ENUM(MenuTab, None, ForYou, AllBooks, Challenges, Rewards, Profile)

// The bar at the lower edge of the menu. One page is open at a time; when it closes by itself, the library follows.
class TabBarController : public Panel, public OneInScene<TabBarController> {
  public:
    // Opens a page. `onForYou` is called when the library is next shown, or at once outside the menu; it takes the
    // place of an earlier one.
    static void Open(MenuTab tab, std::function<void()> onForYou = {});

    // Opens all books, also when they are open.
    static void ShowBooks(CategoryMenuRequest request);
    // Opens the calendar of new chapters over them.
    static void ShowReleases(const std::string& place);

    void Select(MenuTab tab, std::optional<CategoryMenuRequest> request = {});

  private:
    void OnCreated() override;
    void ShowWhatWaits();

    MenuTab current = MenuTab::None;
    Ref<DefaultWindow> page;
    std::function<void()> onForYouShown;
};

}  // namespace Quenvel
