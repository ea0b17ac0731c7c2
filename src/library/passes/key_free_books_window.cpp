#include "library/passes/key_free_books_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "analytics/screen_path.h"
#include "core/events/events_manager.h"
#include "library/menu/menu_controller.h"
#include "library/passes/key_free_service.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

void KeyFreeBooksWindow::OnCreated() {
    ShowBooks();
    EventsManager::Get().Subscribe<KeyFreeBooksChangedEvent>(this, [this](const KeyFreeBooksChangedEvent& event) {
        if (event.books.empty())
            Close();
        else
            ShowBooks();
    });
}

void KeyFreeBooksWindow::OnStarted() {
    AnalyticsSender::SendEvent(events::MessageShown(Localization::TranslateToEnglish("TXT_KEY_FREE_BOOKS_DESCRIPTION"),
                                                    analyticName, source, analyticName));
}

void KeyFreeBooksWindow::ShowBooks() {
    const KeyFreeService& service = KeyFreeService::Get();
    timerText->StartCountdownTo(service.GetCurrentSetExpireDate());
    tiles.Show(service.GetTodayBooks(), [this](BookView& tile, GameBook* book) {
        tile.Setup(
            *book, [](const std::string& id, const std::string& place) { MenuController::OpenBookPreview(id, place); },
            analyticName);
    });
}

bool KeyFreeBooksWindowChecker::Check() {
    KeyFreeService& service = KeyFreeService::Get();
    if (!service.FeatureEnabled()) return false;
    service.StartFirstSet();
    return !service.GetTodayBooks().empty() &&
           UserData::Get().readerData.keyFreeBooksLastSetIndex != service.GetTodayIndex();
}

void KeyFreeBooksWindowChecker::Show(std::function<void()> callbackOnClose) {
    const KeyFreeService& service = KeyFreeService::Get();
    if (service.GetTodayBooks().empty()) return callbackOnClose();
    UserData::Get().readerData.keyFreeBooksLastSetIndex.Set(service.GetTodayIndex());
    WindowsManager::OpenWindow<KeyFreeBooksWindow>(GetScreenPath(), std::move(callbackOnClose));
}

}  // namespace Quenvel
