#include "library/menu/tab_bar_controller.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/sections.h"
#include "core/events/game_events.h"
#include "core/game_core.h"
#include "engagement/challenges/challenge_texts.h"
#include "engagement/challenges/challenges_service.h"
#include "engagement/challenges/challenges_top_bar.h"
#include "engagement/offers_window.h"
#include "library/menu/books_menu_window.h"
#include "library/menu/category_menu_window.h"
#include "library/menu/content_release_window.h"
#include "ui/settings/settings_window.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {

// Of this run of the game.
struct MenuHistory {
    MenuTab last = MenuTab::ForYou;
};

std::string Name(MenuTab tab) { return boost::describe::enum_to_string(tab, ""); }
std::string& CurrentPlace() { return Game::The<AnalyticsContext>().currentPlace; }
// The challenges of new players have a name of their own.
std::string NameInReports(MenuTab tab) {
    return tab == MenuTab::Challenges ? std::string(ChallengeTexts::SectionName()) : Name(tab);
}

template <class T>
DefaultWindow& Show(const CategoryMenuRequest&) {
    T* const open = WindowsManager::GetOpenWindow<T>();
    return open ? *open : WindowsManager::OpenWindow<T>(CurrentPlace());
}
DefaultWindow& ShowAllBooks(const CategoryMenuRequest& request) {
    return WindowsManager::OpenWindow<CategoryMenuWindow>(request, CurrentPlace());
}

DefaultWindow& ShowChallenges(const CategoryMenuRequest&) {
    return GameServices::Get<ChallengesService>().OpenChallengesWindow(CurrentPlace());
}

struct MenuPage {
    MenuTab tab;
    const char* button;
    DefaultWindow& (*show)(const CategoryMenuRequest& request);
};
const MenuPage pages[] = {
    {MenuTab::ForYou, "forYouTab", Show<BooksMenuWindow>},  {MenuTab::AllBooks, "allBooksTab", ShowAllBooks},
    {MenuTab::Challenges, "challengesTab", ShowChallenges}, {MenuTab::Rewards, "rewardsTab", Show<OffersWindow>},
    {MenuTab::Profile, "profileTab", Show<SettingsWindow>},
};

const MenuPage& PageOf(MenuTab tab) { return *std::ranges::find(pages, tab, &MenuPage::tab); }

}  // namespace

void TabBarController::OnCreated() {
    for (const MenuPage& its : pages) {
        Toggle& button = *Root().FindNode<Toggle>(its.button);
        button.Tapped.Connect(this, [this, tab = its.tab] { Select(tab); });
    }
    GameCore::Events().Subscribe<ShowForYouTabEvent>(this,
                                                     [this](const ShowForYouTabEvent&) { Select(MenuTab::ForYou); });
    GameCore::Events().Subscribe<MenuPageReplacedEvent>(
        this, [this](const MenuPageReplacedEvent& event) { page = event.page; });
    // Those of new players are over, and the page shows what comes after them.
    GameCore::Events().Subscribe<ChallengesActivatedEvent>(this, [this](const ChallengesActivatedEvent&) {
        if (current != MenuTab::Challenges || !page) return;  // without a page: it is just being opened
        Select(MenuTab::Profile);
        Select(MenuTab::Challenges);
    });
    GameCore::Events().Subscribe<ChallengesProgressChangedEvent>(this, &TabBarController::ShowWhatWaits);
    WindowsManager::Get().TopWindowChanged.Connect(this, [this](DefaultWindow*) { ShowWhatWaits(); });
    GameServices::Get<ChallengesService>().RefreshChallenges();
    // A scene that ends closes all pages, and none follows.
    WindowsManager::Get().AllWindowsClosing.Connect(this, [this] { page = {}; });
}

// A point says that a reward waits, unless its page is open.
void TabBarController::ShowWhatWaits() {
    Root()
        .FindNode(PageOf(MenuTab::Challenges).button)
        ->FindNode("notificationPoint")
        ->SetActive(current != MenuTab::Challenges && ChallengePointer::IsDue());
}

void TabBarController::Open(MenuTab tab, std::function<void()> onForYou) {
    TabBarController* const bar = Find();
    if (bar) {
        bar->onForYouShown = std::move(onForYou);
        bar->Select(tab);
    } else if (onForYou) {
        onForYou();
    }
}

void TabBarController::ShowBooks(CategoryMenuRequest request) {
    if (TabBarController* const bar = Find()) bar->Select(MenuTab::AllBooks, std::move(request));
}

void TabBarController::ShowReleases(const std::string& place) {
    ShowBooks({"ContentRelease"});
    WindowsManager::OpenWindow<ContentReleaseWindow>(place);
}

void TabBarController::Select(MenuTab tab, std::optional<CategoryMenuRequest> request) {
    // It lies over a page, be it that of this tab.
    if (auto* const releases = WindowsManager::GetOpenWindow<ContentReleaseWindow>()) releases->Close();
    if (tab == current && !request) return;
    current = tab;
    const MenuPage& next = PageOf(tab);
    Root().FindNode<Toggle>(next.button)->SetOn(true);
    // Forgotten before it closes: what closes by itself leads to the library.
    if (const Ref<DefaultWindow> before = std::exchange(page, {})) before->Close();
    CurrentPlace() = Name(tab);
    page = next.show(request.value_or(CategoryMenuRequest()));
    page->onClosed = [bar = Ref(this)] {
        if (bar && std::exchange(bar->page, {})) bar->Select(MenuTab::ForYou);
    };
    MenuTab& last = Game::The<MenuHistory>().last;
    AnalyticsSender::SendEvent(events::SectionShown2(NameInReports(tab), NameInReports(std::exchange(last, tab))));
    if (tab != MenuTab::ForYou) return;
    if (const auto waiting = std::exchange(onForYouShown, {})) waiting();
}

}  // namespace Quenvel
