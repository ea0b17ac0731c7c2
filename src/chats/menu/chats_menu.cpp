#include "chats/menu/chats_menu.h"

#include <algorithm>

#include "analytics/screen_path.h"
#include "chats/content/chats_content_loader.h"
#include "chats/conversation/chat_window.h"
#include "chats/menu/chat_previews.h"
#include "chats/menu/chat_swiper_window.h"
#include "chats/menu/chats_list_window.h"
#include "core/game_manager.h"
#include "economy/shop/composed_shop_window.h"
#include "economy/shop/shop_defaults.h"
#include "engagement/week/seven_days_window.h"
#include "engine/view/input.h"
#include "ui/popups/pop_up_controller.h"
#include "ui/windows/loading_overlay.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"
#include "userdata/sections/chats_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

bool BelongsToChats(DefaultWindow* window) {
    return dynamic_cast<ChatsPage*>(window) || dynamic_cast<ChatWindow*>(window) ||
           dynamic_cast<ChatSwiperMatchWindow*>(window) || dynamic_cast<ComposedShopWindow*>(window);
}

// Closes from front to back, so that no window in between becomes visible.
void CloseAllBut(const DefaultWindow* next) {
    std::vector<DefaultWindow*> windows = WindowsManager::GetOpenWindows();
    std::erase_if(windows, [next](DefaultWindow* window) { return window == next || !BelongsToChats(window); });
    const std::vector<Ref<DefaultWindow>> others(windows.rbegin(), windows.rend());
    for (const Ref<DefaultWindow>& window : others)
        if (ChatsPage* const page = dynamic_cast<ChatsPage*>(window.Get()))
            page->Leave();
        else if (window)
            window->Close();
}

// Returns to the library if no page of the chats is open.
void GoHomeIfNoPageIsOpen() {
    if (std::ranges::none_of(WindowsManager::GetOpenWindows(), &BelongsToChats))
        ChatsMenu::Get().Select(ChatTabBarType::Home);
}
void ShowLoadingError() {
    WindowsManager::OpenWindow<ErrorMessageWindow>(GetScreenPath(), GoHomeIfNoPageIsOpen)
        .SetContent("TXT_SORRY", "TXT_CHAT_MISSING");
}

// Covers the screen while a page is loading. If the player chooses to continue without the page, it doesn't open later.
struct Overlay {
    explicit Overlay(Task<>& opening) {
        LoadingOverlay::Show([&opening] {
            opening = {};
            GoHomeIfNoPageIsOpen();
        });
    }
    ~Overlay() { LoadingOverlay::Hide(); }
};

constexpr struct {
    ChatTabBarType type;
    const char* button;
} allTabs[] = {{ChatTabBarType::Shop, "shopTab"},
               {ChatTabBarType::Explore, "exploreTab"},
               {ChatTabBarType::Chats, "chatsTab"},
               {ChatTabBarType::Home, "homeTab"}};

}  // namespace

// --- Navigation ------------------------------------------------------------------------------------------------------

ChatsMenu::ChatsMenu() {
    GameManager& manager = GameManager::Get();
    manager.ChatsExploreRequested.Connect(this, [this] { Select(ChatTabBarType::Explore); });
    manager.ChatsListRequested.Connect(this, [this] { Select(ChatTabBarType::Chats); });
    manager.ChatsShopRequested.Connect(this, [this] { Select(ChatTabBarType::Shop); });
    WindowsManager::Get().AllWindowsClosing.Connect(this, [this] { opening = {}; });
}

void ChatsMenu::Select(ChatTabBarType tab) {
    const std::string place = GetTabBarPlace();
    selectedTab = tab;
    opening = {};
    if (tab != ChatTabBarType::Home) PopUpController::Postpone();
    if (tab == ChatTabBarType::Shop) ShowShop(place);
    if (tab == ChatTabBarType::Explore) StartOpening(&ChatsMenu::ShowExplore, place);
    if (tab == ChatTabBarType::Chats) StartOpening(&ChatsMenu::ShowList, place);
    if (tab == ChatTabBarType::Home) GoHome();
    LocalSettings::ThisRun().canShowDaySevenWindowAfterOnboarding = true;
}

void ChatsMenu::StartOpening(PageOpener open, const std::string& parameter) {
    opening = {};  // removes its overlay before the next task shows one
    opening = (this->*open)(parameter);
}

std::string ChatsMenu::GetTabBarPlace() const {
    if (selectedTab == ChatTabBarType::None) return GetScreenPath();
    const DefaultWindow* const top = WindowsManager::GetTopWindow();
    return top ? top->analyticName : "";
}

// The current page stays open below the shop. In a chat, the shop has its own close button instead of the tabs, which
// would close the chat.
void ChatsMenu::ShowShop(const std::string& place) {
    if (WindowsManager::IsWindowOpen<ComposedShopWindow>()) return;
    ShopDefaults::OpenShop(place);
    ComposedShopWindow* const shop = WindowsManager::GetOpenWindow<ComposedShopWindow>();
    if (!shop || WindowsManager::IsWindowOpen<ChatWindow>()) return;
    shop->closeButton->SetActive(false);
    shop->Root().KeyPressed.Connect(shop, [shop](const KeyPress& press) {
        if (press.key == Key::Escape) shop->Close();
    });
    const Node& bar = Open<ChatsMenuTabBar>(shop->Root()).Root();
    if (Scroll* const pages = shop->Root().FirstOf<Scroll>()) pages->ChangeRules().bottom += bar.Rules().h.units;
}

Task<> ChatsMenu::ShowExplore(std::string place) {
    DefaultWindow* page = WindowsManager::GetOpenWindow<ChatSwiperWindow>();
    if (!page) page = WindowsManager::GetOpenWindow<ChatSwiperRewindWindow>();
    if (page) {
        CloseAllBut(page);
    } else {
        co_await ShowCards(std::move(place));
    }
}

Task<> ChatsMenu::ShowCards(std::string place) {
    co_await NextFrame();  // the library may be opening in this frame and must lie below
    std::optional<Overlay> overlay(std::in_place, opening);
    const bool isLoaded = co_await ChatsContentLoader::Get().LoadCharacters();
    overlay.reset();
    if (!isLoaded) {
        ShowLoadingError();
    } else if (std::vector<ChatData> heroes = RetrieveSwipableCharacters(); heroes.empty()) {
        ShowRewind(std::move(place));
    } else {
        bool& isTutorialShown = LocalSettings::ThisRun().chatsSwiperTutorialShown;
        CloseAllBut(&WindowsManager::OpenWindow<ChatSwiperWindow>(
            {std::move(heroes), !std::exchange(isTutorialShown, true)}, std::move(place)));
    }
}

void ChatsMenu::ShowRewind(std::string place) {
    CloseAllBut(&WindowsManager::OpenWindow<ChatSwiperRewindWindow>(std::move(place)));
}

Task<> ChatsMenu::ShowList(std::string place) {
    if (ChatsListWindow* const list = WindowsManager::GetOpenWindow<ChatsListWindow>()) {
        CloseAllBut(list);
        co_return;
    }
    std::optional<Overlay> overlay(std::in_place, opening);
    std::vector<ChatPreviewData> chats = co_await PreparePreviews();
    overlay.reset();
    CloseAllBut(&WindowsManager::OpenWindow<ChatsListWindow>({std::move(chats)}, std::move(place)));
}

Task<> ChatsMenu::ShowChat(std::string chatId) {
    std::optional<Overlay> overlay(std::in_place, opening);
    const bool isLoaded = co_await ChatsContentLoader::Get().Load(chatId);
    overlay.reset();
    if (isLoaded)
        CloseAllBut(&WindowsManager::OpenWindow<ChatWindow>(chatId, GetScreenPath()));
    else
        ShowLoadingError();
}

// Players who were sent here by the onboarding get all pending pop-ups of the library now. Others have seen them
// before, except for the daily reward.
void ChatsMenu::GoHome() {
    Ref<DefaultWindow> front;  // closes with its animation
    for (DefaultWindow* const window : WindowsManager::GetOpenWindows())
        if (BelongsToChats(window)) front = window;
    CloseAllBut(front.Get());
    if (front) front->Close();
    if (!PopUpController::Resume()) PopUpController::TryShowPopUpByCheckerType<DailyRewardChecker>();
    GameManager::Get().ChatsGoHome.Raise();
}

// --- Tabs ------------------------------------------------------------------------------------------------------------

// A tap doesn't change the selected tab, because the next page has another bar.
void ChatsMenuTabBar::OnCreated() {
    for (const auto& [type, name] : allTabs) {
        Toggle& button = *Root().FindNode<Toggle>(name);
        if (button.IsOn()) {
            pageTab = button;
            pageTabType = type;
        }
        button.Tapped.Connect(this, [this, tapped = type] {
            if (pageTab) pageTab->SetOn(true);
            ChatsMenu::Get().Select(tapped);
        });
    }
    UpdateNewIcons();
}

// The shop tab always has a mark, except in the shop itself.
void ChatsMenuTabBar::UpdateNewIcons() {
    const auto mark = [this](const char* tab, bool isNew) {
        Root().FindNode(tab)->FindNode("notificationPoint")->SetActive(isNew);
    };
    mark("shopTab", pageTabType != ChatTabBarType::Shop);
    mark("chatsTab", pageTabType != ChatTabBarType::Chats && UserData::Get().chatsData.IfChatListHasNewMessages());
}

// --- Pages -----------------------------------------------------------------------------------------------------------

ChatsPage::ChatsPage(std::string name) : DefaultAnimatedWindow(std::move(name)) {
    openWithoutAnimation = std::ranges::any_of(WindowsManager::GetOpenWindows(), &BelongsToChats);
}

void ChatsPage::OnCreated() {
    diamondsBadge->Tapped.Connect(this, [] { GameManager::Get().ChatsShopRequested.Raise(); });
}

void ChatsPage::Leave() {
    closeWithoutAnimation = true;
    Close();
}

}  // namespace Quenvel
