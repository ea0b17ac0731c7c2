#include "library/menu/tab_bar_controller.h"

#include "analytics/analytics_context.h"
#include "analytics/analytics_sender.h"
#include "analytics/events/sections.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/game.h"
#include "engagement/challenges/challenge_texts.h"
#include "engagement/challenges/challenges_service.h"
#include "engagement/challenges/challenges_top_bar.h"
#include "engagement/challenges/challenges_windows.h"
#include "engagement/offers_window.h"
#include "library/menu/books_menu_window.h"
#include "library/menu/category_menu_window.h"
#include "library/menu/content_release_window.h"
#include "ui/settings/settings_window.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {

// Since the start of the game.
struct MenuHistory : Singleton<MenuHistory> {
    MenuTab last = MenuTab::ForYou;
};

std::string Name(MenuTab tab) { return boost::describe::enum_to_string(tab, ""); }
std::string& CurrentPlace() { return AnalyticsContext::Get().currentPlace; }
// The challenges for new players have their own name.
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
    return ChallengesService::Get().OpenChallengesWindow(CurrentPlace());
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
    for (const MenuPage& entry : pages) {
        Toggle& button = *Root().FindNode<Toggle>(entry.button);
        button.Tapped.Connect(this, [this, tab = entry.tab] { Select(tab); });
    }
    EventsManager::Get().Subscribe<ShowForYouTabEvent>(this,
                                                       [this](const ShowForYouTabEvent&) { Select(MenuTab::ForYou); });
    EventsManager::Get().Subscribe<MenuPageReplacedEvent>(
        this, [this](const MenuPageReplacedEvent& event) { page = event.page; });
    // The challenges for new players have ended. Reopening their page shows the regular ones. The same tab may show the
    // achievements, which stay open.
    EventsManager::Get().Subscribe<ChallengesActivatedEvent>(this, [this](const ChallengesActivatedEvent&) {
        if (!dynamic_cast<NewChallengesWindow*>(page.Get())) return;
        Select(MenuTab::Profile);
        Select(MenuTab::Challenges);
    });
    EventsManager::Get().Subscribe<ChallengesProgressChangedEvent>(this, &TabBarController::UpdateNotificationPoint);
    EventsManager::Get().Subscribe<NewDayEvent>(this, &TabBarController::UpdateNotificationPoint);
    WindowsManager::Get().TopWindowChanged.Connect(this, [this](DefaultWindow*) { UpdateNotificationPoint(); });
    ChallengesService::Get().RefreshChallenges();
    // At the end of the scene, the closing page must not open the library.
    WindowsManager::Get().AllWindowsClosing.Connect(this, [this] { page = {}; });
}

// The challenges tab has a point while a reward can be claimed, unless its page is open.
void TabBarController::UpdateNotificationPoint() {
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
    // The calendar may cover the page of any tab, including this one.
    if (auto* const releases = WindowsManager::GetOpenWindow<ContentReleaseWindow>()) releases->Close();
    if (tab == current && !request) return;
    current = tab;
    const MenuPage& next = PageOf(tab);
    Root().FindNode<Toggle>(next.button)->SetOn(true);
    // `page` is reset first: a page that closes while it is set opens the library.
    if (const Ref<DefaultWindow> before = std::exchange(page, {})) before->Close();
    CurrentPlace() = Name(tab);
    page = next.show(request.value_or(CategoryMenuRequest()));
    page->onClosed = [bar = Ref(this)] {
        if (bar && std::exchange(bar->page, {})) bar->Select(MenuTab::ForYou);
    };
    MenuTab& last = MenuHistory::Get().last;
    AnalyticsSender::SendEvent(events::SectionShown2(NameInReports(tab), NameInReports(std::exchange(last, tab))));
    if (tab != MenuTab::ForYou) return;
    if (const auto callback = std::exchange(onForYouShown, {})) callback();
}

}  // namespace Quenvel
