#include "chats/menu/chats_menu.h"

#include <algorithm>

#include "analytics/screen_path.h"
#include "chats/content/chats_content_loader.h"
#include "chats/conversation/chat_window.h"
#include "chats/menu/chat_partners.h"
#include "chats/menu/chat_swiper_window.h"
#include "chats/menu/chats_list_window.h"
#include "core/game_core.h"
#include "economy/shop/composed_shop_window.h"
#include "economy/shop/shop_defaults.h"
#include "engagement/week/seven_days_window.h"
#include "engine/view/input.h"
#include "ui/popups/pop_up_controller.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/screen_fader.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"
#include "userdata/sections/chats_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

bool IsOfChats(DefaultWindow* window) {
    return dynamic_cast<ChatsPage*>(window) || dynamic_cast<ChatWindow*>(window) ||
           dynamic_cast<ChatSwiperMatchWindow*>(window) || dynamic_cast<ComposedShopWindow*>(window);
}

// From the front to the back, so that nobody sees what lies between.
void CloseAllBut(const DefaultWindow* next) {
    std::vector<DefaultWindow*> windows = WindowsManager::GetOpenWindows();
    std::erase_if(windows, [next](DefaultWindow* window) { return window == next || !IsOfChats(window); });
    const std::vector<Ref<DefaultWindow>> others(windows.rbegin(), windows.rend());
    for (const Ref<DefaultWindow>& window : others)
        if (ChatsPage* const page = dynamic_cast<ChatsPage*>(window.Get()))
            page->Leave();
        else if (window)
            window->Close();
}

// With no page of the chats left, the player is in the library.
void GoOnWithout() {
    if (std::ranges::none_of(WindowsManager::GetOpenWindows(), &IsOfChats))
        ChatsMenu::Get().Select(ChatTabBarType::Home);
}
void TellThatNothingCame() {
    WindowsManager::OpenWindow<ErrorMessageWindow>(GetScreenPath(), GoOnWithout)
        .SetContent("TXT_SORRY", "TXT_CHAT_MISSING");
}

// A player who goes on without the page isn't called back to it.
struct Overlay {
    explicit Overlay(Task<>& opening) {
        LoadingOverlay::Show([&opening] {
            opening = {};
            GoOnWithout();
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

// --- The way through the chats ---------------------------------------------------------------------------------------

ChatsMenu::ChatsMenu() {
    GameManager& manager = GameCore::Manager();
    manager.ChatsExploreRequested.Connect(this, [this] { Select(ChatTabBarType::Explore); });
    manager.ChatsListRequested.Connect(this, [this] { Select(ChatTabBarType::Chats); });
    manager.ChatsShopRequested.Connect(this, [this] { Select(ChatTabBarType::Shop); });
    WindowsManager::Get().AllWindowsClosing.Connect(this, [this] { opening = {}; });
}

void ChatsMenu::Select(ChatTabBarType tab) {
    const std::string place = GetTabBarPlace();
    selectedTab = tab;
    opening = {};
    if (tab != ChatTabBarType::Home) PopUpController::PutOff();
    if (tab == ChatTabBarType::Shop) ShowShop(place);
    if (tab == ChatTabBarType::Explore) Begin(&ChatsMenu::ShowExplore, place);
    if (tab == ChatTabBarType::Chats) Begin(&ChatsMenu::ShowList, place);
    if (tab == ChatTabBarType::Home) GoHome();
    LocalSettings::ThisRun().canShowDaySevenWindowAfterOnboarding = true;
}

void ChatsMenu::Begin(Way way, const std::string& parameter) {
    opening = {};  // before the next one covers the screen
    opening = (this->*way)(parameter);
}

std::string ChatsMenu::GetTabBarPlace() const {
    if (selectedTab == ChatTabBarType::None) return GetScreenPath();
    const DefaultWindow* const top = WindowsManager::GetTopWindow();
    return top ? top->analyticName : "";
}

// The page that it was opened from waits below.
void ChatsMenu::ShowShop(const std::string& place) {
    if (WindowsManager::IsWindowOpen<ComposedShopWindow>()) return;
    ShopDefaults::OpenShop(place);
    ComposedShopWindow* const shop = WindowsManager::GetOpenWindow<ComposedShopWindow>();
    if (!shop) return;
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
    co_await NextFrame();  // the library, which may be opening now, lies below
    std::optional<Overlay> overlay(std::in_place, opening);
    const bool isThere = co_await ChatsContentLoader::Get().LoadCharacters();
    overlay.reset();
    if (!isThere) {
        TellThatNothingCame();
    } else if (std::vector<ChatData> heroes = RetrieveSwipableCharacters(); heroes.empty()) {
        ShowRewind();
    } else {
        bool& isTold = LocalSettings::ThisRun().chatsSwiperTutorialShown;
        CloseAllBut(&WindowsManager::OpenWindow<ChatSwiperWindow>({std::move(heroes), !std::exchange(isTold, true)},
                                                                  std::move(place)));
    }
}

void ChatsMenu::ShowRewind() { CloseAllBut(&WindowsManager::OpenWindow<ChatSwiperRewindWindow>(GetScreenPath())); }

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
    const bool isThere = co_await ChatsContentLoader::Get().Load(chatId);
    overlay.reset();
    if (isThere)
        CloseAllBut(&WindowsManager::OpenWindow<ChatWindow>(chatId, GetScreenPath()));
    else
        TellThatNothingCame();
}

// Players whom the first run led here now see all that waits for them in the library; others saw it before, except for
// the week's present.
void ChatsMenu::GoHome() {
    std::vector<Ref<DefaultWindow>> pages;
    for (DefaultWindow* const window : WindowsManager::GetOpenWindows())
        if (IsOfChats(window)) pages.emplace_back(window);
    CloseAllBut(pages.empty() ? nullptr : pages.back().Get());
    if (!pages.empty() && pages.back()) pages.back()->Close();
    if (!PopUpController::GoOn()) PopUpController::TryShowPopUpByCheckerType<DailyRewardChecker>();
    GameCore::Manager().ChatsGoHome.Raise();
}

// --- Tabs ------------------------------------------------------------------------------------------------------------

// A tap changes nothing here: it is the next page that shows the next tab.
void ChatsMenuTabBar::OnCreated() {
    for (const auto& [type, name] : allTabs) {
        Toggle& button = *Root().FindNode<Toggle>(name);
        if (button.IsOn()) {
            own = button;
            ownType = type;
        }
        button.Tapped.Connect(this, [this, tapped = type] {
            if (own) own->SetOn(true);
            ChatsMenu::Get().Select(tapped);
        });
    }
    UpdateNewIcons();
}

// The shop always has something.
void ChatsMenuTabBar::UpdateNewIcons() {
    const auto mark = [this](const char* tab, bool isNew) {
        Root().FindNode(tab)->FindNode("notificationPoint")->SetActive(isNew);
    };
    mark("shopTab", ownType != ChatTabBarType::Shop);
    mark("chatsTab", ownType != ChatTabBarType::Chats && UserData::Get().chatsData.IfChatListHasNewMessages());
}

// --- Pages -----------------------------------------------------------------------------------------------------------

ChatsPage::ChatsPage(std::string name) : DefaultAnimatedWindow(std::move(name)) {
    openWithoutAnimation = std::ranges::any_of(WindowsManager::GetOpenWindows(), &IsOfChats);
}

void ChatsPage::OnCreated() {
    diamondsBadge->Tapped.Connect(this, [] { GameCore::Manager().ChatsShopRequested.Raise(); });
}

void ChatsPage::Leave() {
    closeWithoutAnimation = true;
    Close();
}

}  // namespace Quenvel
