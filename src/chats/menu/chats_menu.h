#pragma once

#include <string>

#include "core/game.h"
#include "engine/loop/task.h"
#include "engine/view/toggle.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

enum class ChatTabBarType { None, Shop, Explore, Chats, Home };

// Navigation between the pages of the chats (shop, cards, list) and back to the library, which stays open below. One
// page is open at a time. Choosing a page cancels another one that is still loading.
class ChatsMenu : public Owner, public Singleton<ChatsMenu> {
  public:
    ChatsMenu();  // connects to the game manager's requests to show the chats

    void Select(ChatTabBarType tab);
    // Loads the scripts, then opens the chat. If that fails, shows an error; the current page stays open.
    void OpenChat(const std::string& chatId) { StartOpening(&ChatsMenu::ShowChat, chatId); }
    void ShowCardsAgain(const std::string& place) { StartOpening(&ChatsMenu::ShowCards, place); }
    static void ShowRewind(std::string place);

  private:
    using PageOpener = Task<> (ChatsMenu::*)(std::string);
    void StartOpening(PageOpener open, const std::string& parameter);
    void ShowShop(const std::string& place);
    Task<> ShowExplore(std::string place);
    Task<> ShowCards(std::string place);
    Task<> ShowList(std::string place);
    Task<> ShowChat(std::string chatId);
    void GoHome();
    std::string GetTabBarPlace() const;

    ChatTabBarType selectedTab = ChatTabBarType::None;
    Task<> opening;
};

// The tab bar at the bottom of a page. The page's layout sets the selected tab.
class ChatsMenuTabBar : public Panel {
  public:
    void UpdateNewIcons();

  private:
    void OnCreated() override;

    Ref<Toggle> pageTab;  // the tab of the page that has this bar
    ChatTabBarType pageTabType = ChatTabBarType::None;
};

// A page of the chats. It replaces another one without animation.
class ChatsPage : public DefaultAnimatedWindow {
  public:
    void Leave();  // closes without animation, when another page replaces it

  protected:
    explicit ChatsPage(std::string name = {});
    void OnCreated() override;
    void OnBackKey() override { ChatsMenu::Get().Select(ChatTabBarType::Home); }

    Element<ChatsMenuTabBar> tabs{this, "tabs"};
    Element<Node> diamondsBadge{this, "diamondsBadge"};
};

}  // namespace Quenvel
