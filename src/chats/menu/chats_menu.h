#pragma once

#include <string>

#include "core/game.h"
#include "engine/loop/task.h"
#include "engine/view/toggle.h"
#include "ui/windows/default_window.h"

namespace Quenvel {

enum class ChatTabBarType { None, Shop, Explore, Chats, Home };

// The way through the chats: the shop, the cards, the list, and home to the library, which stays open below. One page
// is open at a time; what is on its way to be shown ends when the player chooses again.
class ChatsMenu : public Owner {
  public:
    ChatsMenu();  // follows what other screens ask of the game's manager
    static ChatsMenu& Get() { return Game::The<ChatsMenu>(); }

    void Select(ChatTabBarType tab);
    // Once its scripts are there. Else a message says so, and what was open stays.
    void OpenChat(const std::string& chatId) { Begin(&ChatsMenu::ShowChat, chatId); }
    void ShowCardsAgain() { Begin(&ChatsMenu::ShowCards, GetTabBarPlace()); }
    void ShowRewind();

  private:
    using Way = Task<> (ChatsMenu::*)(std::string);
    void Begin(Way way, const std::string& parameter);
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

// The tabs at the lower edge of a page. The page that is open says which of them is on.
class ChatsMenuTabBar : public Panel {
  public:
    void UpdateNewIcons();

  private:
    void OnCreated() override;

    Ref<Toggle> own;  // of the page that it belongs to
    ChatTabBarType ownType = ChatTabBarType::None;
};

// A page of the chats. It takes the place of another one without a motion.
class ChatsPage : public DefaultAnimatedWindow {
  public:
    void Leave();  // as another page comes

  protected:
    explicit ChatsPage(std::string name = {});
    void OnCreated() override;
    void OnBackKey() override { ChatsMenu::Get().Select(ChatTabBarType::Home); }

    Element<ChatsMenuTabBar> tabs{this, "tabs"};
    Element<Node> diamondsBadge{this, "diamondsBadge"};
};

}  // namespace Quenvel
