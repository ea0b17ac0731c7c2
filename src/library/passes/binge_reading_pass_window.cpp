#include "library/passes/binge_reading_pass_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/currency.h"
#include "analytics/events/offers.h"
#include "analytics/screen_path.h"
#include "core/scenes/scenes_service.h"
#include "engine/render/text_block.h"
#include "library/localized_pick.h"
#include "library/menu/menu_controller.h"
#include "library/passes/binge_reading_pass_manager.h"
#include "library/preview/book_preview_window.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/reader_data.h"

namespace Quenvel {

void BingeReadingPassWindow::OnCreated() {
    claimButton->Tapped.Connect(this, &BingeReadingPassWindow::Claim);
    saveForLaterButton->Tapped.Connect(this, [this] { Close(); });
    WindowsManager::Get().TopWindowChanged.Connect(this,
                                                   [this](DefaultWindow* top) { particles->SetActive(top == this); });
}

void BingeReadingPassWindow::HandleParameters() {
    GameBook& book = *parameters;
    const int hours = BingeReadingPassManager::GetBingePassDuration();
    book.cover.Request(this, [this](const PicturePtr& picture) { bookCover->SetPicture(picture); });
    bookName->SetText(
        Localization::Translate("TXT_UNLOCK_ALL_CHAPTERS_OF", {EscapeMarkup(GetLocalizedName(book.record))}));
    messageText->SetText(Localization::Translate("TXT_BINGE_READING_PASS_MESSAGE", {std::to_string(hours)}));
    timer->StartCountdown(hours * 3600);
    UserData::Get().readerData.bingeReadingPassDelayed.Set(false);
    AnalyticsSender::SendEvent(events::OfferShown(analyticName, GetWindowPath()));
    AnalyticsSender::SendEvent(
        events::OfferShown2({.screenId = analyticName, .path = GetWindowPath(), .type = analyticName}));
}

// In the menu, the preview replaces this window. Inside a book it opens on top, and both close together. When the
// player starts reading from there, `onClosed` is dropped so that no further pop-ups follow.
void BingeReadingPassWindow::Claim() {
    const GameBook& book = *parameters;
    if (!BingeReadingPassManager::GetRunning().empty()) return Close();  // another device has started a pass
    AnalyticsSender::SendEvent(events::RewardClaimed2({.amount = 1,
                                                       .type = "book_pass",
                                                       .balanceAfter = 1,
                                                       .source = "pass_" + book.Id(),
                                                       .detail = "BookPass",
                                                       .isFree = true,
                                                       .place = GetScreenPath()}));
    BingeReadingPassManager::StartNextBook(book);
    const bool isInBook = ScenesService::IsGameSceneActive();
    const auto closeToo = [window = Ref<BingeReadingPassWindow>(this)] {
        if (window) window->Close();
    };
    if (!MenuController::OpenBookPreview(book.Id(), GetScreenPath(), isInBook ? closeToo : std::function<void()>()) ||
        !isInBook)
        return Close();
    WindowsManager::GetOpenWindow<BookPreviewWindow>()->ReadStarted.Connect(this, [this] { onClosed = {}; });
}

void BingeReadingPassWindow::Close() {
    if (BingeReadingPassManager::GetCurrentBook() != parameters) BingeReadingPassManager::DelayPass();
    DefaultAnimatedWindow::Close();
}

// --- When it is due --------------------------------------------------------------------------------------------------

bool BingeReadingPassWindowChecker::Check() { return BingeReadingPassManager::IsDueInMenu(); }
bool BingeReadingPassWindowInBookChecker::Check() { return BingeReadingPassManager::IsDueInBook(); }

void BingeReadingPassWindowChecker::Show(std::function<void()> callback) {
    GameBook* const book = BingeReadingPassManager::GetNextBook();
    if (!book) return callback();
    WindowsManager::OpenWindow<BingeReadingPassWindow>(book, GetScreenPath(), std::move(callback));
}

}  // namespace Quenvel
