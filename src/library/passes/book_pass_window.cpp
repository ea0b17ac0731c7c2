#include "library/passes/book_pass_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/currency.h"
#include "analytics/events/messages.h"
#include "analytics/screen_path.h"
#include "engine/render/text_block.h"
#include "library/localized_pick.h"
#include "library/menu/menu_controller.h"
#include "library/passes/book_pass_services.h"
#include "library/passes/running_passes.h"
#include "library/preview/book_preview_window.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/book_pass_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

void BookPassV7Window::OnCreated() {
    readButton->Tapped.Connect(this, &BookPassV7Window::Read);
    for (Button* const button : {&*saveForLaterButton, &*exitButton})
        button->Tapped.Connect(this, &BookPassV7Window::ShowBook);
    WindowsManager::Get().TopWindowChanged.Connect(
        this, [this](DefaultWindow* top) { particles->SetActive(!dynamic_cast<BookPreviewWindow*>(top)); });
    closeButtonCanvasGroup->SetInteractive(false);
    closeButtonCanvasGroup->SetOpacity(0);
    Sequence(this).Wait(3).Append(*closeButtonCanvasGroup, {Property::Opacity, 0, 1, 1}).Play([this] {
        closeButtonCanvasGroup->SetInteractive(true);
    });
}

void BookPassV7Window::HandleParameters() {
    GameBook& book = *parameters.book;
    book.cover.Request(this, [this](const PicturePtr& picture) { bookCover->SetPicture(picture); });
    bookName->SetText(
        Localization::Translate("TXT_UNLOCK_ALL_CHAPTERS_OF", {EscapeMarkup(GetLocalizedName(book.record))}));
    descriptionText->SetText(
        Localization::Translate("TXT_QUENVEL_READING_PASS_MESSAGE", {std::to_string(parameters.lastingHours)}));
    timer->StartCountdownTo(UserData::Get().bookPassData.GetExpireTime(book.Id()), [this] { Close(); });
    AnalyticsSender::SendEvent(events::MessageShown(book.Id(), kind, GetWindowPath(), "BookPass"));
}

// If the book opens, `onClosed` is dropped so that no further pop-ups follow.
void BookPassV7Window::Read() {
    GameBook& book = *parameters.book;
    const std::string place = GetScreenPath();
    if (MenuController::OpenBook(book.Id(), place)) {
        onClosed = {};
        RunningPasses::UnlockChapter(book);
        RunningPasses::ReportChapter(book, place);
        UserData::Get().bookPassData.lastShownBook.Set(book.Id());
    }
    Close();
}

// If the preview opens, it takes over `onClosed`, and drops it in the same way.
void BookPassV7Window::ShowBook() {
    if (MenuController::OpenBookPreview(parameters.book->Id(), GetWindowPath(), onClosed)) {
        onClosed = {};
        BookPreviewWindow* const preview = WindowsManager::GetOpenWindow<BookPreviewWindow>();
        preview->ReadStarted.Connect(preview, [preview] { preview->onClosed = {}; });
    }
    Close();
}

void BookPassV7Window::Close() {
    AnalyticsSender::SendEvent(events::RewardClaimed2({.amount = 1,
                                                       .type = "book_pass",
                                                       .balanceAfter = 1,
                                                       .source = "pass_" + parameters.book->Id(),
                                                       .detail = kind,
                                                       .isFree = true,
                                                       .place = GetWindowPath()}));
    DefaultWindow::Close();
}

// --- When they are due -----------------------------------------------------------------------------------------------

bool BookPassV7PopUpChecker::Check() {
    const GameBook* const book = BookPassV7Service::Get().ChooseBook();
    bookId = book ? book->Id() : "";
    return book != nullptr;
}

// The pass starts here and not in `Check`, because other pop-ups may be shown first.
void BookPassV7PopUpChecker::Show(std::function<void()> callbackOnClose) {
    GameBook* const book = FreeBooks::FindToLend(bookId);
    if (!book || !BookPassV7Service::GetRunning().empty()) return callbackOnClose();
    const int hours = BookPassV7Service::ActivateBookPass(*book);
    WindowsManager::OpenWindow<BookPassV7Window>({book, hours}, GetScreenPath(), std::move(callbackOnClose));
}

bool BookPassV8Checker::Check() { return BookPassV8Service::GetBookForActivation() != nullptr; }

void BookPassV8Checker::Show(std::function<void()> callbackOnClose) {
    GameBook* const book = BookPassV8Service::GetBookForActivation();
    if (!book) return callbackOnClose();
    const int hours = BookPassV8Service::ActivateBookPass(*book);
    WindowsManager::OpenWindow<BookPassV8Window>({book, hours}, GetScreenPath(), std::move(callbackOnClose));
}

}  // namespace Quenvel
