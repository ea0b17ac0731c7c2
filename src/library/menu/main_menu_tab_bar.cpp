#include "library/menu/main_menu_tab_bar.h"

#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "library/books_service.h"
#include "library/menu/content_release_window.h"
#include "library/menu/tab_bar_controller.h"
#include "library/releases/content_release.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

void MainMenuTabBar::OnCreated() {
    const auto update = [this] { Root().SetActive(ContentReleases::AreShown()); };
    update();
    BooksService::Get().CatalogChanged.Connect(this, update);  // the last chapter may have come out
    booksButton->Tapped.Connect(this, [] { TabBarController::ShowBooks({}); });
    newReleasesButton->Tapped.Connect(this, [] {
        if (!WindowsManager::IsWindowOpen<ContentReleaseWindow>())
            WindowsManager::OpenWindow<ContentReleaseWindow>("Books");
    });
    UpdateMarker();
    EventsManager::Get().Subscribe<NewReleasesPulseOffEvent>(this, &MainMenuTabBar::UpdateMarker);
    EventsManager::Get().Subscribe<NewDayEvent>(this, &MainMenuTabBar::UpdateMarker);
}

void MainMenuTabBar::UpdateMarker() { newReleasesPulseAnimation->SetActive(ContentReleases::MarkedDay().has_value()); }

}  // namespace Quenvel
