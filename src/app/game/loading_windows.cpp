#include "app/game/loading_windows.h"

#include "analytics/analytics_context.h"
#include "chats/content/chats_content_loader.h"
#include "core/config/remote_config_provider.h"
#include "core/scenes/scenes_service.h"
#include "library/books_service.h"
#include "onboarding/onboarding_view.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {

bool IsLibraryLoaded() {
    const BooksService* const books = BooksService::Find();
    return books && books->IsLoaded();
}

// Offers the chats if the library takes long to load and the chats can be loaded.
Task<> OfferChats(Ref<LoadingWindow> window) {
    constexpr double delay = 9;  // seconds
    if (IsLibraryLoaded() || !RemoteConfigProvider::IsEnabled(keys::EnableChats)) co_return;
    do {
        co_await Seconds(delay);
        if (!window) co_return;
    } while (!co_await ChatsContentLoader::Get().LoadCharacters());
    if (window) window->AddAlternativeButton("TXT_GO_CHATTING", &FinishOnboardingInChats);
}

}  // namespace

void LoadingWindows::OpenLoading(const std::string& place) {
    CloseLoading();
    window = WindowsManager::OpenWindow<LoadingWindow>(place);
    window->HomePressed.Connect(this, [this] { HomePressed.Raise(); });
    // If a library is loaded already, the player doesn't have to wait for a newer one.
    if (ScenesService::IsMenuSceneActive() && IsLibraryLoaded()) window->ShowHomeButtonLater();
    Spawn(OfferChats(window));
}

void LoadingWindows::SetBackground(const PicturePtr& picture) {
    if (window) window->SetBackground(picture, picture ? LoadingBackgroundMode::Other : LoadingBackgroundMode::Default);
}

void LoadingWindows::SetBook(const std::string& bookId) {
    const BooksService* const books = BooksService::Find();
    GameBook* const book = books ? books->TryGetBook(bookId) : nullptr;
    if (!window || !book) return;
    window->ShowHomeButtonLater();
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

// If the message is open already, its closing calls `onConfirm` too.
void LoadingWindows::ShowError(std::function<void()> onConfirm) {
    ErrorMessageWindow* const shown = WindowsManager::GetOpenWindow<ErrorMessageWindow>();
    if (!shown) {
        ErrorMessageWindow& message =
            WindowsManager::OpenWindow<ErrorMessageWindow>(AnalyticsContext::Get().currentPlace, std::move(onConfirm));
        if (!IsLibraryLoaded() && !ChatsContentLoader::Get().Characters().empty())
            message.AddAlternativeButton("TXT_GO_CHATTING", &FinishOnboardingInChats);
        return;
    }
    shown->onClosed = [previous = std::move(shown->onClosed), onConfirm = std::move(onConfirm)] {
        if (previous) previous();
        if (onConfirm) onConfirm();
    };
}

}  // namespace Quenvel
