#include "app/game/loading_windows.h"

#include "core/scenes/scenes_service.h"
#include "library/books_service.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

void LoadingWindows::OpenLoading(const std::string& place) {
    CloseLoading();
    window = WindowsManager::OpenWindow<LoadingWindow>(place);
    window->HomePressed.Connect(this, [this] { HomePressed.Raise(); });
    // Where the library stands already, nobody waits for a newer one.
    if (ScenesService::IsMenuSceneActive()) window->OfferWayBack();
}

void LoadingWindows::SetBackground(const PicturePtr& picture) {
    if (window) window->SetBackground(picture, picture ? LoadingBackgroundMode::Other : LoadingBackgroundMode::Default);
}

void LoadingWindows::SetBook(const std::string& bookId) {
    const BooksService* const books = GameServices::Find<BooksService>();
    GameBook* const book = books ? books->TryGetBook(bookId) : nullptr;
    if (!window || !book) return;
    window->OfferWayBack();
    book->PreviewCover().RequestSprite(window.Get(), [shown = window.Get()](const PicturePtr& preview) {
        if (preview) shown->SetBackground(preview, LoadingBackgroundMode::Preview);
    });
}

void LoadingWindows::SetProgress(float share) {
    if (window) window->SetTargetProgress(share);
}

void LoadingWindows::CloseLoading() {
    if (const Ref<LoadingWindow> closed = std::exchange(window, nullptr)) closed->Close();
}

// While a message is open already, whoever comes later waits for its end.
void LoadingWindows::ShowError(std::function<void()> onConfirm) {
    ErrorMessageWindow* const shown = WindowsManager::GetOpenWindow<ErrorMessageWindow>();
    if (!shown) {
        WindowsManager::OpenWindow<ErrorMessageWindow>("content", std::move(onConfirm));
        return;
    }
    shown->onClosed = [before = std::move(shown->onClosed), onConfirm = std::move(onConfirm)] {
        if (before) before();
        if (onConfirm) onConfirm();
    };
}

}  // namespace Quenvel
