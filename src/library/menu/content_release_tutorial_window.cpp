#include "library/menu/content_release_tutorial_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "analytics/screen_path.h"
#include "library/menu/books_menu_window.h"
#include "library/menu/tab_bar_controller.h"
#include "library/releases/content_release.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

bool ContentReleaseTutorialChecker::Check() {
    // A link may have opened a book on top of the row that the tutorial explains.
    return !UserData::Get().contentReleaseUserData.newReleasesTutorialShown && ContentReleases::AreShown() &&
           dynamic_cast<BooksMenuWindow*>(WindowsManager::GetTopWindow());
}

void ContentReleaseTutorialChecker::Show(std::function<void()> callbackOnClose) {
    WindowsManager::OpenWindow<ContentReleaseTutorialWindow>(GetScreenPath(), std::move(callbackOnClose));
}

void ContentReleaseTutorialWindow::OnCreated() {
    goToNewReleasesButton->Tapped.Connect(this, [this] {
        Close();
        TabBarController::ShowReleases("Books");
    });
    Run(ShowRow());
}

// Does nothing until the tutorial is visible.
void ContentReleaseTutorialWindow::OnBackKey() {
    if (canvasGroup->IsActive()) Close();
}

Task<> ContentReleaseTutorialWindow::ShowRow() {
    constexpr double delay = 1, scrolling = 1;  // seconds
    co_await Seconds(delay);
    BooksMenuWindow* const library = WindowsManager::GetOpenWindow<BooksMenuWindow>();
    Node* const row = library ? library->Root().FindNode("ContentRelease") : nullptr;
    if (!row) {
        Close();
        co_return;
    }
    Scroll& page = *library->Root().FirstOf<Scroll>();
    const Rect place = row->OnStage();
    const float offset = page.Offset() + place.y + place.h - sectionOffset->OnStage().y;
    if (offset > page.Limit()) {  // makes space below the last rows, which stays until the library is built again
        page.ChangeRules().bottom += offset - page.Limit();
        co_await NextFrame();
    }
    page.GoTo(offset);
    lit->ChangeRules().h = place.h + 24;  // doesn't reach the row above
    co_await Seconds(scrolling);
    UserData::Get().contentReleaseUserData.newReleasesTutorialShown.Set(true);
    canvasGroup->SetActive(true);
    constexpr std::string_view text = "TXT_WE_RELEASE_NEW_BOOKS_EVERY_DAY";
    AnalyticsSender::SendEvent(
        events::MessageShown(Localization::TextIn("en", text).value_or(""), analyticName, analyticName, "text"));
}

}  // namespace Quenvel
