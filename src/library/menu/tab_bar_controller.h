#pragma once

#include <boost/describe.hpp>
#include <functional>
#include <optional>

#include "engine/current.h"
#include "library/menu/category_menu_request.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

// The pages of the main menu. Analytics use these names.
enum class MenuTab { None, ForYou, AllBooks, Challenges, Rewards, Profile };
BOOST_DESCRIBE_ENUM(MenuTab, None, ForYou, AllBooks, Challenges, Rewards, Profile)

// The tab bar at the bottom of the menu. One page is open at a time; when it closes by itself, the library opens.
class TabBarController : public Panel, public Current<TabBarController> {
  public:
    // Opens a page. `onForYou` is called when the library is shown again, or at once if the menu isn't open. It
    // replaces the callback of an earlier call.
    static void Open(MenuTab tab, std::function<void()> onForYou = {});

    // Opens the page with all books, even if it is open already.
    static void ShowBooks(CategoryMenuRequest request);
    // Opens the release calendar on top of that page.
    static void ShowReleases(const std::string& place);

    void Select(MenuTab tab, std::optional<CategoryMenuRequest> request = {});

  private:
    void OnCreated() override;
    void UpdateNotificationPoint();

    MenuTab current = MenuTab::None;
    Ref<DefaultWindow> page;
    std::function<void()> onForYouShown;
};

}  // namespace Quenvel
